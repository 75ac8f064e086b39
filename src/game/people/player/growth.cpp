#include "game/people/player/growth.h"
#include "engine/base/text.h"
#include "game/fight/effects/blows.h"
#include "game/fight/skills/skills.h"
#include "game/hub/journey/journey.h"
#include "game/things/items/materials.h"
#include "game/things/items/price.h"

std::string Growth::label(i64 l) {
  if (l >= SKILL_MAX) return "P";
  if (l < 10) return std::to_string(l);
  return (l < 20 ? "M" : "G") + std::to_string(l % 10 + 1);
}
i64 Growth::marks_left(i64 level) const { return std::max<i64>(0, (level - 1) * MARKS_PER_LEVEL - strength - vitality - dexterity - intelligence); }
i64 Growth::skills_left(i64 level) const {
  i64 spent = 0;
  for (const i64 l : sk_lv) spent += std::min<i64>(l, 10) - 1;
  return std::max<i64>(0, level - 1 - spent);
}

namespace growth {
std::string raise_mark(Player& p, int number, i64 by) {
  if (number < 0 || size_t(number) >= std::size(MARKS)) return {};
  const Mark& mark = MARKS[number];
  i64& value = p.growth.*mark.value;
  by = std::min(by, p.growth.marks_left(p.level));
  if (by <= 0) return phrase("Nu mai ai puncte de status (primești %d la fiecare nivel).", Growth::MARKS_PER_LEVEL);
  by = std::min(by, Growth::MARK_MAX - value);
  if (by == 0) return phrase("%s e deja la maxim (%d).", mark.name, Growth::MARK_MAX);
  value += by;
  p.recount();
  return {};
}

/// What a step from this level takes beside the character's own: a material, and how many levels he must be above it.
struct Need {
  const char *material, *from;
  i64 above;
};
static const Need* need_of(i64 skill_level) {
  static constexpr Need MASTER{"carte", "de la monștri sau de la negustor", 2};
  static constexpr Need GREAT{"piatra", "de la monștrii puternici și de la căpetenii", 5};
  return skill_level < 10 ? nullptr : skill_level < 20 ? &MASTER : &GREAT;
}

std::string step_asks(i64 skill_level) {
  if (skill_level >= Growth::SKILL_MAX) return {};
  const Need* need = need_of(skill_level);
  return need ? phrase("1 %s, nivel %d", items::material_name(need->material), skill_level + need->above) : "1 punct";
}
bool can_raise(const Player& p, int slot) {
  const i64 level = p.growth.sk_lv[size_t(slot)];
  if (level >= Growth::SKILL_MAX || !p.skills->row(slot)) return false;
  const Need* need = need_of(level);
  if (!need) return p.growth.skills_left(p.level) > 0;
  return p.level >= level + need->above && p.bag.held(need->material) > 0;
}

std::string raise_skill(Player& p, int slot) {
  const SkillRow* skill = p.skills->row(slot);
  if (!skill) return {};
  i64& level = p.growth.sk_lv[size_t(slot)];
  const std::string next = Growth::label(level + 1);
  if (level >= Growth::SKILL_MAX) return phrase("%s e deja Perfect.", skill->name);
  if (const Need* need = need_of(level)) {
    if (p.level < level + need->above) return phrase("Pentru %s %s îți trebuie nivelul %d.", skill->name, next, level + need->above);
    if (!Price{.mats = {{need->material, 1}}}.take(p)) return phrase("Îți trebuie o %s (%s).", items::material_name(need->material), need->from);
  } else if (p.growth.skills_left(p.level) == 0) {
    return "Nu mai ai puncte de skill (primești unul la fiecare nivel).";
  }
  ++level;
  journey_first(p, "skill");
  const int tier = Growth::tier_of(level);
  constexpr Color LIGHT_BLUE{0.6, 0.85, 1};
  if (tier == Growth::tier_of(level - 1)) {
    show_over(p, 2.4, phrase("%s %s", skill->name, next), LIGHT_BLUE);
    return {};
  }
  show_over(p, 2.5, phrase("%s: %s!", skill->name, TIER_NAMES[tier]), LIGHT_BLUE);
  show(p.main, Evolved{p.position(), tier});
  if (tier > 1) p.main.announce(phrase("%s a ajuns %s la %s.", p.label, TIER_NAMES[tier], skill->name));
  return {};
}
}  // namespace growth
