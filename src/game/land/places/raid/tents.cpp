#include "game/land/places/raid/plots.h"

namespace raid {
// By the file's pieces: x and z from the plot's middle; degrees, 0 to the camp's back; width, height, depth of its body, or none.
std::vector<Built> tents(dvec3 origin) {
  struct Row { const char* piece; dvec2 at; double turn; dvec3 size{0}; double scale = 1; };
  constexpr dvec3 TENT{2.5, 1.7, 2.7}, YURT{2.9, 2.1, 2.8}, STAKES{3.1, 1.8, 0.4}, TOTEM{0.3, 2.6, 0.3}, LOGS{1.5, 1, 2.3};
  static constexpr Row ROWS[] = {
      {"tent", {-25.2, -11}, 62, TENT}, {"tent_red", {-25.8, -3.5}, 88, TENT, 1.1}, {"tent", {-25.6, 10.6}, 112, TENT, 0.9}, {"fire", {-22.6, -7.4}, 0}, {"kettle", {-22.6, -7.4}, 20},
      {"loot", {-23.3, 1.2}, 75}, {"logs", {-24.4, 5.6}, 15, LOGS},
      {"tent", {25.6, 8.4}, -104, TENT, 1.1}, {"tent_red", {25.8, 0.8}, -85, TENT}, {"tent", {24.8, -12.2}, -58, TENT, 0.9}, {"fire", {22.7, 4.6}, 0}, {"kettle", {22.7, 4.6}, 70},
      {"loot", {23.6, -5.6}, -80}, {"logs", {24.2, 13.4}, -30, LOGS},
      {"yurt", {-1.5, 26}, 178, YURT * 1.35, 1.35}, {"yurt", {-9.6, 24.8}, 160, YURT}, {"tent", {8.6, 25.4}, 197, TENT}, {"fire", {3.6, 23.4}, 0}, {"loot", {12.6, 23.6}, 200},
      {"totem", {-5.2, 21.8}, 175, TOTEM, 1.15}, {"totem", {5.6, 21.8}, 185, TOTEM, 1.15},
      {"stakes", {-8.2, -21.7}, 181, STAKES}, {"stakes", {-11.3, -21.9}, 176, STAKES}, {"stakes", {8.2, -21.7}, 179, STAKES}, {"stakes", {11.3, -21.9}, 184, STAKES},
      {"stakes", {-19.8, 22.6}, 225, STAKES}, {"stakes", {19.8, 22.6}, 135, STAKES}};
  std::vector<Built> all;
  for (const Row& r : ROWS) {
    const Built::Body body = r.size.y > 0 ? Built::BOX : Built::NONE;
    all.push_back({r.piece, origin + dvec3(r.at.x, 0, r.at.y), r.turn * (PI / 180), r.size, body, r.scale});
  }
  return all;
}

void build(Solids& solids) {
  for (int i = 0; i < SLOTS; ++i) {
    solids.add_box(origin(i) - dvec3(0, 0.5, 0), upright(0), {2 * HALF, 1, 2 * HALF});
    Built::raise(solids, tents(origin(i)));
  }
}
}  // namespace raid
