#include "game/ui/hud/screen/places.h"

constexpr double TWO_ROWS = 680;  // HUD units: in less, nine skills stand in two rows
constexpr double GROUP = 190, MEMBER = 36, MINIMAP = 224, LINE = 18, GAP = 12;

HudPlaces::HudPlaces(vec2 size, bool touch) {
  const double w = size.x, h = size.y;
  own = {GAP, GAP, 300, 74};
  minimap = {w - MINIMAP - 8, 14, MINIMAP, 248};
  const double row = w < TWO_ROWS && !touch ? 164 : 104;
  skills = {8, h - row, w - 16, row};
  notices = {24, 0, w - 48, h};
  hints = {GAP, 0, 460, skills.y - 8};
  const double aside = own.right() + GAP;
  wide = w >= 2 * aside + 300;
  if (touch) {
    with_fingers(w, h);
    return;
  }

  conditions = {GAP, 90, 300, 20};
  group = {GAP, 114, GROUP, 4 * MEMBER};
  const double lines = std::min(460.0, std::max(240.0, 0.42 * w));
  tracker = {w - 8 - lines, 264, lines, std::max(LINE, h - 120 - 264)};
  top = wide ? Rect(aside, 10, w - 2 * aside, 150) : Rect(GAP, group.bottom() + 8, tracker.x - 2 * GAP, 150);
  chat = {8, (wide ? h - 228 : skills.y - 4) - 190, std::min(470.0, w - 16), 190};
}

void HudPlaces::with_fingers(double w, double h) {
  constexpr double BELOW_BUTTONS = 188, WHEEL = 430, BUTTONS = 290;  // the quick row ends there; the wheel of skills reaches so far from the corner
  minimap.h = 186;
  conditions = {GAP, BELOW_BUTTONS, 280, 20};
  if (wide) {
    notices = {BUTTONS, 0, w - BUTTONS - WHEEL, h};
    const double lines = 240;
    tracker = {minimap.x - GAP - lines, 14, lines, 96};
    top = {own.right() + GAP, 10, tracker.x - own.right() - 2 * GAP, 150};
    group = {300, 98, GROUP, 4 * MEMBER};
    chat = {GAP, BELOW_BUTTONS + 22, group.x - 2 * GAP, 5 * LINE};
  } else {
    tracker = {w - 248, 210, 240, std::max(LINE, h - WHEEL - 210)};
    group = {GAP, BELOW_BUTTONS + 26, GROUP, 4 * MEMBER};
    top = {GAP, group.bottom() + 8, tracker.x - 2 * GAP, 150};
    chat = {GAP, top.bottom() + 8, w / 2 - 60, 5 * LINE + 32};
  }
}
