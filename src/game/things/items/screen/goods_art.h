// What has no model, drawn small: about 40 units high.
#pragma once
#include "engine/canvas/canvas.h"

namespace goods_art {
void flask(Canvas& canvas, vec2 middle, Color color);
void book(Canvas& canvas, vec2 middle);
void seal(Canvas& canvas, vec2 middle);
void coins(Canvas& canvas, vec2 middle);
void gem(Canvas& canvas, vec2 middle, Color color);
}  // namespace goods_art
