// What is told of a monster, the same wherever it stands: over its head, on its card, in a herd, in a contract.
#pragma once
#include "game/fight/duties/duties.h"
#include "game/fight/monster/kinds.h"
#include "game/ui/screen/ui.h"

namespace tokens {
/// "◆ Apă  ◆ Întuneric", each in its colour; where it ends. With CENTRE they stand round the point.
double elements(UI& ui, vec2 at, std::string_view letters, Pen pen = {.size = 11});
/// So many of five lit; where they end.
double stars(Canvas& canvas, vec2 middle_of_first, i64 lit, double size = 5.5);
/// A pill with the duty's title on this kind; `wakes`: it sleeps until so many stars. Its width.
double duty(UI& ui, vec2 at, Duty duty, const Kind& kind, i64 wakes = 0, Align align = LEFT);

struct Beast {
  const Kind* kind;
  i64 level = 1, stars = 0;  // stars: none are shown for 0
  Duty duty = Duty::NONE;
  i64 wakes = 0;             // the duty sleeps until so many stars
  bool strong = false;       // of a rarer sort
};
/// One in a line, 40 high or more: its face, name, level, stars, elements and the sign of its duty. `right`: kept free at its end.
void line(UI& ui, const Rect& r, const Beast& beast, bool lit = false, double right = 0);
}  // namespace tokens
