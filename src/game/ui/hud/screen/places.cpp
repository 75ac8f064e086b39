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
  free = {GAP, GAP, w - 2 * GAP, skills.y - 8 - GAP};
  points = {GAP, skills.y - 72, free.w, 60};
  const double aside = own.right() + GAP;
  const bool wide = w >= 2 * aside + 300, between = !touch && w >= aside + 300 + GAP + MINIMAP + 8;  // not in the middle, but above what happens
  if (touch) {
    if (wide && h >= 540) with_fingers(w, h);
    else on_a_phone(w, h);
    return;
  }

  conditions = {GAP, 90, 300, 20};
  group = {GAP, 114, GROUP, 4 * MEMBER};
  const double lines = std::min(460.0, std::max(240.0, 0.42 * w));
  tracker = {w - 8 - lines, 264, lines, std::max(LINE, h - 120 - 264)};
  top = wide || between ? Rect(aside, 10, std::max(300.0, w - 2 * aside), 150) : Rect(GAP, group.bottom() + 8, tracker.x - 2 * GAP, 150);
  const double said = std::max<double>((wide ? h - 228 : skills.y - 4) - 190, group.bottom() + 8);  // lower in a low window
  chat = {8, said, std::min(470.0, w - 16), std::min<double>(190, skills.y - 6 - said)};
  writing = {chat.x, chat.bottom() - WRITING, chat.w, WRITING};
  chat.h -= WRITING + 6;
  if (!wide) tracker.h = std::max<double>(LINE, chat.y - 8 - tracker.y);
}

void HudPlaces::below(double top_ends) {
  const float under = float(top_ends + 6);
  free = {free.x, under, free.w, free.bottom() - under};
  if (hands == UPRIGHT) points = free;
  if (top_ends <= top.y) return;
  const auto give_way = [&](Rect& r, bool shrinks) {
    if (r.x >= top.right() || r.right() <= top.x || r.y >= under || r.bottom() <= top.y) return;
    if (shrinks) r.h = std::max(0.f, r.bottom() - under);
    r.y = under;
  };
  give_way(conditions, false);
  give_way(group, false);
  give_way(tracker, true);
  give_way(chat, true);
  if (hands == UPRIGHT) group.y = tracker.y = conditions.bottom();
  if (hands == FLAT && top_ends > FLAT_TRACKER) tracker.w = 0;  // buttons begin there
}

void HudPlaces::with_fingers(double w, double h) {
  constexpr double BELOW_BUTTONS = 188, WHEEL = 430, BUTTONS = 290;  // the quick row ends there; the wheel of skills reaches so far from the corner
  conditions = {GAP, BELOW_BUTTONS, 280, 20};
  free = {BUTTONS, GAP, w - BUTTONS - WHEEL, h - 100};
  points = {BUTTONS, h - 182, w - BUTTONS - WHEEL, 60};
  const double lines = 240;
  tracker = {minimap.x - GAP - lines, 14, lines, 96};
  top = {own.right() + GAP, 10, tracker.x - own.right() - 2 * GAP, 150};
  group = {300, 98, std::min(GROUP, tracker.x - GAP - 300), 4 * MEMBER};
  chat = {GAP, BELOW_BUTTONS + 22, group.x - 2 * GAP, 5 * LINE};
  writing = {GAP, own.bottom() + 8, 470, WRITING};
}

/// The quick row ends at 154. What is said stands under the character's feet, over the buttons. While one writes, the phone's keyboard
/// covers the lower half.
void HudPlaces::on_a_phone(double w, double h) {
  constexpr double DISC = 126, WORDS = 28, BELOW_BUTTONS = 158, WHEEL = 174, STICK = 210, HANDS = 366, SMALL_BUTTONS = 76, STRIP = 110;
  hands = w >= 820 ? FLAT : UPRIGHT;
  minimap = {w - DISC - 4, 4, DISC, DISC + WORDS};
  own.w = float(std::min(300.0, minimap.x - 2 * GAP));
  writing = {GAP, own.bottom() + 6, std::min(470.0, w - 2 * GAP), WRITING};
  conditions = {GAP, BELOW_BUTTONS + 4, 190, 20};
  if (hands == FLAT) {
    top = {own.right() + GAP, 8, w - WHEEL - own.right() - GAP, 116};  // beside the highest skill
    tracker = {minimap.x - GAP - 240, 14, 240, 130};
    group = {STICK, 94, STRIP, 4 * MEMBER};
    free = {STICK, GAP, w - WHEEL - STICK, h - SMALL_BUTTONS - GAP};
    points = {GAP, BELOW_BUTTONS, 300, 48};
    chat = {STICK, h - SMALL_BUTTONS + 4 - 3 * LINE, w - STICK - 300, 3 * LINE};
  } else {
    top = {GAP, BELOW_BUTTONS, w - 2 * GAP, 116};
    group = {GAP, conditions.bottom(), STRIP, 4 * MEMBER};
    chat = {126, h - 290 - 3 * LINE, w - 134, 3 * LINE};
    tracker = {w - 8 - 240, conditions.bottom(), 240, std::min(100.0, chat.y - 4.0 - conditions.bottom())};
    free = {GAP, BELOW_BUTTONS, w - 2 * GAP, chat.bottom() - BELOW_BUTTONS};
    writing.y = BELOW_BUTTONS - WRITING;  // the minimap gives way a little
    rise = 1 - (BELOW_BUTTONS + h - HANDS) / h;
  }
}
