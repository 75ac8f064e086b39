#include "game/people/player/tryout.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "engine/base/words.h"
#include "game/door/characters/characters.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/people/player/mounts.h"
#include "game/people/player/player.h"
#include "game/things/items/stats.h"
#include "game/things/runes/runes.h"

namespace {
const Switch SWITCHES[] = {
    {"--testlevel=40 --testgear", "who comes in is of this level, and dressed for it (--testweapon= --testrunes=fo:px:0 --testyang=)"},
    {"--testpos=x,y,z --testsk=15", "he stands there; his skills, with what improves them (--subtest= --testmats=colt:5,os:3 --gift=)"},
};

/// "colt:5,os:3"
void each_count(const std::string& given, auto f) {
  for (const std::string_view row : split(given, ',')) {
    if (const std::vector<std::string_view> parts = split(row, ':'); parts.size() == 2) f(std::string(parts[0]), to_whole(parts[1]));
  }
}

/// "none": he has none.
void take_subclass(Player& p, const std::string& sub) {
  if (sub.empty()) return;
  if (p.growth.path.empty()) p.set_path(find_class(p.klass)->paths[0].key);
  p.set_sub(sub);
}

void dress(Player& p) {
  for (int slot = 0; slot < int(SLOTS.size()); ++slot) {
    std::string& worn = p.bag.equip[SLOTS[size_t(slot)]];
    if (const ItemRow* now = items::row(worn); now && !items::fits(*now, p.klass)) worn.clear();
    const ItemRow* best = nullptr;
    for (const ItemRow& item : items::list()) {
      if (item.slot != slot || item.level > p.level || !items::fits(item, p.klass)) continue;
      if (!best || items::strength(item) > items::strength(*best)) best = &item;
    }
    if (best) worn = items::make_id(best->id, 5, 0);
  }
}

/// "fo:px:0": rune, chip and the skill that their hybrid transforms.
void engrave(std::string& weapon, const std::string& signs) {
  const std::vector<std::string_view> parts = split(signs, ':');
  if (weapon.empty() || parts.size() < 2) return;
  const std::string best = items::make_id(items::base(weapon), 9, items::evo(weapon), items::bonus_keep(weapon));
  weapon = runes::make(best, parts[0], parts[1], parts.size() > 2 ? to_whole(parts[2]) : -1);
}

void grow(Player& p) {
  const bool strikes = p.klass == "razboinic" || p.klass == "asasin" || p.klass == "vanator";
  const i64 points = (p.level - 1) * Growth::MARKS_PER_LEVEL;
  p.growth.strength = p.growth.vitality = p.growth.dexterity = p.growth.intelligence = 0;
  p.growth.vitality = std::min(points / 2, Growth::MARK_MAX);
  (strikes ? p.growth.strength : p.growth.intelligence) = std::min(points - points / 2, Growth::MARK_MAX);
  for (int raised = 0; raised < 40 && p.growth.skills_left(p.level) > 0; ++raised) ++p.growth.sk_lv[size_t(raised % 6)];
}

void take_level(Main& main, Player& p) {
  const Arguments& a = main.args;
  if (const i64 level = a.whole("--testlevel="); level > 0) {
    p.level = level;
    if (a.has("--testgear")) {
      dress(p);
      std::string& weapon = p.bag.equip["weapon"];
      if (const std::string wanted = a.text("--testweapon="); items::known(wanted)) weapon = wanted;
      engrave(weapon, a.text("--testrunes="));
      grow(p);
      std::vector<std::string> worn, marks, skills;
      for (const auto& [slot, id] : p.bag.equip) worn.push_back(id);
      for (const growth::Mark& m : growth::MARKS) marks.push_back(phrase("%s %d", m.key, p.growth.*m.value));
      for (const i64 l : p.growth.sk_lv) skills.push_back(phrase("%d", l));
      say("SERVER test gear for %s: %s, st %s, sk %s", p.label, joined(worn), joined(marks), joined(skills));
    }
    p.recount();
    p.hp = p.max_hp;
  }
  if (const std::string kreds = a.text("--testyang="); !kreds.empty()) p.kreds = std::max<i64>(0, to_whole(kreds));
}

void take_skills(Main& main, Player& p) {
  const std::string level = main.args.text("--testsk=");
  if (level.empty()) return;
  p.growth.sk_lv.fill(std::clamp<i64>(to_whole(level), 1, Growth::SKILL_MAX));
  constexpr std::pair<const char*, i64> KIT[] = {{"carte", 5}, {"piatra", 5}, {"esenta", 30}, {"fier", 20}, {"colt", 10}, {"lemn", 10},
                                                 {"mal", 10}, {"os", 10}, {"gheata", 10}, {"cristal", 6}, {"sange", 12}};
  for (const auto& [material, count] : KIT) p.bag.mats[material] = count;
  p.kreds = std::max<i64>(p.kreds, 2'000'000);
}

void take_things(Main& main, Player& p) {
  const std::string gifts = main.args.text("--gift=");
  for (const std::string_view id : split(gifts, ',')) p.bag.give(id);
  each_count(main.args.text("--testmats="), [&](const std::string& key, i64 count) { p.bag.mats[key] = std::max<i64>(0, count); });
}

void take_place(Main& main, Player& p) {
  if (const auto at = main.args.reals("--testpos="); at.size() == 3) p.put({float(at[0]), float(at[1]), float(at[2])});
}
}  // namespace

void serve_tryouts(Main& main) {
  main.characters->tried.add([&main](Player& p) {
    take_subclass(p, main.args.text("--subtest="));
    take_level(main, p);
    take_skills(main, p);
    take_place(main, p);
    take_things(main, p);
  });
}
