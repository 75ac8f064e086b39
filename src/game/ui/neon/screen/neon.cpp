#include "game/ui/neon/screen/neon.h"
#include "engine/base/text.h"

namespace {
constexpr std::string_view SIGNS = "0123456789ABCDEF#$%&*+=<>/\\|{}[]", HOLES[] = {"█", "▓", "▒", "░", "#", "%"};
constexpr double BEGINS = 0.35;  // seconds before the first letter stands

/// From 0 to 1, the same for the same pair.
double scatter(i64 a, i64 b) {
  u64 h = u64(a) * 0x9E3779B97F4A7C15 ^ u64(b) * 0xC2B2AE3D27D4EB4F;
  h = (h ^ h >> 31) * 0xD6E8FEB86659FD93;
  return double((h ^ h >> 32) % 1000) / 1000;
}
template <class Change> std::string each_letter(std::string_view text, const Change& change) {
  std::string out;
  for (i64 i = 0; !text.empty(); ++i) {
    const size_t before = text.size();
    const char* from = text.data();
    take_character(text);
    const std::string_view letter(from, before - text.size());
    out += letter == " " ? letter : change(i, letter);
  }
  return out;
}
}  // namespace

std::string neon::typed(std::string_view text, double since, double clock, double a_letter) {
  if (since < 0) return {};
  return each_letter(text, [&](i64 i, std::string_view letter) {
    return since > BEGINS + a_letter * double(i) ? letter : SIGNS.substr(size_t(7 * i + i64(30 * clock)) % SIGNS.size(), 1);
  });
}

std::string neon::eaten(std::string_view text, double rate, double clock, int seed) {
  const i64 frame = i64(9 * clock);
  if (scatter(frame / 3, seed) < 0.08) rate += 0.35;
  return each_letter(text, [&](i64 i, std::string_view letter) {
    const double at = scatter(frame * 131 + i, seed);
    return at < rate ? HOLES[size_t(at * 997) % std::size(HOLES)] : letter;
  });
}

void neon::ghosts(Canvas& canvas, vec2 at, std::string_view text, const Pen& pen, double clock, int seed) {
  const i64 frame = i64(14 * clock);
  if (scatter(frame, seed) < 0.3) at.x += float(3 * scatter(frame, seed + 1) - 1.5);
  Pen beside = pen;
  beside.shadow = 0;
  beside.color = Color(1, 0.2, 0.35, 0.55 * pen.color.a);
  canvas.text(at - vec2(1.5, 0), text, beside);
  beside.color = Color(0.2, 0.95, 1, 0.55 * pen.color.a);
  canvas.text(at + vec2(1.5, 0), text, beside);
  canvas.text(at, text, pen);
}

void neon::streaks(Canvas& canvas, const Rect& r, double clock, int seed) {
  const i64 frame = i64(14 * clock);
  for (int i = 0; i < 5; ++i) {
    const double w = 10 + 70 * scatter(frame + i, seed + 20);
    const double x = scatter(frame * 7 + i, seed + 21) * (r.w - w);
    const double y = 2 + scatter(frame * 11 + i, seed + 22) * (r.h - 4);
    canvas.fill({r.x + x, r.y + y, w, 1}, white(0.16));
  }
  if (scatter(frame, seed + 23) < 0.12) canvas.fill({r.x, r.y + scatter(frame, seed + 24) * (r.h - 6), r.w, 6}, black(0.55));
}
void neon::snow(Canvas& canvas, const Rect& r, double clock) {
  const i64 frame = i64(16 * clock);
  for (int i = 0; i < 90; ++i) {
    const double x = r.x + scatter(frame * 91 + i, 1) * r.w, y = r.y + scatter(frame * 91 + i, 2) * r.h;
    canvas.fill({x, y, 2, 1}, white(0.07 + 0.2 * scatter(i, 3)));
  }
  const double y = std::fmod(70 * clock, r.h);
  canvas.fade({r.x, r.y + y, r.w, std::min(34.0, r.h - y)}, white(0), white(0.035));
}

double neon::prompt(UI& ui, vec2 at, std::string_view text, double size, Color color) {
  const double end = ui.canvas.text(at, ui.t(text), {.face = MONO, .size = size, .color = color, .shadow = 0});
  if (std::fmod(ui.seconds, 1) < 0.55) ui.canvas.fill({end + 3, at.y - size * 0.75, size * 0.55, size * 0.9}, color);
  return end + size;
}

void neon::scan(UI& ui, const Rect& r, Color color) {
  const double y = std::fmod(40 * ui.seconds, r.h);
  ui.canvas.fade({r.x, r.y + std::max(0.0, y - 26), r.w, std::min(26.0, y)}, color.faded(0), color.faded(0.07));
}

void neon::steps(Canvas& canvas, const Rect& r, int lit, int all, Color color) {
  const double step = (r.w + 2) / all;
  for (int i = 0; i < all; ++i) canvas.box({r.x + i * step, r.y, step - 2, r.h}, {.fill = i < lit ? color : white(0.09), .radius = 1});
}

void neon::signal(Canvas& canvas, vec2 at, int lit, Color color) {
  for (int i = 0; i < 4; ++i) canvas.box({at.x + 6.0 * i, at.y - 4.0 - 4.0 * i, 4, 4.0 + 4 * i}, {.fill = i < lit ? color : white(0.13), .radius = 1});
}
