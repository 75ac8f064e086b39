#include "game/ui/screen/ui.h"

void UI::diamond(vec2 m, double s, Color color) {
  const float k = float(s);
  const vec2 points[] = {m + vec2(0, -k), m + vec2(k, 0), m + vec2(0, k), m + vec2(-k, 0)};
  canvas.polygon(points, color);
}
void UI::seams(const Rect& r, double in, double s, Color color) {
  for (int i = 0; i < 4; ++i) diamond({i % 2 ? r.right() - in : r.x + in, i / 2 ? r.bottom() - in : r.y + in}, s, color);
}

void UI::divider(vec2 left, double width, Color accent) {
  const vec2 middle = left + vec2(width / 2, 0);
  canvas.line(left, middle, 1.4, accent.faded(0), accent.faded(0.8));
  canvas.line(middle, left + vec2(width, 0), 1.4, accent.faded(0.8), accent.faded(0));
  diamond(middle, 3, accent);
}

void UI::panel(const Rect& r, Color accent, std::string_view title, std::string_view subtitle) {
  area(r, "panel");
  canvas.box(r, {.fill = BOTTOM, .radius = 8, .shadow = 18, .drop = 6, .shade = black(0.6)});
  canvas.tile(oak, r.in(3), white(0.10));
  gradient({r.x + 1, r.y + 7, r.w - 2, 0.45 * (r.h - 2)}, TOP.faded(0.65), TOP.faded(0));
  if (!title.empty()) {  // an oak beam over a carved cord
    const Rect beam(r.x + 6, r.y + 6, r.w - 12, 38);
    canvas.tile(oak, beam, white(0.62));
    gradient(beam, accent.faded(0.16), accent.faded(0.02));
    canvas.fill({beam.x, beam.y, beam.w, 1}, accent.toward(WHITE, 0.4).faded(0.35));
    canvas.tile(rope, {beam.x, beam.bottom() - 2, beam.w, 8});
    gradient({beam.x, beam.bottom() + 6, beam.w, 9}, black(0.55), black(0));
    const double free = r.w - 36 - (subtitle.empty() ? 0 : canvas.width(t(subtitle), {.size = SMALL}) + 12);
    const double size = fitting(t(title), free, HEAD, 13);  // a long title grows smaller rather than lose its end
    heading({r.x + 18, r.y + 33}, canvas.shortened(t(title), {.face = TITLE, .size = size}, free), size, accent.toward(WHITE, 0.25));
    text({r.x + 18, r.y + 32}, subtitle, SMALL, MUTED.toward(WHITE, 0.15), RIGHT, r.w - 36);
  }
  canvas.box(r, {.edge = (accent * 0.80).faded(0.95), .edge_lower = (accent * 0.45).faded(0.95), .line = 2, .radius = 8});
  canvas.box(r.in(5), {.edge = accent.faded(0.22), .line = 1, .radius = 5});
  seams(r, 5, 4, accent);
  seams(r, 5, 1.8, INK);
}

void UI::neon_panel(const Rect& r, Color accent, std::string_view title, double free) {
  area(r, "panel");
  canvas.box(r, {.fill = {0.035, 0.035, 0.06, 0.93}, .lower = {0.012, 0.012, 0.025, 0.95}, .radius = 4, .shadow = 18, .drop = 6, .shade = black(0.6),
                 .halo = 12, .shine = accent.faded(0.20)});
  canvas.box(r, {.edge = accent.faded(0.9), .edge_lower = accent.faded(0.35), .line = 1, .radius = 4});
  if (title.empty()) return;
  gradient({r.x + 1, r.y + 1, r.w - 2, 43}, accent.faded(0.10), accent.faded(0.02));
  {
    const auto lit = canvas.lit();
    canvas.line({r.x + 18, r.y + 44}, {r.right() - 18, r.y + 44}, 1, accent, accent.faded(0.1));
    canvas.line({r.x + 18, r.y + 44}, {r.x + r.w * 0.5, r.y + 44}, 1, accent.faded(0.35), accent.faded(0), 5);
  }
  const double end = canvas.text({r.x + 18, r.y + 31}, t(title), {
      .face = STRONG,
      .size = 17,
      .color = accent.toward(WHITE, 0.55),
      .shadow = 0,
      .rim = 3,
      .rim_color = accent.faded(0.30),
      .spacing = 1.5,
  });
  const double weave = r.right() - 18 - free - 96;
  if (end + 24 < weave) neon_weave({weave, r.y + 14, 96, 18}, accent.faded(0.75));
}

void UI::row(const Rect& r, Color edge, bool lit) {
  canvas.box(r, {.fill = lit ? edge.faded(0.10) : white(0.045), .edge = edge.faded(lit ? 0.55 : 0.28), .line = 1, .radius = 5});
}

void UI::slot(const Rect& r, Color edge, bool lit) {
  canvas.box(r, {
      .fill = {0.012, 0.010, 0.008, 0.92},
      .lower = {0.05, 0.042, 0.034, 0.9},
      .edge = edge.faded(lit ? 1 : 0.7),
      .edge_lower = (edge * 0.7).faded(lit ? 1 : 0.7),
      .line = lit ? 2.0 : 1.0,
      .radius = 6,
  });
  gradient({r.x + 3, r.bottom() - 2 - r.h * 0.3, r.w - 6, r.h * 0.3}, white(0), white(0.05));
}

void UI::boxed(const Rect& r, Color fill, Color edge, double edge_width) {
  canvas.box(r, {.fill = fill, .edge = edge, .line = std::max(1.0, std::round(edge_width)), .radius = 5});
  if (r.h > 14) gradient({r.x + 3, r.y + 2, r.w - 6, std::min(14.0, 0.3 * r.h)}, white(0.05), white(0));
}

void UI::weave(const Rect& r, double alpha) { canvas.tile(woven, r, white(alpha)); }
void UI::neon_weave(const Rect& r, Color accent) {
  const auto lit = canvas.lit();
  canvas.tile(woven_light, r, accent);
}

void UI::glass(const Rect& r, Color accent, double a) {
  canvas.box(r, {.fill = black(0.8 * a), .lower = black(a), .edge = accent.faded(0.45), .edge_lower = accent.faded(0.28), .line = 1, .radius = 6});
  seams(r, 3, 2.5, accent.faded(0.7));
}

void UI::shade_right(const Rect& r, double a) {
  const double soft = std::min(10.0, r.h / 3.0);  // above and below, too
  canvas.fade({r.x, r.y, r.w, soft}, black(0), black(0), black(a), black(0));
  canvas.fade({r.x, r.y + soft, r.w, r.h - 2 * soft}, black(0), black(a), black(a), black(0));
  canvas.fade({r.x, r.bottom() - soft, r.w, soft}, black(0), black(a), black(0), black(0));
}

void UI::vignette(vec2 s, double k) {
  const double w = s.x, h = s.y;
  gradient({0, 0, w, 0.28 * h}, black(k), black(0));
  gradient({0, 0.62 * h, w, 0.38 * h}, black(0), black(std::min(1.0, 1.15 * k)));
  canvas.fade({0, 0, 0.22 * w, h}, black(0.7 * k), black(0), black(0), black(0.7 * k));
  canvas.fade({0.78 * w, 0, 0.22 * w, h}, black(0), black(0.7 * k), black(0.7 * k), black(0));
}

void UI::bar(const Rect& r, double fraction, Color fill, std::string_view label, double size, int segments) {
  const double f = clamp(fraction, 0, 1);
  if (r.h <= 8) {
    canvas.box(r.in(-1), {.fill = {0.05, 0.035, 0.02, 0.85}, .radius = 2});
    if (f > 0) canvas.box({r.x, r.y, std::max(f * r.w, 1.0), r.h}, {.fill = fill.toward(WHITE, 0.22), .lower = fill * 0.8, .radius = 1});
    return;
  }
  const double radius = std::floor(std::min(r.h / 2.0, 6.0));
  canvas.box(r.in(-1), {.fill = black(0.7), .lower = black(0.55), .edge = GOLD_DEEP.faded(0.9), .line = 1, .radius = radius});
  if (f > 0) {
    const Rect full(r.x, r.y, std::max(f * r.w, 2 * radius), r.h);
    canvas.box(full, {.fill = fill.toward(WHITE, 0.10), .lower = fill * 0.62, .radius = radius});
    canvas.box({full.x + 2, full.y + 1, std::max(0.0, full.w - 4.0), std::max(1.0, 0.36 * r.h)}, {.fill = white(0.26), .lower = white(0.08), .radius = radius});
  }
  for (int i = 1; i < segments; ++i) canvas.fill({std::round(r.x + r.w * i / segments), r.y + 1, 1, r.h - 2}, black(0.55));
  if (!label.empty()) canvas.text({r.x, r.y + r.h / 2 + 0.36 * size}, t(label), {.face = STRONG, .size = size, .color = WHITE, .align = CENTRE, .width = r.w});
}

void UI::pie(const Rect& r, double fraction, Color color) {
  if (fraction <= 0) return;
  const auto clip = canvas.within(r);
  canvas.box(r, {.fill = color, .part = std::min(fraction, 1.0)});
}

double UI::key_cap(vec2 at, std::string_view key, double size) {
  Pen pen{.face = STRONG, .size = size, .color = GOLD.toward(WHITE, 0.3), .shadow = 0, .align = CENTRE};
  pen.width = std::max(18.0, std::round(canvas.width(key, pen)) + 10);
  canvas.box({at.x, at.y, pen.width, size + 7}, {
      .fill = {0.10, 0.08, 0.06, 0.85},
      .lower = {0.02, 0.015, 0.01, 0.85},
      .edge = GOLD.faded(0.75),
      .edge_lower = (GOLD * 0.6).faded(0.75),
      .line = 1,
      .radius = 4,
  });
  canvas.text({at.x, at.y + size + 2}, t(key), pen);
  return pen.width;
}

void UI::logo(vec2 m, double size) {
  const double side = clamp(size * 1.65, 66, 138), top = m.y - 0.82 * side;
  canvas.picture(canvas.load(files, "branding/logo.png"), {m.x - side / 2, top, side, side});
  text({m.x - 160, top + side + 17}, NAME, 13, TEXT, CENTRE, 320);
}

void UI::text_raw(vec2 at, std::string_view s, double size, Color color, Align align, double width) {
  canvas.text(at, s, {.size = size, .color = color, .align = align, .width = width});
}
double UI::fitting(std::string_view s, double width, double size, double least) const {
  Canvas& measures = const_cast<Canvas&>(canvas);  // it may have to read a letter first
  while (size > least && measures.width(s, {.face = TITLE, .size = size}) > width) size -= 0.5;
  return size;
}
void UI::heading(vec2 at, std::string_view s, double size, Color color, Align align, double width) {
  Pen pen{.face = TITLE, .size = size, .color = color, .lower = color * 0.82, .shadow = 0.8, .align = align, .width = width};
  const std::string words = t(s);
  if (width > 0) pen.size *= std::min(1.0, width / std::max(1.0, double(canvas.width(words, pen))));  // smaller rather than cut off
  canvas.text(at, words, pen);
}
