// How evenly others are seen to move: a figure's speed in each frame against its pace over the frames around it.
#pragma once
#include <map>
#include <vector>
#include "engine/base/numbers.h"

class Judder {
 public:
  /// Where a figure is drawn in this frame. One that wasn't in the last frame begins anew.
  void see(i64 who, const vec3& at, double dt);
  void next_frame() { ++frame; }

  struct Told {
    i64 figures = 0, moving = 0, jerks = 0;  // moving: frames in which somebody was on his way; jerks: those a quarter off his pace
    double median = 0, p90 = 0;              // shares of the pace by which they stray
  };
  Told told() const;

 private:
  struct Track {
    vec3 at;
    i64 frame;
    std::vector<std::vector<double>> speeds{};  // metres a second; a row for each time that he was in sight
  };
  std::map<i64, Track> tracks;
  i64 frame = 0;
};
