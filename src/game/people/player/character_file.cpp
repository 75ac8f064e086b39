#include "game/people/player/character_file.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/unknown.h"
#include "game/hub/main.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/materials.h"
#include "game/people/player/player.h"

namespace {
/// What only a newer program knows of him goes back into his file. By the entries' keys.
struct Newer {
  /// What he is, such as his class: as long as he is here what he was taken for.
  struct Word { Value file, here; };
  std::map<std::string_view, Word> words;
  std::map<std::string_view, Unknown> more;  // potions, marks, slots
  std::map<std::string_view, List> rows;     // at a list's end

  void keep(std::string_view key, const Value& file, Value here) {
    const bool word = key == "race" || key == "class" || key == "path" || key == "sub";
    if (word && !file.text().empty() && file != here) words[key] = {file, std::move(here)};
    else if (key == "pots" || key == "st" || key == "dura") more[key] = Unknown(file, here);
  }
  Value in_file(std::string_view key, Value now) const {
    if (const auto word = words.find(key); word != words.end() && word->second.here == now) return word->second.file;
    if (const auto its = more.find(key); its != more.end()) its->second.put_back(now);
    if (const auto its = rows.find(key); its != rows.end()) now.as<List>()->insert(now.as<List>()->end(), its->second.begin(), its->second.end());
    return now;
  }
};

/// An entry that is simply one field.
template <auto FIELD, i64 LOW = 0, i64 HIGH = INT64_MAX> constexpr FileEntry number(const char* key) {
  return {key, [](Player& p, const Value& v) { if (!v.none()) p.*FIELD = std::clamp(v.whole(), LOW, HIGH); }, [](const Player& p) { return Value(p.*FIELD); }};
}

void read_race(Player& p, const Value& v) { p.race = find_race(v.text()) ? v.text() : "om"; }
void read_class(Player& p, const Value& v) { p.set_class(v.text()); }

constexpr const char* UNKNOWN = "unknown_items";

/// What was kept aside and is known now goes into the bag's free places.
void put_back(Player& p) {
  List* kept = p.rest.find(UNKNOWN) ? p.rest[UNKNOWN].as<List>() : nullptr;
  if (!kept) return;
  std::erase_if(*kept, [&](const Value& one) {
    const std::string& id = one["id"].text();
    const auto free = std::find(p.bag.inv.begin(), p.bag.inv.end(), "");
    if (!items::known(id) || free == p.bag.inv.end()) return false;
    say("SERVER %s (%s) has '%s' back", p.label, p.account, id);
    *free = id;
    return true;
  });
  if (kept->empty()) p.rest.erase(UNKNOWN);
}
void read_inv(Player& p, const Value& v) {
  p.bag.inv.assign(INV_SIZE, {});
  size_t at = 0;
  for (const Value& item : v.list()) {
    const std::string& id = item.text();
    if (id.empty()) { ++at; continue; }
    if (!items::known(id) || at >= INV_SIZE) set_aside(p, "inv", id);
    else p.bag.inv[at] = id;
    ++at;
  }
}
void read_equip(Player& p, const Value& v) {
  p.bag.equip.clear();
  if (v.none()) p.bag.equip["weapon"] = find_class(p.klass)->start_weapon;
  for (auto& [slot, id] : v.map()) {
    if (slot_number(slot) < 0 || !items::known(id.text())) set_aside(p, slot, id.text());
    else p.bag.equip[slot] = id.text();
  }
}
void read_hidden(Player& p, const Value& v) {
  p.bag.hidden.clear();
  for (const Value& slot : v.list()) {
    if (const int n = slot_number(slot.text()); n > 0) p.bag.hidden.push_back(slot.text());
    else if (n < 0) p.pockets.of<Newer>().rows["hidden"].push_back(slot);
  }
}
void read_pots(Player& p, const Value& v) {
  if (v.as<Map>()) for (const char* key : {"hp", "en"}) p.bag.pots[key] = std::max<i64>(0, v[key].whole());
}
/// Materials that this program doesn't know wait in the file for one that does.
void read_mats(Player& p, const Value& v) {
  constexpr const char* UNKNOWN_MATS = "unknown_mats";
  const Value waiting = p.rest.take(UNKNOWN_MATS);
  Map unknown;
  for (const Value* from : {&waiting, &v})
    for (auto& [key, n] : from->map()) {
      if (items::known_material(key)) p.bag.mats[key] = std::max<i64>(0, n.whole());
      else unknown[key] = n;
    }
  if (!unknown.empty()) p.rest[UNKNOWN_MATS] = std::move(unknown);
}
void read_dura(Player& p, const Value& v) {
  for (auto& [slot, n] : v.map()) if (slot_number(slot) >= 0) p.bag.dura[slot] = std::clamp<i64>(n.whole(), 0, DURA_MAX);
}
/// How long the power of his set still rests.
void read_gear_pause(Player& p, const Value& v) { p.gear.ready_at = p.main.clock + clamp(v.real(), 0, Gear::PAUSE); }
Value write_gear_pause(const Player& p) { return clamp(p.gear.ready_at - p.main.clock, 0, Gear::PAUSE); }
void read_sk(Player& p, const Value& v) {
  const List& l = v.list();
  const size_t known = p.growth.sk_lv.size();
  if (l.size() < 4) return;
  for (size_t i = 0; i < std::min(l.size(), known); ++i) p.growth.sk_lv[i] = std::clamp<i64>(l[i].whole(), 1, Growth::SKILL_MAX);
  if (l.size() > known) p.pockets.of<Newer>().rows["sk"].assign(l.begin() + ptrdiff_t(known), l.end());
}
void read_st(Player& p, const Value& v) {
  i64 sum = 0;
  for (const growth::Mark& m : growth::MARKS) sum += p.growth.*m.value = std::clamp<i64>(v[m.key].whole(), 0, Growth::MARK_MAX);
  if (sum > (p.level - 1) * Growth::MARKS_PER_LEVEL) for (const growth::Mark& m : growth::MARKS) p.growth.*m.value = 0;
}
Value write_st(const Player& p) {
  Map all;
  for (const growth::Mark& m : growth::MARKS) all.add(m.key, p.growth.*m.value);
  return all;
}

// In this order: the path is tested against the class just read, the marks against the level.
constexpr FileEntry ENTRIES[] = {
    {"race", read_race, [](const Player& p) { return Value(p.race); }},
    {"class", read_class, [](const Player& p) { return Value(p.klass); }},
    number<&Player::level, 1, 1000>("level"),
    number<&Player::xp>("xp"),
    number<&Player::kreds>("yang"),
    number<&Player::kills>("kills"),
    {"pots", read_pots, [](const Player& p) { return to_value(p.bag.pots); }},
    {"mats", read_mats, [](const Player& p) { return to_value(p.bag.mats); }},
    {"sk", read_sk, [](const Player& p) { return to_value(p.growth.sk_lv); }},
    {"path", [](Player& p, const Value& v) { p.set_path(v.text()); }, [](const Player& p) { return Value(p.growth.path); }},
    {"sub", [](Player& p, const Value& v) { p.set_sub(v.text()); }, [](const Player& p) { return Value(p.growth.subclass); }},
    {"st", read_st, write_st},
    {"dura", read_dura, [](const Player& p) { return to_value(p.bag.dura); }},
    {"gear_cooldown", read_gear_pause, write_gear_pause},
    {"hidden", read_hidden, [](const Player& p) { return to_value(p.bag.hidden); }},
    {"inv", read_inv, [](const Player& p) { return to_value(p.bag.inv); }},
    {"equip", read_equip, [](const Player& p) { return to_value(p.bag.equip); }},
};
constexpr const char* PLACE_KEYS[] = {"max_hp", "hp", "x", "z", "world_layout", "saved"};
}  // namespace

/// Or an older program would cost people their things.
void set_aside(Player& p, std::string_view where, const std::string& id) {
  if (id.empty()) return;  // a bare hand is no thing
  say("SERVER %s (%s) carries '%s', which the catalogue doesn't know: kept aside", p.label, p.account, clean(id));
  Value& kept = p.rest[UNKNOWN];
  if (!kept.as<List>()) kept = List();
  kept.as<List>()->push_back(Map{{"at", where}, {"id", id}});
}

void read_character(Player& p, Map file) {
  // a file without a level is a new character's, whatever else it holds
  if (!file.find("level")) for (const char* key : {"xp", "yang", "kills", "inv", "equip", "hp", "x", "z"}) file.erase(key);
  const Value hp = file["hp"];
  std::vector<Value> values;
  for (const FileEntry& e : ENTRIES) values.push_back(file.take(e.key));
  for (const char* key : PLACE_KEYS) file.erase(key);
  p.rest = std::move(file);  // before the entries are read: they may set things aside in it
  Newer& newer = p.pockets.of<Newer>() = {};
  for (size_t i = 0; i < std::size(ENTRIES); ++i) ENTRIES[i].read(p, values[i]);
  for (size_t i = 0; i < std::size(ENTRIES); ++i) newer.keep(ENTRIES[i].key, values[i], ENTRIES[i].write(p));
  p.main.kept.load(p.rest, p.pockets);
  put_back(p);
  p.recount();
  p.hp = std::clamp<i64>(hp.whole(p.max_hp), 1, p.max_hp);
}

Map character_snapshot(const Player& p) {
  Map out;
  const Newer* newer = p.pockets.find<Newer>();
  for (const FileEntry& e : ENTRIES) out.add(e.key, newer ? newer->in_file(e.key, e.write(p)) : e.write(p));
  p.main.kept.save(p.pockets, out);
  out.add("max_hp", p.max_hp);
  out.add("hp", p.dead ? p.max_hp : p.hp);
  out.add("x", p.dead ? 0.0 : double(p.position().x));  // the dead come back alive in the village
  out.add("z", p.dead ? 3.0 : double(p.position().z));
  out.add("world_layout", WORLD_LAYOUT);
  out.add("saved", local_now());
  for (auto& [key, v] : p.rest) if (!out.find(key)) out.add(key, v);
  return out;
}
