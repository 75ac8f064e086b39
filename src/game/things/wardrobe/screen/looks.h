// What an account's cosmetics look like on a body: an ornament on his clothes, a relic beside his shoulder.
//
//     look.cosmetics = cosmetics::bits(on, patron);   // what is worn of each kind
//     figure.dress(look);                             // any figure, a mirror's too, shows all of it
#pragma once
#include "engine/draw/figure.h"

class Finery {
 public:
  /// False while something that he is to wear is still being read.
  static bool here(draw::Art& art, u32 cosmetics);
  void wear(draw::Figure& figure, u32 cosmetics);
  void step(double dt);

 private:
  int ornament = 0, relic = 0;  // their numbers
  draw::Thing ornament_thing, relic_thing;
  double time = 0;
};
