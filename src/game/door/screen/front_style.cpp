#include "game/door/screen/front_style.h"
#include "engine/base/random.h"

using Front = FrontStyle;

static Theme entry() {
  const auto box = [](Color fill, Color edge, double line = 1) { return Box{.fill = fill, .edge = edge, .line = line, .radius = 12}; };
  Theme t;
  const Look rest{box({0.06, 0.055, 0.075, 0.85}, white(0.12)), Front::TEXT};
  const Look over{box({0.09, 0.08, 0.11, 0.9}, Front::GOLD.faded(0.55)), WHITE};
  t.button = {
      .rest = rest,
      .over = over,
      .down = {box({0.12, 0.1, 0.14, 0.92}, Front::GOLD), Front::TEXT, CLEAR, 1},
      .off = {box({0.06, 0.055, 0.07, 0.6}, white(0.06)), {0.424, 0.396, 0.353}},
      .focus = {.edge = Front::GOLD, .line = 2, .radius = 14},
      .pen = {.size = 15, .shadow = 0},
      .room = {14, 10},
  };
  t.danger = t.choice = t.line = t.button;
  t.danger.rest = {box({0.2, 0.06, 0.07, 0.85}, {0.9, 0.4, 0.36, 0.5}), {1, 0.82, 0.78}};
  t.danger.over = {box({0.3, 0.08, 0.08, 0.9}, {1, 0.5, 0.45, 0.9}), WHITE};
  t.line.over.ink = Front::TEXT;
  t.line.focus = {.edge = Front::GOLD, .line = 2, .radius = 12, .halo = 10, .shine = Front::GOLD.faded(0.12)};
  t.line.focus_gap = 0;
  t.line.room = {12, 10};
  const auto pill = [](Color fill, double halo, double sink) {
    const Box round{
        .fill = fill.toward(WHITE, sink > 0 ? 0 : 0.22),
        .lower = fill * 0.86,
        .edge = Front::GOLD_HI,
        .line = 1,
        .radius = 999,
        .halo = 18,
        .shine = Front::GOLD.faded(halo),
    };
    return Look{round, Front::DARK, CLEAR, sink};
  };
  t.main = {.rest = pill(Front::GOLD, 0.16, 0), .over = pill(Front::GOLD_HI, 0.28, 0), .down = pill(Front::GOLD_HI, 0.16, 1),
            .off = {{.fill = Front::GOLD.faded(0.32), .radius = 999}, {0.11, 0.08, 0.04, 0.7}},
            .focus = {.edge = Front::GOLD, .line = 2, .radius = 999}, .focus_gap = 4, .pen = {.face = TITLE, .size = 17, .shadow = 0}, .room = {18, 10}};
  t.link = {.rest = {{}, Front::MUTED}, .over = {{}, Front::GOLD_HI}, .down = {{}, Front::GOLD}, .off = {{}, {0.424, 0.396, 0.353}},
            .focus = {.edge = Front::GOLD.faded(0.7), .line = 1, .radius = 8}, .focus_gap = 4, .pen = {.size = 14, .shadow = 0}, .room = {0, 4}};
  const Box empty{.fill = black(0.35), .edge = Front::GOLD.faded(0.85), .line = 2, .radius = 4};
  t.check = {.rest = {empty, Front::MUTED}, .over = {empty, Front::TEXT}, .down = {empty, Front::TEXT}, .off = {empty, {0.424, 0.396, 0.353}},
             .focus = {.edge = Front::GOLD, .line = 2, .radius = 8}, .pen = {.size = 14, .shadow = 0}};
  t.ticked = {.fill = Front::GOLD.toward(WHITE, 0.1), .lower = Front::GOLD * 0.9, .edge = Front::GOLD_HI, .line = 1, .radius = 4};
  t.tick = Front::DARK;
  t.caret = Front::GOLD;
  t.hint = {0.486, 0.455, 0.40};
  t.selection = Front::GOLD.faded(0.32);
  t.menu = {.fill = Color(Front::PANEL).toward(black(1), 0.2), .edge = Front::EDGE, .line = 1, .radius = 12, .shadow = 16};
  t.menu.fill.a = 0.98f;
  t.menu_over = {.fill = {0.149, 0.231, 0.322}, .edge = Front::CYAN.faded(0.6), .line = 1, .radius = 8};
  t.menu_pen = t.tip_pen = t.text = {.size = 15, .color = Front::TEXT, .shadow = 0};
  t.tip = {.fill = {0.06, 0.055, 0.075, 0.97}, .edge = Front::EDGE, .line = 1, .radius = 8, .shadow = 10};
  t.grip = {.fill = Front::GOLD.faded(0.45), .radius = 4};
  t.grip_over = {.fill = Front::GOLD.faded(0.7), .radius = 4};
  t.grip_down = {.fill = Front::GOLD, .radius = 4};
  t.track = {.fill = black(0.35), .radius = 4};
  t.fill = {.fill = Front::GOLD, .radius = 3};
  t.link_ink = Front::GOLD_HI;
  return t;
}
const Theme ENTRY = entry();

/// The sign without its near-black ground: only what was drawn stays.
FrontStyle::FrontStyle(UI& ui) : ui(ui) {
  if (ui.sign) return;
  auto logo = read_picture(ui.files.read("branding/logo.png").text);
  if (!logo) return;
  for (size_t i = 0; i < logo->rgba.size(); i += 4) {
    const double bright = std::max({logo->rgba[i], logo->rgba[i + 1], logo->rgba[i + 2]}) / 255.0;
    logo->rgba[i + 3] = u8(logo->rgba[i + 3] * smoothstep(0.085, 0.21, bright));
  }
  ui.sign = ui.canvas.add(*logo);
}

void FrontStyle::glass(const Rect& r) {
  Canvas& c = ui.canvas;
  ui.area(r, "panel");
  c.box(r, {.fill = PANEL, .edge = EDGE.faded(1.5), .edge_lower = EDGE.faded(0.75), .line = 1, .radius = 16, .shadow = 28, .drop = 10, .shade = black(0.55)});
  c.box({r.x + 1, r.y + 1, r.w - 2, std::min(110.f, r.h - 2)}, {.fill = GOLD.faded(0.06), .lower = GOLD.faded(0), .radius = 15});
  const Rect in = r.in(9);
  for (int i = 0; i < 4; ++i) {
    const vec2 at(i % 2 ? in.right() : in.x, i / 2 ? in.bottom() : in.y), way(i % 2 ? -14 : 14, i / 2 ? -14 : 14);
    c.line(at, at + vec2(way.x, 0), 1.5, GOLD.faded(0.65), GOLD.faded(0.2));
    c.line(at, at + vec2(0, way.y), 1.5, GOLD.faded(0.65), GOLD.faded(0.2));
  }
}
void FrontStyle::title(vec2 at, std::string_view words, double size, Align align, double width) {
  const Color light = GOLD_HI.toward(WHITE, 0.2), dark = GOLD_HI * 0.9;
  ui.canvas.text(at, ui.t(words), {.face = TITLE, .size = size, .color = light, .lower = dark, .shadow = 0.55, .align = align, .width = width});
}
void FrontStyle::text(vec2 at, std::string_view words, double size, Color color, Align align, double width, bool heavy) {
  ui.canvas.text(at, ui.t(words), {.face = heavy ? STRONG : BODY, .size = size, .color = color, .shadow = 0, .align = align, .width = width});
}
void FrontStyle::capitals(vec2 at, std::string_view words, Color color, double size, Align align, double width) {
  const double apart = size > 12 ? 2.5 : size > 11 ? 2 : 1.5;
  ui.canvas.text(at, ui.t(words), {.face = STRONG, .size = size, .color = color, .shadow = 0, .align = align, .width = width, .spacing = apart});
}
void FrontStyle::rule(vec2 left, double width) { ui.canvas.line(left, left + vec2(width, 0), 1, GOLD.faded(0.35), GOLD.faded(0.03)); }
void FrontStyle::logo(const Rect& r) {
  const double side = std::min(r.w, r.h);
  if (ui.sign) ui.canvas.picture(ui.sign, {r.x + (r.w - side) / 2, r.y + (r.h - side) / 2, side, side});
}
void FrontStyle::name(vec2 at, double size, Align align, double width) {
  const Pen gold{.face = TITLE, .size = size, .color = GOLD_HI.toward(WHITE, 0.3), .lower = GOLD * 0.82, .shadow = 0.6,
                 .align = align, .width = width, .spacing = size / 8};
  ui.canvas.text(at, "ULMARO", gold);
}

void FrontStyle::backdrop() {
  Canvas& c = ui.canvas;
  const double w = ui.size().x, h = ui.size().y;
  const Color night(0.018, 0.032, 0.065);
  c.fill({0, 0, w, h}, night.faded(0.3));
  c.fade({0, 0, w, 140}, night.faded(0.98), night.faded(0));
  c.fade({0, h - 175, w, 175}, night.faded(0), night.faded(0.98));
}

// ---- the slideshow

static constexpr double HOLD = 9, FADE = 2.2;  // seconds from one picture's start to the next; of their cross-fade
static constexpr int SHOTS = 9;

FrontBackdrop::FrontBackdrop(UI& ui) : ui(ui), from(ui.seconds) {
  for (int i = 0; i < SHOTS; ++i)
    if (const std::string name = phrase("ui/frontend/bg/bg%d.jpg", i); ui.files.exists(name)) shots.push_back(ui.canvas.load(ui.files, name));
  Random order(fresh_seed());
  for (size_t i = shots.size(); i > 1; --i) std::swap(shots[i - 1], shots[size_t(order.whole(0, i64(i) - 1))]);
}

void FrontBackdrop::shot(i64 number, double age, double opacity) {
  const Picture& p = shots[size_t(number) % shots.size()];
  const double w = ui.size().x, h = ui.size().y, gone = clamp(age / (HOLD + FADE), 0, 1);
  const double scale = std::max(w / p.part.w, h / p.part.h) * (1.06 + 0.07 * gone), drift = 18 * gone;
  const double x = (w - p.part.w * scale) / 2 + (number % 2 ? drift : -drift), y = (h - p.part.h * scale) / 2 + 0.3 * drift;
  ui.canvas.picture(p, {x, y, p.part.w * scale, p.part.h * scale}, {.color = white(opacity)});
}

void FrontBackdrop::draw() {
  Canvas& c = ui.canvas;
  const double w = ui.size().x, h = ui.size().y, t = ui.seconds - from;
  const auto veil = [](double a) { return FrontStyle::VEIL.faded(a); };
  c.fill({0, 0, w, h}, FrontStyle::INK);
  if (!shots.empty()) {
    const i64 k = cell(t, HOLD);
    const double age = t - double(k) * HOLD;
    shot(k, k ? age + FADE : age, 1);
    if (age > HOLD - FADE) shot(k + 1, age - (HOLD - FADE), (age - (HOLD - FADE)) / FADE);
  }
  c.fill({0, 0, w, h}, veil(0.58));
  c.fade({0, 0, w, h / 2}, veil(0), veil(0.08));
  c.fade({0, h / 2, w, h / 2}, veil(0.08), veil(0.86));
  c.fade({0, 0, 0.22 * w, h}, veil(0.45), veil(0), veil(0), veil(0.45));
  c.fade({0.78 * w, 0, 0.22 * w, h}, veil(0), veil(0.45), veil(0.45), veil(0));
  const auto lit = c.lit();
  const double reach = std::min(w, h) * 0.7;
  c.glow({0.08 * w, 0.95 * h}, reach, FrontStyle::GOLD.faded(0.06));
  c.glow({0.95 * w, 0.18 * h}, reach, FrontStyle::CYAN.faded(0.05));
  if (seal_at.x >= 0 && seal_size > 0) {  // three rings, notched like a carved wheel
    const vec2 m(seal_at.x * w, seal_at.y * h);
    const double r = seal_size / 2, turn = 0.04 * t;
    for (const double part : {1.0, 0.93, 0.72}) c.arc(m, r * part, 1, turn, TAU, FrontStyle::GOLD.faded(0.20), FrontStyle::CYAN.faded(0.20));
    for (int i = 0; i < 72; ++i) {
      const double a = turn + i * TAU / 72;
      const vec2 way(std::cos(a), std::sin(a));
      c.line(m + way * (r * (i % 6 ? 0.955 : 0.93)), m + way * (r * 0.985), i % 6 ? 1 : 2, FrontStyle::GOLD.faded(0.26));
    }
  }
  for (int i = 0; i < 40; ++i) {  // a thread that turns from gold to light
    const double f = i / 40.0;
    c.fill({f * w, h - 52, w / 40, 1}, FrontStyle::GOLD.toward(FrontStyle::CYAN, f).faded(0.5 * std::sin(f * PI)));
  }
}
