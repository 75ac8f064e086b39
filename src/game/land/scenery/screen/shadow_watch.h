// Makes the sun's shadow lighter, a step at a time, where pictures come too slowly, and takes back a step that bought nothing.
#pragma once
#include "engine/base/pace.h"

class PictureQuality;

class ShadowWatch {
 public:
  explicit ShadowWatch(PictureQuality& picture) : picture(picture) {}

  /// Once a frame. `watches`: somebody looks at the world; `most`: pictures a second, 0 for as many as go. Returns how many there are
  /// when the first step is taken, else 0.
  int frame(double dt, bool watches, double most);

 private:
  PictureQuality& picture;
  Pace pace;
  double settles = PAUSE, before = 0;  // seconds that don't count yet; pictures a second without the last step
  double wished = 0;                   // how many he wants
  bool over = false;                   // for this run

  static constexpr double PAUSE = 10, COUNTS = 8;  // seconds
};
