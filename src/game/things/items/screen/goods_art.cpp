#include "game/things/items/screen/goods_art.h"
#include "game/ui/screen/ui.h"

namespace goods_art {

void flask(Canvas& canvas, vec2 m, Color color, double size) {
  const auto part = [&](double x, double y, double w, double h) { return Rect(m.x + x * size, m.y + y * size, w * size, h * size); };
  canvas.box(part(-4, -19, 8, 13), {.fill = color * 0.7, .edge = white(0.35), .line = 1, .radius = 1});
  canvas.box(part(-14, -9, 28, 28), {.fill = color.toward(WHITE, 0.15), .lower = color * 0.6, .edge = white(0.35), .line = 1, .radius = 14 * size});
  canvas.box(part(-6, -23, 12, 5), {.fill = UI::GOLD_DIM, .radius = 1.5 * size});
  canvas.disc(part(-5, -1, 0, 0).middle(), 3 * size, white(0.5));
}
void book(Canvas& canvas, vec2 m) {
  canvas.box({m.x - 14, m.y - 17, 30, 36}, {.fill = {0.88, 0.83, 0.7}, .radius = 2});
  canvas.box({m.x - 16, m.y - 18, 29, 36}, {.fill = {0.25, 0.4, 0.75}, .lower = {0.12, 0.2, 0.45}, .edge = UI::GOLD_DIM, .line = 1, .radius = 2});
  canvas.box({m.x - 9, m.y - 10, 15, 20}, {.edge = UI::GOLD.faded(0.8), .line = 1, .radius = 1});
  canvas.disc({m.x - 1.5, m.y}, 3, UI::GOLD);
}
void seal(Canvas& canvas, vec2 m) {
  canvas.box({m.x - 9, m.y + 2, 7, 20}, {.fill = UI::RED * 0.8, .radius = 1});
  canvas.box({m.x + 2, m.y + 2, 7, 18}, {.fill = UI::RED * 0.65, .radius = 1});
  canvas.disc(m - vec2(0, 3), 16, UI::GOLD * 0.75);
  canvas.disc(m - vec2(0, 4), 14, UI::GOLD);
  canvas.arc(m - vec2(0, 4), 9, 1.5, 0, 2 * PI, UI::GOLD_DEEP);
  for (int i = 0; i < 6; ++i) canvas.line(m - vec2(0, 4), m - vec2(0, 4) + vec2(7 * std::cos(i * PI / 3), 7 * std::sin(i * PI / 3)), 1.5, UI::GOLD_DEEP);
}
void coins(Canvas& canvas, vec2 m) {
  for (const vec2 at : {vec2(-9, 8), vec2(9, 9), vec2(0, -3)}) {
    canvas.disc(m + at + vec2(0, 3), 11, UI::GOLD_DEEP);
    canvas.disc(m + at, 11, UI::GOLD);
    canvas.arc(m + at, 7.5, 1.5, 0, TAU, UI::GOLD_DIM);
  }
}
void gem(Canvas& canvas, vec2 m, Color color) {
  const vec2 top = m - vec2(0, 18), left = m - vec2(13, 3), right = m + vec2(13, -3), end = m + vec2(0, 19), heart = m - vec2(2, 1);
  canvas.glow(m, 30, color.faded(0.25));
  canvas.polygon(std::array{top, heart, left}, color.toward(WHITE, 0.45));
  canvas.polygon(std::array{top, right, heart}, color.toward(WHITE, 0.15));
  canvas.polygon(std::array{left, heart, end}, color * 0.75);
  canvas.polygon(std::array{heart, right, end}, color * 0.5);
}

}  // namespace goods_art
