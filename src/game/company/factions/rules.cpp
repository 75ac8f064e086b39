#include "game/company/factions/rules.h"
#include "engine/base/text.h"
#include "game/people/player/player.h"
#include "game/ui/lang/amounts.h"

const FactionRow* find_faction(std::string_view key) {
  for (const FactionRow& f : FACTIONS) if (key == f.key) return &f;
  return nullptr;
}

Faction Faction::clean(const Value& from) {
  const List& l = from.list();
  if (l.size() < 3 || !find_faction(l[0].text())) return {};
  return {l[0].text(), std::max<i64>(0, l[1].whole()), std::max<i64>(0, l[2].whole())};
}
Value Faction::written() const { return List{Value(key), Value(since), Value(glory)}; }
std::string faction_of(const Player& p) {
  const Faction* f = p.pockets.find<Faction>();
  return f ? f->key : std::string();
}

factions::Answer factions::join(const Joining& who) {
  const auto members = [&](std::string_view key) {
    const auto n = who.members.find(std::string(key));
    return n == who.members.end() ? 0 : n->second;
  };
  if (who.level < LEVEL) return {phrase("Facțiunile se aleg de la nivelul %d.", LEVEL)};
  if (who.faction == who.to) return {"Ești deja aici."};
  if (who.faction.empty()) {
    i64 all = 0;
    for (const FactionRow& f : FACTIONS) all += members(f.key);
    const i64 fewer = all - 2 * members(who.to);
    return {"", 0, fewer >= 1 && fewer * 10 >= all ? GIFT : 0, who.glory};
  }
  if (const i64 left = STAYS - who.seconds; left > 0) return {phrase("Te poți muta peste %s.", amounts::span(left))};
  if (who.kreds < MOVE_KREDS) return {phrase("Mutarea costă %d kreds.", MOVE_KREDS)};
  return {"", MOVE_KREDS, 0, who.glory / 2};
}

double factions::xp_factor(i64 level, const dvec3& at, bool won) { return 1 + (level >= LEVEL && war_zone::holds(at) ? 0.25 : 0) + (won ? 0.05 : 0); }
double factions::kreds_factor(i64 level, const dvec3& at) { return level >= LEVEL && war_zone::holds(at) ? 1.25 : 1; }
