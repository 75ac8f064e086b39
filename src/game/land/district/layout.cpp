#include "game/land/district/layout.h"
#include "engine/base/exact.h"
#include "engine/base/random.h"
#include "game/land/ground/layers.h"

namespace district {

namespace {
constexpr double LANE = 12;                 // half the width of the avenue from the plaza to the bridge
constexpr double WALL = HALF - 14, GAP = 40;  // from the middle to the wall; half its opening for the bridge
constexpr double SOLID = 30;                // metres up to which a foot bars the way
constexpr double GATE_H = 17, CLOCK_H = 13;
constexpr Color AMBER{1, 0.72, 0.28};

dvec2 along(double angle) { return {exact::cos(angle), exact::sin(angle)}; }
double facing_to(dvec2 way) { return exact::atan2(way.x, way.y); }

/// Draws and places one after another: whoever adds something adds it at the end.
struct Plan {
  std::vector<Prop> all{};
  Random random{7707};
  double turn() { return random.real() * TAU; }
  void put(Form form, dvec2 at, double height, double turn, double radius) { all.push_back({form, at, height, turn, radius}); }

  struct Strewn { int count; double near, far, low, high; };
  void strew(Form form, dvec2 round, const Strewn& s, double radius) {
    for (int i = 0; i < s.count; ++i) {
      const double angle = turn(), away = random.real(s.near, s.far), height = random.real(s.low, s.high), facing = turn();
      put(form, round + along(angle) * away, height, facing, radius);
    }
  }
  void ring(Form form, dvec2 round, int count, double away, double low, double high, double turned, double radius) {
    for (int k = 0; k < count; ++k) put(form, round + along(k * TAU / count) * away, random.real(low, high), k * TAU / count + turned, radius);
  }

  void plaza() {
    for (int i = 0; i < 4; ++i) put(Form::GATE, dvec2(exact::sin(i * PI / 2), -exact::cos(i * PI / 2)) * (PLAZA_R + 3), GATE_H, i * PI / 2, 0);
    for (const double x : {-16.0, 16.0}) put(Form::CLOCK, {x, -12}, CLOCK_H, 0, 1.3);
    for (int i = 0; i < TERMINALS; ++i) put(Form::TERMINAL, terminal_at(i), 2.4, facing_to(-terminal_at(i)), 0.8);
  }

  void market(dvec2 c, dvec2 out, dvec2 side) {
    const double outward = facing_to(out), inward = facing_to(-out);
    for (const int k : {-3, -2, -1, 1, 2, 3}) put(Form::BLOCK, c + side * (20.0 * k) + out * 30.0, random.real(16, 26), outward, 7);
    for (const double k : {-5.0, -4.0, -3.0, -2.0, -1.2, 1.2, 2.0, 3.0, 4.0, 5.0})
      put(Form::PYLON, c + side * (9 * k) - out * 6.0, random.real(9, 13), inward, 1);
    for (const int k : {-2, -1, 1, 2}) put(Form::TERMINAL, c + side * (12.0 * k) - out * 18.0, 2.4, inward, 0.8);
    for (const double k : {40.0, -40.0}) put(Form::BLOCK, c + side * k - out * 4.0, 40, k > 0 ? outward : inward, 9);
  }
  void quarter(int i) {
    const dvec2 c = sector_middle(i), out = normalize(c), side(-out.y, out.x);
    switch (i) {
      case 0: put(Form::VAULT, c, 42, facing_to(-c), 9); return ring(Form::MONOLITH, c, 8, 34, 22, 34, 0, 2.2);
      case 1: strew(Form::ANTENNA, c, {22, 34, 58, 16, 30}, 1.6); return put(Form::ANTENNA, c, 64, 0, 3);
      case 2: return market(c, out, side);
      case 3: ring(Form::RACK, c, 14, 50, 14, 22, PI / 2, 3); return put(Form::RACK, c + out * 72.0, 34, facing_to(-out), 5);
      case 4: strew(Form::ICE, c, {14, 44, 64, 5, 10}, 3); return put(Form::ICE, c, 26, 0.6, 9);
      case 5: strew(Form::PYLON, c, {16, 30, 58, 20, 34}, 1.2); return put(Form::BLOCK, c + out * 44.0, 24, facing_to(out), 8);
      case 6: return strew(Form::MONOLITH, c, {10, 30, 56, 8, 18}, 1.4);
      case 7: ring(Form::MONOLITH, c, 10, 26, 22, 30, 0, 1.8); return put(Form::MONOLITH, c, 46, 0.3, 4);
    }
  }

  /// Open toward the plaza.
  void lair() {
    const dvec2 inward = normalize(-BOSS_AT);
    for (int k = 0; k < 12; ++k)
      if (const dvec2 way = along(k * PI / 6); dot(way, inward) <= 0.8) put(Form::MONOLITH, BOSS_AT + way * 42.0, random.real(24, 32), k * PI / 6, 2);
  }

  void wall() {
    for (double s = -WALL; s <= WALL; s += 21)
      for (const dvec2 side : {dvec2(s, -WALL), dvec2(s, WALL), dvec2(-WALL, s), dvec2(WALL, s)}) {
        const bool east = side.x == WALL;
        if (east && std::abs(s) < GAP) continue;
        const double height = random.real(38, 92), roll = random.real(), x = random.real(-3, 3), z = random.real(-3, 3), facing = turn();
        put(roll < 0.45 && !(east && std::abs(s) < 110) ? Form::BLOCK : Form::MONOLITH, side + dvec2(x, z), height, facing, 10);
      }
  }

  /// What would reach into the avenue moves aside.
  void clear_avenue() {
    for (Prop& p : all) {
      if (p.at.x < PLAZA_R + 6 || p.radius == 0) continue;
      const double half = p.height * (p.form == Form::BLOCK ? 0.75 : p.form == Form::MONOLITH ? 0.42 : p.form == Form::RACK ? 0.72 : 0.3);
      if (std::abs(p.at.y) - half < LANE) p.at.y = p.at.y >= 0 ? LANE + half : -LANE - half;
    }
  }
};
}  // namespace

const std::vector<Prop>& props() {
  static const std::vector<Prop> all = [] {
    Plan plan;
    plan.plaza();
    for (int i = 0; i < int(std::size(SECTORS)); ++i) plan.quarter(i);
    plan.lair();
    plan.wall();
    plan.clear_avenue();
    return std::move(plan.all);
  }();
  return all;
}

bool blocked(double x, double z, double margin) {
  if (!contains(x, z)) return false;
  const dvec2 at = dvec2(x, z) - CENTER;
  return std::any_of(props().begin(), props().end(), [&](const Prop& p) { return p.radius > 0 && length(at - p.at) < p.radius + margin; });
}

// ---- what is built by hand

dquat Slab::way() const { return upright(turn) * dquat(exact::cos(roll / 2), 0, 0, exact::sin(roll / 2)); }
bool Slab::within_reach() const { return middle.y - size.y / 2 < FLOOR_Y + 2.5 && std::min(size.x, size.z) > 0.3; }

namespace {
void arch(std::vector<Slab>& all, dvec2 at) {
  const double turn = facing_to(at);
  const auto add = [&](double across, double up, dvec3 size, double glow = 1) {
    all.push_back({.middle = world(at, FLOOR_Y + up) + dvec3(exact::cos(turn), 0, -exact::sin(turn)) * across, .size = size, .turn = turn, .glow = glow});
  };
  constexpr double HALF_OPEN = 5.2, PILLAR = 2.2, LINTEL = 2.4, PLINTH = 0.7, SHAFT = GATE_H - LINTEL - PLINTH;
  for (const double side : {-1.0, 1.0}) {
    const double middle = side * (HALF_OPEN + PILLAR / 2);
    add(middle, PLINTH / 2, {3.2, PLINTH, 3.6});
    add(middle, PLINTH + SHAFT / 2, {PILLAR, SHAFT, 2.6});
    add(side * (HALF_OPEN - 0.05), PLINTH + SHAFT / 2, {0.16, SHAFT, 0.16}, 2.6);
  }
  add(0, GATE_H - LINTEL / 2, {16, LINTEL, 3});
  add(0, GATE_H + 0.45, {13.2, 0.9, 2});
  add(0, GATE_H - LINTEL - 0.05, {2 * HALF_OPEN, 0.16, 0.16}, 2.6);
}

void clock_tower(std::vector<Slab>& all, dvec2 at) {
  constexpr double BASE = 0.8, SHAFT = CLOCK_H - BASE;
  all.push_back({.middle = world(at, FLOOR_Y + BASE / 2), .size = {4.2, BASE, 4.2}});
  all.push_back({.middle = world(at, FLOOR_Y + BASE + SHAFT / 2), .size = {3, SHAFT, 3}});
  all.push_back({.middle = world(at, FLOOR_Y + CLOCK_H + 0.3), .size = {3.6, 0.6, 3.6}, .light = AMBER, .glow = 1.6});
}

/// ">_" on two steps: two arms that meet in a point, and a stroke after them.
void kernel_gate(std::vector<Slab>& all) {
  constexpr double STEPS = 2.4, LONG = 19, THICK = 4.2, ANGLE = 38 * PI / 180;
  const dvec3 foot = world({0, -28});
  all.push_back({.middle = foot + dvec3(0, 0.6, 0), .size = {40, 1.2, 14}});
  all.push_back({.middle = foot + dvec3(0, 1.8, 0), .size = {34, 1.2, 10}});
  const double c = exact::cos(ANGLE), s = exact::sin(ANGLE);
  const dvec3 point = foot + dvec3(4, STEPS + LONG * s + THICK / 2 * c, 0);
  for (const double side : {1.0, -1.0}) {
    const dvec3 way(-c, side * s, 0);
    all.push_back({.middle = point + way * (LONG / 2 - THICK / 2 * s / c) - dvec3(0.2 * THICK, 0, 0),
                   .size = {LONG, THICK, side > 0 ? THICK - 0.02 : THICK},
                   .roll = exact::atan2(way.y, way.x)});
  }
  all.push_back({.middle = foot + dvec3(13, 4.1, 0), .size = {11, 3.4, 4.2}, .light = AMBER, .glow = 1.8});
}

void bridge_gate(std::vector<Slab>& all) {
  const dvec3 foot = world({HALF - 12, BRIDGE_Z - CENTER.y});
  for (const double side : {-1.0, 1.0}) all.push_back({.middle = foot + dvec3(0, 15, side * (BRIDGE_W + 3)), .size = {4, 30, 4}});
  all.push_back({.middle = foot + dvec3(0, 28.5, 0), .size = {4.6, 3, 2 * BRIDGE_W + 10}, .light = {1, 0.3, 0.88}, .glow = 1.4});
}
}  // namespace

std::vector<Slab> slabs() {
  std::vector<Slab> all;
  for (const Prop& p : props()) {
    if (p.form == Form::GATE) arch(all, p.at);
    if (p.form == Form::CLOCK) clock_tower(all, p.at);
  }
  kernel_gate(all);
  bridge_gate(all);
  return all;
}

void build(Solids& solids, bool seen) {
  solids.add_box(world({0, 0}, FLOOR_Y - 1), upright(0), {2 * HALF, 2, 2 * HALF});
  constexpr double from = BRIDGE_B - 4, to = CUT_X + 10;
  solids.add_box({(from + to) / 2, FLOOR_Y - 0.5, BRIDGE_Z}, upright(0), {to - from, 1, 2 * BRIDGE_W});
  for (const Prop& p : props()) {
    if (p.radius == 0) continue;
    solids.add_cylinder(world(p.at, FLOOR_Y + SOLID / 2), p.radius, SOLID);
    if (seen && p.height > SOLID) solids.add_cylinder(world(p.at, FLOOR_Y + (SOLID + p.height) / 2), p.radius, p.height - SOLID, CAMERA);
  }
  for (const Slab& s : slabs()) {
    if (s.within_reach()) solids.add_box(s.middle, s.way(), s.size);
    else if (seen && s.size.x * s.size.y * s.size.z > 2) solids.add_box(s.middle, s.way(), s.size, CAMERA);
  }
}
}  // namespace district
