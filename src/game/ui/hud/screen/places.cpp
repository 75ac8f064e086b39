#include "game/ui/hud/screen/places.h"

constexpr double TWO_ROWS = 680;  // HUD units: in less, nine skills stand in two rows
constexpr double WRITING = 34;    // its line
constexpr double FLAT_TRACKER = 70;  // the lowest place where it may begin
constexpr double GROUP = 190, MEMBER = 36, MINIMAP = 224, LINE = 18, GAP = 12;

vec2 HudPlaces::least(vec2 window, bool touch) {
  if (!touch) return {600, 540};
  return window.x > window.y ? vec2(820, 380) : vec2(380, 600);
}

HudPlaces::HudPlaces(vec2 size, bool touch) {
  const double w = size.x, h = size.y;
  own = {GAP, GAP, 300, 74};
  minimap = {w - MINIMAP - 8, 14, MINIMAP, 248};
  const double row = w < TWO_ROWS && !touch ? 164 : 104;
  skills = {8, h - row, w - 16, row};
  notices = {24, 0, w - 48, h};
  hints = {GAP, 0, 460, skills.y - 8};
  points = {8, skills.y - 36, w - 16, 24};
  const double aside = own.right() + GAP;
  wide = w >= 2 * aside + 300;
  if (touch) {
    if (wide && h >= 540) with_fingers(w, h);
    else on_a_phone(w, h);
    return;
  }

  conditions = {GAP, 90, 300, 20};
  group = {GAP, 114, GROUP, 4 * MEMBER};
  const double lines = std::min(460.0, std::max(240.0, 0.42 * w));
  tracker = {w - 8 - lines, 264, lines, std::max(LINE, h - 120 - 264)};
  top = wide ? Rect(aside, 10, w - 2 * aside, 150) : Rect(GAP, group.bottom() + 8, tracker.x - 2 * GAP, 150);
  const double said = std::max<double>((wide ? h - 228 : skills.y - 4) - 190, group.bottom() + 8);  // lower in a low window
  chat = {8, said, std::min(470.0, w - 16), std::min<double>(190, skills.y - 6 - said)};
  writing = {chat.x, chat.bottom() - WRITING, chat.w, WRITING};
  chat.h -= WRITING + 6;
}

void HudPlaces::below(double top_ends) {
  if (hands == ROOMY || top_ends <= top.y) return;
  tracker.y = std::max(tracker.y, float(top_ends + 6));
  if (hands == FLAT) {
    if (top_ends > FLAT_TRACKER) tracker.w = 0;  // buttons begin there
    return;
  }
  conditions.y = std::max(conditions.y, float(top_ends));
  group.y = conditions.bottom();
}

void HudPlaces::with_fingers(double w, double h) {
  constexpr double BELOW_BUTTONS = 188, WHEEL = 430, BUTTONS = 290;  // the quick row ends there; the wheel of skills reaches so far from the corner
  minimap.h = 186;
  conditions = {GAP, BELOW_BUTTONS, 280, 20};
  notices = {BUTTONS, 0, w - BUTTONS - WHEEL, h};
  points = {BUTTONS, h - 146, w - BUTTONS - WHEEL, 24};
  const double lines = 240;
  tracker = {minimap.x - GAP - lines, 14, lines, 96};
  top = {own.right() + GAP, 10, tracker.x - own.right() - 2 * GAP, 150};
  group = {300, 98, GROUP, 4 * MEMBER};
  chat = {GAP, BELOW_BUTTONS + 22, group.x - 2 * GAP, 5 * LINE};
  writing = {GAP, own.bottom() + 8, 470, WRITING};
}

/// The quick row ends at 154. What is said stands under the character's feet, over the buttons. While one writes, the phone's keyboard
/// covers the lower half.
void HudPlaces::on_a_phone(double w, double h) {
  constexpr double DISC = 126, BELOW_BUTTONS = 158, WHEEL = 300, STICK = 210, HANDS = 366, SMALL_BUTTONS = 76;
  hands = w >= 820 ? FLAT : UPRIGHT;
  minimap = {w - DISC - 4, 4, DISC, DISC};
  own.w = float(std::min(300.0, minimap.x - 2 * GAP));
  writing = {GAP, own.bottom() + 6, std::min(470.0, w - 2 * GAP), WRITING};
  if (hands == FLAT) {
    top = {own.right() + GAP, 8, w - 174 - own.right() - GAP, 100};  // beside the highest skill
    tracker = {minimap.x - GAP - 240, 14, 240, 90};
    conditions = {STICK, 96, 180, 20};
    group = {STICK, 114, 150, 4 * MEMBER};
    notices = {group.right() + 6, 0, top.right() - group.right() - 6, h - SMALL_BUTTONS};  // beside the group
    points = {GAP, BELOW_BUTTONS, 300, 24};
    chat = {STICK, h - SMALL_BUTTONS + 4 - 3 * LINE, w - STICK - WHEEL, 3 * LINE};
  } else {
    top = {GAP, BELOW_BUTTONS, w - 2 * GAP, 150};
    notices = {GAP, 0, w - 2 * GAP, h - HANDS};
    tracker = {w - 8 - 240, BELOW_BUTTONS + 4, 240, 120};
    conditions = {GAP, BELOW_BUTTONS + 4, 180, 20};
    group = {GAP, conditions.bottom(), 2 * (150 + 4), 2 * MEMBER};
    chat = {126, h - 290 - 3 * LINE, w - 134, 3 * LINE};
    writing.y = BELOW_BUTTONS - WRITING;  // the minimap gives way a little
    rise = 1 - (BELOW_BUTTONS + h - HANDS) / h;
  }
}
