// The eight elements: four of the folk world, four of the cyber world. Monsters have one or two and let less of a blow through;
// what a character wears against them makes up for it.
#pragma once
#include <algorithm>
#include <string_view>
#include "engine/base/numbers.h"

struct Element {
  char letter;
  const char *name, *against;  // itself; the bonus against it
  bool cyber;
  Color color;
};
constexpr Element ELEMENTS[] = {
    {'N', "Întuneric", "Puternic contra Întunericului", false, Color(0.66, 0.46, 1.0)},
    {'P', "Pământ", "Puternic contra Pământului", false, Color(0.8, 0.62, 0.36)},
    {'A', "Apă", "Puternic contra Apei", false, Color(0.3, 0.7, 1.0)},
    {'V', "Văzduh", "Puternic contra Văzduhului", false, Color(0.72, 0.95, 0.92)},
    {'O', "Oțel", "Puternic contra Oțelului", true, Color(0.72, 0.78, 0.86)},
    {'M', "Mutant", "Puternic contra Mutanților", true, Color(0.55, 1.0, 0.35)},
    {'L', "Plasmă", "Puternic contra Plasmei", true, Color(1.0, 0.4, 0.85)},
    {'C', "Cod", "Puternic contra Codului", true, Color(0.25, 1.0, 0.75)},
};
/// Null for what is no element's letter.
constexpr const Element* element(char letter) {
  for (const Element& e : ELEMENTS) if (e.letter == letter) return &e;
  return nullptr;
}

/// What a monster with so many elements lets through of a blow by somebody who wears nothing against them.
double unprepared(size_t elements, i64 level);

/// What it lets through. `elements`: a kind's letters; `against(letter)`: his bonus against one, per cent.
template <class Bonus> double element_factor(std::string_view elements, i64 level, const Bonus& against) {
  constexpr double MOST = 60;  // of a bonus that counts
  if (elements.empty()) return 1;
  double more = 0;
  for (const char e : elements) more += std::min(double(against(e)), MOST) * 0.01;
  return unprepared(elements.size(), level) * (1 + more);
}
