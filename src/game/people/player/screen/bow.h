// An archer's string: it follows his hand while he draws, with an arrow on it.
#pragma once
#include "engine/draw/figure.h"

class BowString {
 public:
  BowString() = default;
  /// `bow`: the bow's model as it hangs in his left hand.
  BowString(draw::Thing bow, const draw::ModelPtr& model);
  /// After the bones of this frame are placed.
  void follow(draw::Figure& archer);

 private:
  draw::Thing bow, still, upper, lower, arrow;
  vec3 top{0}, bottom{0};
};
