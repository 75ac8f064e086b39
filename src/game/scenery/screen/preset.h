// The pictures that a player can choose between: how much of everything is drawn.
#pragma once
#include <algorithm>

struct Preset {
  const char* name;        // as it is shown
  int reach, tufts;        // cells of grass on each side of the eye, and how many tufts are thrown in each
  double near_trees = 62;  // metres from which a fir is a picture

  /// For the quality 0 to 2; `light`: for phones and browsers.
  static Preset of(int quality, bool light = false) {
    constexpr Preset DESKTOP[] = {{"scăzută", 2, 320}, {"medie", 3, 540}, {"înaltă", 4, 760}}, LIGHT[] = {{"scăzută", 1, 140}, {"medie", 2, 240}, {"înaltă", 2, 380}};
    return (light ? LIGHT : DESKTOP)[std::clamp(quality, 0, 2)];
  }
};
