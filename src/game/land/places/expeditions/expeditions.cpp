#include "game/land/places/expeditions/expeditions.h"

int subnet::footprint(double x, double z) {
  if (x < 7950) return -1;
  const i64 column = cell(x - 7950, 400), row = cell(z + 580, 160);
  if (column >= i64(std::size(EXPEDITIONS)) || row < 0 || row >= SLOTS) return -1;
  const int slot = int(column * SLOTS + row);
  const Expedition::Room* rooms = EXPEDITIONS[column].rooms;
  const double dx = x - origin(slot).x, dz = z - origin(slot).z;
  const double depth = std::max({rooms[0].half_depth, rooms[1].half_depth, rooms[2].half_depth});
  return dx >= -rooms[0].half_width - 5 && dx <= rooms[2].x + rooms[2].half_width + 5 && std::abs(dz) <= depth + 6 ? slot : -1;
}
