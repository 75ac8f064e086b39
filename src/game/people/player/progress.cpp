#include "game/people/player/progress.h"
#include "engine/base/text.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/people/player/deeds.h"
#include "game/people/player/numbers.h"
#include "game/people/player/perks.h"
#include "game/people/player/progression.h"
#include "game/things/items/materials.h"

namespace {
constexpr Color GOLD{1, 0.85, 0.3}, GREEN{0.45, 1, 0.5}, BLUE{0.6, 0.85, 1};

void rise_a_level(Player& p) {
  ++p.level;
  p.recount();
  p.hp = p.max_hp;
  show_over(p, 2.3, phrase("Nivel %d!", p.level), GOLD);
  deed(p, "level", p.level);
  p.main.fights->rose(p);
}
void tell_level(Player& p) {
  const i64 skills = p.growth.skills_left(p.level), marks = p.growth.marks_left(p.level);
  if (skills) p.main.mention(p, phrase("Nivel %d! Ai %d %s de skill (J) și %d de status (C).", p.level, skills, skills == 1 ? "punct" : "puncte", marks));
  else p.main.mention(p, phrase("Nivel %d! Ai %d puncte de status: apasă C.", p.level, marks));
}
}  // namespace

namespace progress {
void gain(Player& p, i64 xp, i64 kreds, i64 monsters_level) {
  p.xp += whole(scaled(p, Number::XP, double(progression::xp_worth(xp, p.level, monsters_level))));
  p.kreds += whole(scaled(p, Number::KREDS, double(kreds)));
  for (i64 need = progression::threshold(p.level); p.xp >= need; need = progression::threshold(p.level)) {
    p.xp -= need;
    rise_a_level(p);
    tell_level(p);
  }
}

void killed(Player& p, const Kind& kind) {
  deed(p, "kill");
  if (kind.rank == Kind::CHIEF) deed(p, "boss");
  constexpr std::pair<const char*, const char*> FAMILIES[] = {
      {"monkey", "monkey"}, {"wolf", "wolf"}, {"t_", "demon"}, {"c_", "cybermob"}, {"ex_c_", "cybermob"}};
  for (auto [start, goal] : FAMILIES) if (kind.in(start)) deed(p, goal);
  if (std::string_view(kind.key) == "c_nexus") deed(p, "nexus");
  p.main.fights->counted(p, kind);
}

std::string use_potion(Player& p, bool energy) {
  const PotionRow& potion = items::POTIONS[energy];
  i64& left = p.bag.pots[std::string(potion.key)];
  if (left <= 0) return phrase("Nu mai ai %s.", energy ? "poțiuni de energie" : "poțiuni de viață");
  if (p.dead || p.pot_cd > 0) return {};
  --left;
  p.pot_cd = 1;
  if (energy) {
    p.energy = std::min(ENERGY_MAX, p.energy + potion.gives);
    show_over(p, 2.2, phrase("+%d energie", whole(potion.gives)), BLUE);
    return {};
  }
  const i64 gives = whole(double(p.max_hp) * potion.gives * (has_perk(p, "alchimist") ? 1.5 : 1));
  p.heal(gives);
  p.conditions.end(Condition::POISONED);
  show_over(p, 2.2, phrase("+%d", gives), GREEN);
  return {};
}
}  // namespace progress
