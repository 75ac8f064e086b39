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

int subnet::entrance(const dvec3& at) {
  for (size_t i = 0; i < std::size(EXPEDITIONS); ++i) {
    const dvec3 way = at - EXPEDITIONS[i].entry;
    if (std::hypot(way.x, way.z) < 5 && std::abs(way.y) < 6) return int(i);
  }
  return -1;
}

std::vector<Solid> subnet::build(Solids& solids) {
  constexpr double H = 10, DOOR = 4;
  std::vector<Solid> gates;
  for (int slot = 0; slot < COPIES; ++slot) {
    const auto box = [&](dvec3 at, dvec3 size) { return solids.add_box(origin(slot) + at, upright(0), size); };
    const auto& rooms = of(slot).rooms;
    const auto stand = [&](const dvec3& at, dvec3 size) { solids.add_box(at + dvec3(0, size.y / 2, 0), upright(0), size); };
    for (int i = 0; i < 3; ++i) {
      const auto [x, wide, deep, open] = rooms[i];
      box({x, -0.5, 0}, {2 * wide + 2, 1, 2 * deep + 2});
      if (!open) box({x, H + 0.5, 0}, {2 * wide + 2, 1, 2 * deep + 2});
      for (const int side : {-1, 1}) {
        box({x, H / 2, side * (deep + 0.5)}, {2 * wide + 2, H, 1});
        for (const int end : {-1, 1}) box({x + end * (wide + 0.5), H / 2, side * (DOOR + (deep - DOOR) / 2)}, {1, H, deep - DOOR});
      }
      stand(console(slot, i), {2, 1.8, 1.1});
      stand(device(slot, i), {2, 1.8, 1.1});
    }
    stand(chest(slot), {1.8, 1.3, 1.4});
    // Not built yet. What else stands in each expedition's rooms.
    box({rooms[0].x - rooms[0].half_width - 0.5, H / 2, 0}, {1, H, 2 * DOOR});
    box({rooms[2].x + rooms[2].half_width + 0.5, H / 2, 0}, {1, H, 2 * DOOR});
    for (int i = 0; i < 2; ++i) {  // the corridors
      const double from = rooms[i].x + rooms[i].half_width, to = rooms[i + 1].x - rooms[i + 1].half_width, middle = (from + to) / 2;
      for (const double y : {-0.5, H + 0.5}) box({middle, y, 0}, {to - from, 1, 2 * DOOR + 2});
      for (const int side : {-1, 1}) box({middle, H / 2, side * (DOOR + 0.5)}, {to - from, H, 1});
      gates.push_back(box({middle, H / 2, 0}, {0.5, H, 2 * DOOR}));
    }
  }
  return gates;
}
