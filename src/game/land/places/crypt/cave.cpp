#include "game/land/places/crypt/cave.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"

namespace {
using Shape = CryptShape;
constexpr double H = Shape::H, DOOR = Shape::DOOR, MOUTH = Shape::MOUTH_Z;

/// Puts boxes into the cave's own frame. `y` is the height of their middle over the floor.
struct Mason {
  Solids& solids;
  const Shape& shape;
  static constexpr double TURN = -PI / 2;

  Solid box(dvec3 at, dvec3 size) const { return solids.add_box(shape.world(at.x, at.y, at.z), upright(TURN), size, WORLD); }
  /// Across local z, with the door in its middle left open.
  void end_wall(double x, double half_width, bool door) const {
    if (!door) {
      box({x, H / 2, 0}, {1, H, 2 * half_width + 2});
      return;
    }
    const double length = half_width + 1 - DOOR;
    for (int side : {-1, 1}) box({x, H / 2, side * (DOOR + length / 2)}, {1, H, length});
  }
};

void halls(const Mason& m) {
  constexpr int LAST = int(std::size(Shape::HALLS)) - 1;
  for (int i = 0; i <= LAST; ++i) {
    const Shape::Hall& hall = Shape::HALLS[i];
    const double wall = hall.half_width + 0.5, length = hall.half_length + 1 - DOOR;
    m.box({hall.centre, H / 2, wall}, {2 * hall.half_length + 2, H, 1});
    if (i > 0) m.box({hall.centre, H / 2, -wall}, {2 * hall.half_length + 2, H, 1});
    else for (int side : {-1, 1}) m.box({side * (DOOR + length / 2), H / 2, -wall}, {length, H, 1});  // the tunnel comes in here
    m.end_wall(hall.centre - hall.half_length - 0.5, hall.half_width, i > 0);
    m.end_wall(hall.centre + hall.half_length + 0.5, hall.half_width, i < LAST);
  }
}

}  // namespace

std::vector<dvec3> crypt_lid(const Ground& ground) {
  const Shape& shape = ground.crypt;
  const auto within = [&](double x, double z) { return shape.local({x, 0, z}).z > MOUTH + 0.5; };
  const auto beside = [&](double x, double z) { return shape.cut_here(x, z); };
  return ground.lid({-275, -80}, {-185, 80}, within, beside);
}

std::vector<Built> crypt_door(const Ground& ground) {
  const Shape& shape = ground.crypt;
  std::vector<Built> rows = {{"lintel", shape.world(0, H, MOUTH - 1.3), PI / 2, {9.8, 1.6, 1.7}}};
  for (const double side : {-1.0, 1.0}) {
    rows.push_back({"jamb", shape.world(side * (DOOR + 0.85), 0, MOUTH - 1.05), PI / 2, {1.7, H, 2.1}});
    const dvec3 at = shape.world(side * 4.6, 0, MOUTH - 5);
    rows.push_back({"bowl", {at.x, ground.land_at(at.x, at.z) - 0.05, at.z}, PI / 2, {1.2, 1.6, 1.2}, Built::ROUND, 1.25});
  }
  return rows;
}

std::vector<Built> crypt_columns(const Ground& ground) {
  std::vector<Built> rows;
  for (const Shape::Hall& hall : Shape::HALLS) {
    const double r = hall.half_width > 12 ? 9.5 : 6;
    for (double x : {-r, r})
      for (double z : {-r, r}) rows.push_back({"cr_column", ground.crypt.world(hall.centre + x, 0, z), Mason::TURN, {2.68, H, 2.68}, Built::ROUND});
  }
  return rows;
}

std::vector<Built> crypt_things(const Ground& ground) {
  std::vector<Built> rows;
  const auto stand = [&](const char* form, dvec2 at, double middle, dvec3 size, double turn, double scale) {
    rows.push_back({form, ground.crypt.world(at.x, middle - size.y / 2, at.y), Mason::TURN + turn, size, Built::BOX, scale});
  };
  const double tombs[] = {-0.75, 0, 0.75}, tombs_last[] = {-0.8, -0.3, 0.3, 0.8}, fires[] = {-0.5, 0.5}, fires_last[] = {-0.6, 0, 0.6};
  for (int i = 0; i < int(std::size(Shape::HALLS)); ++i) {
    const auto [centre, half_length, half_width] = Shape::HALLS[i];
    const bool last = i == 2;
    for (int side : {-1, 1}) {
      const double turn = side < 0 ? 0 : PI;
      for (double f : last ? std::span<const double>(tombs_last) : tombs) {
        if (i == 0 && side < 0 && f == 0) continue;
        stand("cr_tomb", {centre + f * half_length, side * (half_width - 0.55)}, 1.8698, {2.28, 4.3447, 1.2787}, turn, 0.95);
      }
      for (double f : last ? std::span<const double>(fires_last) : fires) {
        stand("cr_brazier", {centre + f * half_length, side * (half_width - 0.9)}, 0.7311, {1.375, 1.6694, 1.3493}, 0, 1.25);
      }
      if (i == 0 && side < 0) continue;
      for (int end : {-1, 1}) {
        const dvec2 at(centre + end * (half_length - 0.9), side * (half_width - 0.7));
        stand("cr_skulls", at, 1.0557, {1.76, 2.7333, 0.9942}, turn + 0.6 * end, 1.1);
      }
    }
  }
  stand("cr_throne", {79, 0}, 2.3419, {3.64, 5.664, 2.1119}, -PI / 2, 1.3);
  return rows;
}

bool free_in_crypt(const Shape& shape, const dvec3& at, double round) {
  constexpr double DEEP = 2.2;  // metres, of the door before the mouth
  const dvec3 p = shape.local(at);
  if (p.z > MOUTH - DEEP && p.y > H - round) return false;
  const auto open = [](double x, double z) {
    if (z < MOUTH) return std::abs(x) < DOOR || z < MOUTH - DEEP;
    const auto holds = [&](const Shape::Floor& f) { return x >= f.x0 && x <= f.x1 && z >= f.z0 && z <= f.z1; };
    return std::any_of(std::begin(Shape::FLOORS), std::end(Shape::FLOORS), holds);
  };
  return open(p.x - round, p.z - round) && open(p.x + round, p.z - round) && open(p.x - round, p.z + round) && open(p.x + round, p.z + round);
}

std::vector<Solid> build_crypt(Solids& solids, const Ground& ground) {
  const Mason m{solids, ground.crypt};
  for (const auto& [x0, x1, z0, z1] : Shape::FLOORS)
    for (double y : {-0.5, H + 0.5}) m.box({(x0 + x1) / 2, y, (z0 + z1) / 2}, {x1 - x0 + 2, 1, z1 - z0 + 2});
  halls(m);
  Built::raise(solids, crypt_columns(ground));

  std::vector<Solid> gates(3);
  for (int i = 0; i < 2; ++i) {  // corridors, each with a gate in the wall where it begins
    const double from = Shape::HALLS[i].centre + Shape::HALLS[i].half_length, to = Shape::HALLS[i + 1].centre - Shape::HALLS[i + 1].half_length;
    for (int side : {-1, 1}) m.box({(from + to) / 2, H / 2, side * (DOOR + 0.5)}, {to - from - 2, H, 1});
    gates[size_t(i)] = m.box({from + 0.5, H / 2, 0}, {0.6, H, 2 * DOOR});
  }
  for (int side : {-1, 1}) {
    m.box({side * (DOOR + 0.5), H / 2, (MOUTH - 12) / 2}, {1, H, -12 - MOUTH});  // the tunnel
    m.box({side * 6., 7.5, MOUTH + 0.8}, {5, 16, 2.6});                          // the mouth's frame
  }
  m.box({0, 11.5, MOUTH + 0.8}, {6.2, 9, 2.6});
  gates[2] = m.box({0, H / 2, -12.5}, {2 * DOOR, H, 0.6});
  solids.enable(gates[2], false);
  Built::raise(solids, crypt_things(ground), WORLD | CAMERA);
  Built::raise(solids, crypt_door(ground));
  solids.add_mesh(crypt_lid(ground), WORLD | LIDS);  // one may walk over the cave
  return gates;
}
