#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/expeditions/props.h"

int expeditions::footprint(double x, double z) {
  if (x < 7950) return -1;
  const i64 column = cell(x - 7950, 400), row = cell(z + 580, 160);
  if (column >= i64(std::size(EXPEDITIONS)) || row < 0 || row >= SLOTS) return -1;
  const int slot = int(column * SLOTS + row);
  const Expedition::Room* rooms = EXPEDITIONS[column].rooms;
  const double dx = x - origin(slot).x, dz = z - origin(slot).z;
  const double depth = std::max({rooms[0].half_depth, rooms[1].half_depth, rooms[2].half_depth});
  return dx >= -rooms[0].half_width - 5 && dx <= rooms[2].x + rooms[2].half_width + 5 && std::abs(dz) <= depth + 6 ? slot : -1;
}

int expeditions::entrance(const dvec3& at) {
  for (size_t i = 0; i < std::size(EXPEDITIONS); ++i) {
    const dvec3 way = at - EXPEDITIONS[i].entry;
    if (std::hypot(way.x, way.z) < 5 && std::abs(way.y) < 6) return int(i);
  }
  return -1;
}

std::optional<dvec2> expeditions::old_copy(dvec2 at, i64 layout) {
  constexpr i64 MOVED = 107;          // the layout since which they lie here
  constexpr double FROM_WEST = 7620;  // so far
  if (layout >= MOVED || at.x < 340 || at.x > 550) return {};
  const int slot = footprint(at.x + FROM_WEST, at.y);
  if (slot < 0 || slot >= SLOTS) return {};
  return dvec2(EXPEDITIONS[0].entry.x, EXPEDITIONS[0].entry.z + 3.5);
}

bool expeditions::free_of_walls(const dvec3& at, double round) {
  constexpr double CEILING = 10, LINTEL = 8, DOOR = 4;
  const int slot = footprint(at.x, at.z);
  if (slot < 0) return false;
  const auto& rooms = of(slot).rooms;
  const dvec3 p = at - origin(slot);
  const auto open = [&](double x, double z) {
    for (int i = 0; i < 3; ++i) {
      if (x >= rooms[i].west() && x <= rooms[i].east()) return std::abs(z) <= rooms[i].half_depth && (rooms[i].open || p.y <= CEILING - round);
      if (i < 2 && x > rooms[i].east() && x < rooms[i + 1].west()) return std::abs(z) <= DOOR && p.y <= LINTEL - round;
    }
    return false;
  };
  return open(p.x - round, p.z - round) && open(p.x + round, p.z - round) && open(p.x - round, p.z + round) && open(p.x + round, p.z + round);
}

std::vector<Solid> expeditions::build(Solids& solids) {
  constexpr double H = 10;
  std::vector<Solid> gates;
  std::vector<std::vector<Prop>> furniture;
  for (size_t i = 0; i < std::size(EXPEDITIONS); ++i) furniture.push_back(props(int(i)));
  for (int slot = 0; slot < COPIES; ++slot) {
    const auto box = [&](dvec3 at, dvec3 size) { return solids.add_box(origin(slot) + at, upright(0), size); };
    const auto& rooms = of(slot).rooms;
    for (int i = 0; i < 3; ++i) {
      const auto [x, wide, deep, open] = rooms[i];
      box({x, -0.5, 0}, {2 * wide + 2, 1, 2 * deep + 2});
      if (!open) box({x, H + 0.5, 0}, {2 * wide + 2, 1, 2 * deep + 2});
      for (const int side : {-1, 1}) {
        box({x, H / 2, side * (deep + 0.5)}, {2 * wide + 2, H, 1});
        for (const int end : {-1, 1}) box({x + end * (wide + 0.5), H / 2, side * (DOOR + (deep - DOOR) / 2)}, {1, H, deep - DOOR});
      }
    }
    for (const Prop& p : furniture[size_t(slot / SLOTS)]) if (p.block.x > 0) box(p.at + dvec3(0, p.block.y / 2, 0), p.block);
    box({rooms[0].west() - 0.5, H / 2, 0}, {1, H, 2 * DOOR});
    box({rooms[2].east() + 0.5, H / 2, 0}, {1, H, 2 * DOOR});
    for (int i = 0; i < 2; ++i) {  // the corridors
      const double from = rooms[i].east(), to = rooms[i + 1].west(), middle = (from + to) / 2;
      for (const double y : {-0.5, H + 0.5}) box({middle, y, 0}, {to - from, 1, 2 * DOOR + 2});
      for (const int side : {-1, 1}) box({middle, H / 2, side * (DOOR + 0.5)}, {to - from, H, 1});
      gates.push_back(box({middle, H / 2, 0}, {0.5, H, 2 * DOOR}));
    }
  }
  for (size_t i = 0; i < std::size(EXPEDITIONS); ++i)
    for (const Prop& p : ::entrance(int(i)))
      if (p.block.x > 0) solids.add_box(EXPEDITIONS[i].entry + p.at + dvec3(0, p.block.y / 2, 0), upright(0), p.block);
  return gates;
}
