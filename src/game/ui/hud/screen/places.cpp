#include "game/ui/hud/screen/places.h"

constexpr double GROUP = 190, MEMBER = 36, MINIMAP = 224, LINE = 18;
constexpr double QUICK_ROW = 100;  // of the touch controls, under the player's plate

HudPlaces::HudPlaces(vec2 size, bool touch) {
  const double w = size.x, h = size.y, below = touch ? QUICK_ROW : 0;
  own = {12, 12, 300, 74};
  conditions = {12, 90 + below, 300, 20};
  group = {12, 114 + below, GROUP, 4 * MEMBER};
  minimap = {w - MINIMAP - 8, 14, MINIMAP, 248};
  skills = {8, h - 104, w - 16, 104};

  const double lines = std::min(460.0, std::max(240.0, 0.42 * w));
  tracker = {w - 8 - lines, 264, lines, std::max(LINE, h - (touch ? 305 : 120) - 264)};

  const double aside = own.right() + 12;
  wide = w >= 2 * aside + 300;
  top = wide ? Rect(aside, 10, w - 2 * aside, 150) : Rect(12, group.bottom() + 8, tracker.x - 24, 150);

  if (!touch) chat = {8, h - (wide ? 228 : 108) - 190, std::min(470.0, w - 16), 190};
  else if (wide) chat = {group.right() + 14, group.y, std::min(470.0, w / 2 - 70 - group.right() - 14), 5 * LINE + 32};
  else chat = {8, top.bottom() + 8, w / 2 - 50, 5 * LINE + 32};
}
