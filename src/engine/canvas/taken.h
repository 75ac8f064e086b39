// Where something is drawn already: who looks here before he writes lies over nobody.
#pragma once
#include "engine/canvas/canvas.h"

class Taken {
 public:
  void begin(vec2 size);           // nothing is taken yet, in an area so large
  void add(const Rect& r);
  /// Whether nothing lies within so many pixels of it. Touching edges don't overlap.
  bool free(const Rect& r, double apart = 0) const;

 private:
  static constexpr float CELL = 96;
  struct Cells { int left, top, right, bottom; };
  Cells cells(const Rect& r) const;
  std::vector<Rect> all;
  std::vector<std::vector<u16>> grid;  // which of them touch each cell; its memory is used again
  int columns = 1, rows = 1;
};
