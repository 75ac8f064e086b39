// What has no model, drawn small: about 40 units high.
#pragma once
#include "engine/canvas/canvas.h"

namespace goods_art {
constexpr Color RED{0.9, 0.25, 0.2}, BLUE{0.3, 0.55, 1};  // potions of life and of energy
void flask(Canvas& canvas, vec2 middle, Color color, double size = 1);
void book(Canvas& canvas, vec2 middle);
void seal(Canvas& canvas, vec2 middle);
void coins(Canvas& canvas, vec2 middle);
void gem(Canvas& canvas, vec2 middle, Color color);
}  // namespace goods_art
