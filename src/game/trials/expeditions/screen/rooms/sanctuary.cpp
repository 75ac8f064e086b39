#include "game/trials/expeditions/screen/rooms/interior.h"

using namespace draw;
using forms::at, forms::block;

void furnish_sanctuary(Interior& in) {
  in.looks["wall"] = in.masonry({0.8, 0.79, 0.72}, {1.9, 0.95});
  in.looks["floor"] = in.masonry({0.5, 0.5, 0.45}, {1.6, 1.6}, 0.5);
  for (int i = 0; i < 3; ++i) in.raise(i, {.floor = "floor", .walls = "wall", .ceiling = in.rooms[i].open ? nullptr : "wall"});
  in.dig({.floor = "floor", .walls = "wall"});
  for (Air& a : in.airs) a = indoors({0.24f, 0.24f, 0.24f}, {0.010f, 0.014f, 0.028f});
  for (const auto& r : in.rooms) in.lamp({r.x, 7, 0}, Color(1, 0.9, 0.7) * 40, 28);
}
