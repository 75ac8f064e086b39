#include "game/fight/melee/styles.h"
#include "game/things/items/bag.h"
#include "game/things/items/catalogue.h"

// clang-format off
static constexpr BladeStyle::Blow
  EVEN[] = {{"slash", 0.43, 0.62, 1.5, 1}, {"backslash", 0.3, 0.48, 1.1, 1}, {"thrust", 0.4, 0.8, 1.1, 1}},
  QUICK[] = {{"slash", 0.43, 0.58, 1.5, 0.55, -0.2, 0, 4}, {"backslash", 0.3, 0.44, 1.1, 0.55, -0.2, 0, 4},
             {"slash", 0.43, 0.58, 1.5, 0.55, -0.2, 0, 4}, {"backslash", 0.3, 0.44, 1.1, 0.55, -0.2, 0, 4}, {"thrust", 0.4, 0.8, 1.1, 0.8, 0, 0, 7}},
  DAGGER[] = {{"a_jab", 0.22, 0.32, 0.5, 0.75, -0.4, 0, 4}, {"a_hook", 0.27, 0.4, 0.63, 0.8, -0.4, 0, 5}, {"a_cross", 0.42, 0.7, 1.0, 1.1, -0.3, 0, 8}},
  TASER[] = {{"a_jab", 0.22, 0.32, 0.5, 0.85, -0.3, 0, 5}, {"a_hook", 0.27, 0.4, 0.63, 0.9, -0.3, 0, 6}, {"a_cross", 0.42, 0.7, 1.0, 1.3, -0.2, 0, 11}},
  HEAVY[] = {{"slash", 0.43, 0.66, 1.5, 1.5, 0.4, 0.45, 14}, {"backslash", 0.3, 0.52, 1.1, 1.5, 0.4, 0.45, 14}, {"slash", 0.43, 0.7, 1.5, 2.2, 0.5, 0.6, 18}};
static constexpr BladeStyle STYLES[] = {
  {"echilibrat", 1.0, 1.0, EVEN}, {"rapid", 1.5, 0.7, QUICK}, {"pumnal", 1.35, 0.8, DAGGER}, {"taser", 1.3, 0.85, TASER}, {"greu", 0.8, 1.2, HEAVY}};
// clang-format on

const BladeStyle& blade_style(const Bag& bag) {
  const ItemRow* weapon = items::row(bag.worn("weapon"));
  for (const BladeStyle& s : STYLES) if (weapon && weapon->style == s.key) return s;
  return STYLES[0];
}
