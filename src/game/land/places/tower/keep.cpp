#include "game/land/places/tower/keep.h"
#include "engine/base/exact.h"
#include "engine/files/program.h"
#include "game/land/ground/layers.h"

namespace {
constexpr double HALF = TowerShape::HALF, RISE = TowerShape::FLOOR_HEIGHT;
constexpr int FLOORS = TowerShape::FLOORS;
constexpr double STRIP = 3, SHAFT = 1.6, GATE_W = 2.4;  // width of a ramp; half widths of the lift's shaft and the gate
constexpr double TOP = FLOORS * RISE + 1.5;

/// Puts things into the tower's own frame; `y` is the height of their middle over the hall's floor.
struct Mason {
  Solids& solids;
  const TowerShape& shape;

  dvec3 at(dvec3 p) const { return shape.world(p.x, p.y, p.z); }
  Solid box(dvec3 middle, dvec3 size) const { return solids.add_box(at(middle), upright(TowerShape::TURN), size, WORLD); }
  Solid pillar(dvec3 middle, double radius, double height) const { return solids.add_cylinder(at(middle), radius, height, WORLD); }
};

void slab(const Mason& m, int floor) {
  constexpr double CELL = 1.5;
  const TowerRamp below = TowerRamp::of(floor - 1);  // comes up through this floor
  const double length = glm::length(below.to - below.from);
  const auto kept = [&](double x, double z) {
    if (floor < FLOORS && std::abs(x) < SHAFT && std::abs(z) < SHAFT) return false;
    const dvec2 d = dvec2(x, z) - below.from;
    const double along = dot(d, below.way), across = d.x * below.way.y - d.y * below.way.x;
    return std::abs(across) >= STRIP / 2 || along < -0.2 || along > length + 0.2;
  };
  for (int row = 0; row < 16; ++row) {
    const double z = -HALF + CELL * (row + 0.5);
    for (int i = 0; i < 16;) {
      const int from = i;
      while (i < 16 && kept(-HALF + CELL * (i + 0.5), z)) ++i;
      if (i > from) m.box({-HALF + CELL * (from + i) / 2, floor * RISE - 0.25, z}, {CELL * (i - from), 0.5, CELL});
      else ++i;
    }
  }
  // A rail along the hole, on the side of the room.
  const dvec2 rail = below.from + below.way * ((length - 2) / 2) + below.inward * (STRIP / 2);
  const double run = length - 1.6;
  m.box({rail.x, floor * RISE + 0.55, rail.y}, {below.way.x != 0 ? run : 0.2, 1.1, below.way.x != 0 ? 0.2 : run});
}

/// Returns the veil at its foot.
Solid ramp(const Mason& m, int floor) {
  const TowerRamp r = TowerRamp::of(floor);
  const double run = length(r.to - r.from), y = floor * RISE, slope = exact::atan2(RISE, run);
  const dvec2 middle = (r.from + r.to) / 2.;
  // Its own x axis leads up the ramp.
  const dquat along = upright(TowerShape::TURN) * upright(exact::atan2(-r.way.y, r.way.x));
  const dquat up = along * dquat(exact::cos(slope / 2), 0, 0, exact::sin(slope / 2));
  constexpr double sunk = 0.2;  // any less, and its upper end would be a kerb for those who come down
  m.solids.add_box(m.at({middle.x, y + RISE / 2 - sunk, middle.y}), up, {(run + 0.6) / exact::cos(slope), 0.4, STRIP}, WORLD);
  m.solids.add_wedge(m.at({middle.x, y + RISE / 2 - 0.06, middle.y}), along, {run, RISE, 2.9}, WORLD);

  const double from = run / 4, to = run - 0.2;  // where it ends, the floor beside the ramp is no kerb any more
  const dvec2 rail = r.from + r.way * ((from + to) / 2) + r.inward * (STRIP / 2 - 0.08);
  const dvec3 rail_foot = m.at({rail.x, y + RISE * (from + to) / 2 / run - sunk, rail.y});
  m.solids.add_box(rail_foot + up * dvec3(0, 0.75, 0), up, {(to - from) / exact::cos(slope), 1.1, 0.16}, WORLD);

  const dvec2 foot = r.from + r.way * 0.2;
  return m.solids.add_box(m.at({foot.x, y + 1.6, foot.y}), along, {0.4, 3.2, STRIP}, WORLD);
}

void monument(const Mason& m, bool shell, bool decor) {
  // A hollow ring of rock around the keep's foot, with a passage to the gate.
  m.box({0, 7, 15}, {34, 34, 4});
  for (int side : {-1, 1}) {
    m.box({side * 15., 7, 0}, {4, 34, 26});
    m.box({side * 9.7, 7, -15}, {14.6, 34, 4});
  }
  m.box({0, 17.5, -15}, {4.8, 13, 4});
  for (int side : {-1, 1}) {
    if (!shell) {  // corner towers, piers and the portal's pillars, which the models of the shell make needless
      for (double z : {-17.5, 17.5}) m.pillar({side * 17.5, 7.25, z}, 5, 34.5);
      for (double z : {-7., 7.}) m.box({side * 31., 4, z}, {5, 44, 6});
      m.box({side * 7., 4, 31}, {5, 44, 6});
      m.box({side * 4.4, 7, -18.5}, {3, 18, 3});
    }
    m.box({side * 11., -1.75, -23}, {4.2, 8.5, 4.2});  // statues
    for (double z : {-31., -41.}) m.box({side * 5.2, 0, z}, {1.6, 4, 1.6});  // obelisks
  }
  m.box({-44, 1.35, -26}, {4, 4, 4});  // where the front chains are held; the others hang on the mountain
  m.box({44, 0.5, -26}, {4, 4, 4});
  if (!decor) return;
  for (int floor = 0; floor < FLOORS; ++floor)
    for (double x : {-6.5, 6.5})
      for (double z : {-6.5, 6.5}) m.pillar({x, (floor + 0.5) * RISE, z}, 0.95, RISE);
  m.box(tower_seats::ALTAR, {2.6, 2, 2.4});
  m.box(tower_seats::THRONE, {2.8, 2, 2.6});
}
}  // namespace

TowerRamp TowerRamp::of(int floor) {
  constexpr double c = HALF - STRIP / 2;
  constexpr dvec2 CORNERS[] = {{-c, -c}, {c, -c}, {c, c}, {-c, c}};
  const dvec2 a = CORNERS[(floor + 1) % 4], b = CORNERS[(floor + 2) % 4], way = (b - a) / (2 * c);
  return {a, b, a + way * 3., b - way * 1.5, way, {-way.y, way.x}};
}

std::vector<Solid> build_tower(Solids& solids, const TowerShape& shape, const ProgramFiles& files) {
  const Mason m{solids, shape};
  for (int side : {-1, 1}) m.box({side * 12.5, TOP / 2, 0}, {1, TOP, 26});
  m.box({0, TOP / 2, 12.5}, {24, TOP, 1});
  for (int side : {-1, 1}) m.box({side * (GATE_W + 4.8), TOP / 2, -12.5}, {9.6, TOP, 1});
  m.box({0, (5 + TOP) / 2, -12.5}, {2 * GATE_W, TOP - 5, 1});
  m.box({0, -0.5, 0}, {26, 1, 26});

  std::vector<Solid> veils(FLOORS);
  for (int floor = 1; floor <= FLOORS; ++floor) slab(m, floor);
  for (int floor = 0; floor < FLOORS; ++floor) {
    veils[size_t(floor)] = ramp(m, floor);
    if (floor == 0) continue;
    for (int side : {-1, 1}) {  // around the lift's shaft
      m.box({side * 1.7, floor * RISE + 0.55, 0}, {0.2, 1.1, 3.6});
      m.box({0, floor * RISE + 0.55, side * 1.7}, {3.6, 1.1, 0.2});
    }
  }
  solids.enable(veils[0], false);
  for (int side : {-1, 1}) m.box({side * 11.8, FLOORS * RISE + 0.6, 0}, {0.4, 1.2, 24});  // the roof's parapet
  m.box({0, FLOORS * RISE + 0.6, 11.8}, {24, 1.2, 0.4});
  // Only up to the last ramp's foot: further on the keep's wall will do, or who comes up along it would hit his head.
  const double foot = TowerRamp::of(FLOORS - 1).from.x - 0.2;
  m.box({(foot - HALF) / 2, FLOORS * RISE + 0.6, -11.8}, {foot + HALF, 1.2, 0.4});
  const auto has = [&](const char* name) { return files.exists(std::string("assets/tower/") + name); };
  monument(m, has("tw_base.glb") && has("tw_mid.glb"), has("ti_pillar.glb"));
  return veils;
}
