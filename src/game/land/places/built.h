// What stands in a place, as one list for both programs: they make its rows solid, and screens draw the same rows (`show_built`).
#pragma once
#include <span>
#include "game/land/ground/layers.h"

struct Built {
  const char* form;                                // what screens show there
  dvec3 foot;                                      // the middle of its foot
  double turn = 0;                                 // its facing
  dvec3 size{1};                                   // of its body: width, height, depth; round ones are as deep as wide
  enum Body : u8 { BOX, ROUND, NONE } body = BOX;  // NONE: loose light, through which one may walk
  double scale = 1;                                // of the form; 0: it is a metre each way, and drawn out to `size`

  /// In their order.
  static std::vector<Solid> raise(Solids& solids, std::span<const Built> rows, Layers layers = WORLD);
};
