// The controls of the Valley's windows. Light comes from above: what is raised is lighter there, what is sunk darker.
#include "game/ui/screen/ui.h"

static constexpr Color TEXT = UI::TEXT, GOLD = UI::GOLD, GOLD_DIM = UI::GOLD_DIM, GOLD_DEEP = UI::GOLD_DEEP;

static Look raised(Color fill, Color edge, double line, Color ink, double radius, double gleam) {
  return {
      {.fill = fill * 1.3, .lower = fill * 0.8, .edge = edge, .edge_lower = edge * 0.7, .line = line, .radius = radius, .shadow = 3, .drop = 2,
       .shade = black(0.45)},
      ink,
      white(gleam),
  };
}
static Look sunk(Color fill, Color edge, double line, Color ink, double radius) {
  return {{.fill = fill * 0.8, .lower = fill * 1.15, .edge = edge, .edge_lower = edge * 0.7, .line = line, .radius = radius}, ink, CLEAR, 1};
}
static Look lit(Look look, double halo) {
  look.box.halo = 7;
  look.box.shine = GOLD.faded(halo);
  return look;
}

static Theme valley() {
  Theme t;
  t.button = {.rest = raised({0.1, 0.085, 0.065, 0.95}, GOLD_DIM.faded(0.9), 1, TEXT, 5, 0.10),
              .over = lit(raised({0.17, 0.13, 0.08, 0.97}, GOLD, 1, GOLD.toward(WHITE, 0.35), 5, 0.10), 0.14),
              .down = sunk({0.06, 0.05, 0.04, 0.97}, GOLD, 2, GOLD, 5),
              .off = {{.fill = {0.07, 0.065, 0.06, 0.8}, .edge = {0.3, 0.28, 0.25, 0.7}, .line = 1, .radius = 5}, {0.5, 0.48, 0.44}},
              .focus = {.edge = GOLD.faded(0.55), .line = 1, .radius = 8},
              .pen = {.size = UI::NORMAL}};
  t.main = {.rest = raised({0.5, 0.34, 0.12, 0.97}, {1, 0.82, 0.45}, 1, {1, 0.97, 0.88}, 6, 0.35),
            .over = lit(raised({0.64, 0.45, 0.17}, {1, 0.92, 0.65}, 2, WHITE, 6, 0.35), 0.22),
            .down = sunk({0.38, 0.25, 0.09}, {1, 0.82, 0.45}, 2, {1, 0.92, 0.75}, 6),
            .off = {{.fill = {0.22, 0.18, 0.12, 0.9}, .edge = {0.45, 0.38, 0.26}, .line = 1, .radius = 6}, {0.62, 0.56, 0.46}},
            .focus = t.button.focus,
            .pen = {.face = TITLE, .size = 17},
            .room = {18, 10}};
  t.link = {.rest = {{}, UI::MUTED.toward(WHITE, 0.1)}, .over = {{}, GOLD.toward(WHITE, 0.35)}, .down = {{}, GOLD}, .off = {{}, {0.5, 0.48, 0.44}},
            .focus = t.button.focus, .focus_gap = 2, .pen = {.size = UI::NORMAL}, .room = {4, 4}};
  t.danger = t.button;
  t.danger.rest = raised({0.22, 0.06, 0.05, 0.95}, UI::RED.faded(0.6), 1, {1, 0.82, 0.78}, 5, 0.10);
  t.danger.over = raised({0.34, 0.09, 0.07, 0.97}, UI::RED, 1, WHITE, 5, 0.10);
  t.choice = t.button;
  t.choice.room = {12, 7};
  const Box trough{.fill = {0.012, 0.010, 0.008, 0.88}, .lower = {0.035, 0.03, 0.024, 0.9}, .edge = GOLD_DEEP, .line = 1, .radius = 5};
  Box over = trough;
  over.edge = GOLD_DIM;
  t.line = {.rest = {trough, TEXT}, .over = {over, TEXT}, .down = {over, TEXT}, .off = {trough, {0.55, 0.52, 0.46, 0.8}},
            .focus = {.edge = GOLD, .line = 1, .radius = 5, .halo = 6, .shine = GOLD.faded(0.10)},
            .focus_gap = 0, .pen = {.size = UI::NORMAL, .shadow = 0}, .room = {12, 8}};
  t.code = t.line;
  t.code.pen.face = MONO;
  t.tab = {.rest = {{.fill = white(0.035), .lower = black(0.25), .edge = GOLD_DIM.faded(0.45), .line = 1, .radius = 5}, UI::MUTED.toward(WHITE, 0.25)},
           .over = {{.fill = GOLD.faded(0.14), .lower = GOLD.faded(0.05), .edge = GOLD_DIM, .line = 1, .radius = 5}, GOLD.toward(WHITE, 0.35)},
           .down = {{.fill = GOLD.faded(0.30), .lower = GOLD.faded(0.10), .edge = GOLD, .edge_lower = GOLD_DIM, .line = 1, .radius = 5},
                    GOLD.toward(WHITE, 0.5), white(0.18)},
           .off = t.button.off, .focus = t.button.focus, .pen = {.size = UI::NORMAL}, .room = {12, 6}};
  const Box empty{.fill = black(0.45), .lower = black(0.3), .edge = GOLD_DIM, .line = 1, .radius = 4};
  Box empty_over = empty;
  empty_over.edge = GOLD;
  t.check = {.rest = {empty, TEXT}, .over = {empty_over, GOLD.toward(WHITE, 0.35)}, .down = {empty_over, GOLD}, .off = {empty, {0.5, 0.48, 0.44}},
             .focus = {.edge = GOLD.faded(0.55), .line = 1, .radius = 7}, .pen = {.size = UI::NORMAL}};
  t.ticked = {.fill = GOLD.toward(WHITE, 0.15), .lower = GOLD * 0.8, .edge = GOLD.toward(WHITE, 0.4), .line = 1, .radius = 4};
  t.caret = GOLD;
  t.hint = {0.55, 0.52, 0.46, 0.8};
  t.selection = GOLD.faded(0.35);
  t.menu = {.fill = {0.06, 0.05, 0.04, 0.98}, .edge = GOLD_DIM, .line = 1, .radius = 6, .shadow = 10};
  t.menu_over = {.fill = GOLD.faded(0.2), .radius = 4};
  t.menu_pen = t.tip_pen = t.text = {.size = UI::NORMAL, .color = TEXT};
  t.tip = {.fill = {0.05, 0.045, 0.04, 0.97}, .edge = GOLD_DIM, .line = 1, .radius = 5, .shadow = 8};
  t.track = {.fill = black(0.6), .lower = black(0.4), .edge = GOLD_DEEP.faded(0.6), .line = 1, .radius = 4};
  t.fill = {.fill = Color(0.85, 0.62, 0.25) * 1.1, .lower = Color(0.85, 0.62, 0.25) * 0.7, .radius = 3};
  t.grip = {.fill = GOLD.toward(UI::INK, 0.12), .lower = GOLD.toward(UI::INK, 0.45), .radius = 999};
  t.grip_over = {.fill = GOLD, .lower = GOLD * 0.75, .radius = 999};
  t.grip_down = {.fill = GOLD.toward(WHITE, 0.3), .lower = GOLD, .radius = 999};
  t.link_ink = GOLD.toward(WHITE, 0.35);
  return t;
}
const Theme VALLEY = valley();

// ---- the neon world's: glass and light, nothing is raised

static Look lamp(Color fill, Color edge, Color ink, double halo = 0) {
  const Box box{
      .fill = fill,
      .lower = fill * 0.7,
      .edge = edge,
      .edge_lower = edge.faded(0.75),
      .line = 1,
      .radius = 3,
      .halo = halo ? 8.0 : 0,
      .shine = edge.faded(halo),
  };
  return {box, ink};
}
static Theme neon(Color accent) {
  constexpr Color GLASS{0.02, 0.025, 0.045, 0.92};
  const Color pale = accent.toward(WHITE, 0.55);
  Theme t = VALLEY;
  const Box focus{.edge = accent.faded(0.7), .line = 1, .radius = 5};
  t.button = {
      .rest = lamp(accent.faded(0.07), accent.faded(0.45), UI::NEON_TEXT),
      .over = lamp(accent.faded(0.2), accent, WHITE, 0.18),
      .down = lamp(accent.faded(0.32), pale, WHITE, 0.1),
      .off = lamp(white(0.03), white(0.12), {0.42, 0.47, 0.54}),
      .focus = focus,
      .pen = {.size = UI::NORMAL, .shadow = 0},
  };
  t.main = {
      .rest = lamp(accent * 0.62, pale, WHITE, 0.16),
      .over = lamp(accent * 0.8, WHITE, WHITE, 0.35),
      .down = lamp(accent * 0.45, pale, WHITE),
      .off = lamp(accent.faded(0.08), accent.faded(0.2), {0.5, 0.56, 0.62}),
      .focus = focus,
      .pen = {.face = STRONG, .size = 15, .shadow = 0.5, .spacing = 0.6},
      .room = {18, 10},
  };
  t.danger = t.button;
  t.danger.rest = lamp({0.30, 0.03, 0.08, 0.9}, {1, 0.3, 0.38, 0.8}, {1, 0.82, 0.84});
  t.danger.over = lamp({0.45, 0.05, 0.12, 0.95}, {1, 0.4, 0.48}, WHITE, 0.2);
  t.choice = t.button;
  t.choice.room = {12, 7};
  t.link.rest.ink = UI::NEON_TEXT, t.link.over.ink = WHITE, t.link.down.ink = pale, t.link.focus = focus, t.link.pen.shadow = 0;
  t.tab = {
      .rest = lamp(white(0.015), white(0.13), UI::NEON_MUTED.toward(WHITE, 0.15)),
      .over = lamp(accent.faded(0.10), accent.faded(0.5), WHITE),
      .down = lamp(accent.faded(0.20), accent.faded(0.9), pale, 0.12),
      .off = t.button.off,
      .focus = focus,
      .pen = {.size = UI::NORMAL, .shadow = 0},
      .room = {12, 6},
  };
  for (Style Theme::*line : {&Theme::line, &Theme::code}) {
    Style& s = t.*line;
    s.rest = lamp(GLASS, accent.faded(0.35), UI::NEON_TEXT);
    s.over = lamp(GLASS, accent.faded(0.7), UI::NEON_TEXT);
    s.down = s.over;
    s.off = lamp(GLASS, white(0.1), UI::NEON_MUTED);
    s.focus = {.edge = accent, .line = 1, .radius = 3, .halo = 8, .shine = accent.faded(0.16)};
  }
  t.check = {
      .rest = lamp(GLASS, accent.faded(0.5), UI::NEON_TEXT),
      .over = lamp(GLASS, accent, WHITE),
      .down = lamp(GLASS, pale, WHITE),
      .off = lamp(GLASS, white(0.1), UI::NEON_MUTED),
      .focus = focus,
      .pen = {.size = UI::NORMAL, .shadow = 0},
  };
  t.ticked = {.fill = accent, .lower = accent * 0.7, .edge = pale, .line = 1, .radius = 2};
  t.tick = {0.02, 0.03, 0.05};
  t.caret = accent, t.hint = UI::NEON_MUTED, t.selection = accent.faded(0.3), t.link_ink = pale;
  t.menu = t.tip = {.fill = {0.02, 0.025, 0.045, 0.98}, .edge = accent.faded(0.6), .line = 1, .radius = 3, .shadow = 10};
  t.menu_over = {.fill = accent.faded(0.2), .radius = 2};
  t.menu_pen = t.tip_pen = t.text = {.size = UI::NORMAL, .color = UI::NEON_TEXT, .shadow = 0};
  t.track = {.fill = white(0.06), .radius = 2};
  t.fill = {.fill = accent, .lower = accent * 0.7, .radius = 2};
  t.grip = {.fill = accent.faded(0.55), .radius = 2}, t.grip_over = {.fill = accent, .radius = 2}, t.grip_down = {.fill = pale, .radius = 2};
  return t;
}
const Theme& neon_theme(Color accent) {
  static std::vector<std::pair<Color, std::unique_ptr<Theme>>> all;  // they stay: what is open in a window wears them
  for (const auto& [color, theme] : all) if (color == accent) return *theme;
  all.emplace_back(accent, std::make_unique<Theme>(neon(accent)));
  return *all.back().second;
}
