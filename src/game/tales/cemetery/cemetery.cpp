#include "game/tales/cemetery/cemetery.h"
#include "engine/base/clock.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/hub/guard/guard.h"
#include "game/hub/main.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/land/places/closed.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/people/player/player.h"
#include "game/tales/cemetery/epitaphs.h"
#include "game/ui/maps/sheets.h"

namespace {
constexpr i64 AGAIN = 600;               // seconds between two lines for common monsters
constexpr i64 PROUD = 8;                 // levels that such a monster stands higher
constexpr i64 PAUSE = 3;                 // ticks between two answers for one reader
constexpr size_t PATIENCE = 2000;        // questions of one reader that may wait

std::string place_of(const Ground& ground, const dvec3& at) {
  const Closed in = closed_at(ground, at);
  return in.kind == Closed::CRYPT ? "Cripta Străjerului"
       : in.kind == Closed::TOWER ? "Turnul Demonilor"
       : in.kind == Closed::EXPEDITION ? expeditions::of(in.copy).name
                                       : maps::zone_name(ground, at);
}
}  // namespace

Cemetery::Cemetery(Main& m) : main(m), realm(m.services.need<Realm>()), book(m, "cemetery.json") {
  for (auto& [key, cross] : book.now) {
    if (cross.stands < 0) continue;
    std::string& there = standing[size_t(cross.stands)];
    if (there.empty()) there = key;
    else cross.stands = -1;
  }
  main.fights->player_fell.add(Fights::MEMORY, [this](Player& p, Fighter* by) { fell(p, by); });
  main.characters->entered.add(Characters::HELLO, [this](Player& p) {
    if (!p.is_bot() && main.services.need<Spine>().owns(vec3(cemetery::GATE.x, 0, cemetery::GATE.y))) realm.ask("cemetery", p, "all", "");
  });
  main.calls.on<c_cem>([this](Peer from, const c_cem& asked) { ask(from, cut(asked.key, c_cem::KEY)); });
  main.gone.add([this](Peer peer) { readers.erase(peer); });
  main.services.need<Rounds>().every(PAUSE, [this] { answer_readers(); });
  realm.on("cemetery", [this](const Fellow& who, const std::string& what, const std::string& arg) { answer(who, what, arg); });
  main.accounts->forgotten.add([this](const std::string& key) {
    const auto cross = book.now.find(key);
    if (cross == book.now.end()) return;
    const i64 place = cross->second.stands;
    book.now.erase(cross);
    book.changed();
    if (place < 0) return;
    standing[size_t(place)].clear();
    realm.send_all(all());
  });
}

void Cemetery::ask(Peer reader, std::string key) {
  std::deque<std::string>& his = readers[reader];
  if (his.size() > PATIENCE) return;  // what he had said before he was put out
  his.push_back(std::move(key));
  if (his.size() <= PATIENCE) return;
  main.guard->note(reader, phrase("put out: asks for %d crosses at once", PATIENCE));
  main.drop(reader, true);
}
void Cemetery::answer_readers() {
  for (auto one = readers.begin(); one != readers.end();) {
    auto& [reader, wanted] = *one;
    if (realm.leading()) main.calls.send(reader, rows(wanted.front()));
    else if (const Player* p = main.player(reader)) realm.ask("cemetery", *p, "rows", wanted.front());
    wanted.pop_front();
    one = wanted.empty() ? readers.erase(one) : std::next(one);
  }
}

void Cemetery::fell(Player& p, Fighter* by) {
  const Monster* m = by ? by->monster() : nullptr;
  if (!m || p.is_bot() || m->kind->look.shape == Kind::PLAYER_GHOST) return;
  const bool chief = m->rank == Kind::CHIEF;
  const auto potions = p.bag.pots.find("hp");
  const bool dry = (potions == p.bag.pots.end() || potions->second <= 0) && main.chance.whole(0, 2) == 0;
  const std::string group = chief ? "chief" : m->level >= p.level + PROUD ? "pride" : dry ? "potions" : epitaphs::group_of(m->kind->key, m->kind->machine);
  realm.ask("cemetery", p, chief || m->kind->world ? "fell" : "fell to a common one",
            to_json(to_value(Epitaph{group, 0, m->kind->key, place_of(main.world.ground, dvec3(p.position())), p.level, m->level})));
}

void Cemetery::answer(const Fellow& who, const std::string& what, const std::string& arg) {
  if (what == "all") return realm.send(who.key, all());
  if (what == "rows") return realm.send(who.key, rows(arg));
  Epitaph row;
  if (const auto told = from_json(arg); told && from_value(*told, row)) record(who, std::move(row), what != "fell");
}

void Cemetery::record(const Fellow& who, Epitaph row, bool common) {
  if (book.closed()) return;
  const i64 now = unix_seconds();
  Cross& cross = book.now[who.key];
  if (common && std::abs(now - cross.common) < AGAIN) return;
  if (common) cross.common = now;
  std::vector<i64> fresh;
  const i64 count = std::ssize(epitaphs::verses(row.group));
  for (i64 v = 0; v < count; ++v)
    if (std::none_of(cross.rows->begin(), cross.rows->end(), [&](const Epitaph& e) { return e.group == row.group && e.verse == v; })) fresh.push_back(v);
  row.verse = fresh.empty() ? main.chance.whole(0, count - 1) : fresh[size_t(main.chance.whole(0, std::ssize(fresh) - 1))];
  cross.name = who.label, cross.klass = who.klass, cross.at = now;
  cross.rows.change([&](auto& rows) {
    if (rows.size() >= Cross::ROWS) rows.erase(rows.begin());
    rows.push_back(std::move(row));
  });
  if (cross.stands < 0) cross.stands = place_for(who.key);
  book.changed();
  realm.send_all(s_cem_grave{seen(who.key)});
  realm.send(who.key, s_cem_new{seen(who.key)});
}

/// A free one, else that of the cross without news for longest.
i64 Cemetery::place_for(const std::string& key) {
  const auto since = [&](const std::string& k) { return k.empty() ? -1 : book.now[k].at; };
  const auto place = std::min_element(standing.begin(), standing.end(), [&](const auto& a, const auto& b) { return since(a) < since(b); });
  if (!place->empty()) book.now[*place].stands = -1;
  *place = key;
  return place - standing.begin();
}

CrossSeen Cemetery::seen(const std::string& key) const {
  const Cross& c = book.now.at(key);
  const std::vector<Epitaph>& rows = *c.rows;
  return {key, c.name, c.klass, std::ssize(rows), rows.empty() ? Epitaph() : rows.back(), std::max<i64>(0, c.stands), c.at};
}
s_cem_all Cemetery::all() const {
  s_cem_all m;
  for (const std::string& key : standing) if (!key.empty()) m.list.push_back(seen(key));
  return m;
}
s_cem_rows Cemetery::rows(const std::string& key) const {
  const auto cross = book.now.find(key);
  return {key, cross == book.now.end() ? std::vector<Epitaph>() : *cross->second.rows};
}
