// Bodies that slide among things that stand: cases with known answers, and random walks.
#include <gtest/gtest.h>
#include "support/clutter.h"

namespace glm { static std::ostream& operator<<(std::ostream& to, dvec3 p) { return to << p.x << ' ' << p.y << ' ' << p.z; } }

namespace {
constexpr double r = 0.38, gap = 0.001, R = r + gap;  // a resting body keeps the gap
constexpr Solid GROUND{1};

double rad(double degrees) { return degrees * M_PI / 180; }
dquat about(dvec3 axis, double degrees) { return glm::angleAxis(rad(degrees), axis); }

void box(Solids& w, dvec3 centre, dvec3 size, dquat turn = STRAIGHT) { w.add_box(centre, turn, size); }
void yard(Solids& w) { box(w, {0, -0.5, 0}, {100, 1, 100}); }
void wall_x(Solids& w, double x) { box(w, {x, 1, 0}, {0.01, 2, 100}); }
void wall_z(Solids& w, double z) { box(w, {0, 1, z}, {100, 2, 0.01}); }

/// Level ground of 40 x 40 m with a hole about 10, 10, or without.
void plain(Solids& w, bool hole) {
  std::vector<float> heights(41 * 41);
  if (hole) heights[10 * 41 + 10] = NAN;
  w.add_ground(0, 0, 1, 41, heights);
}

/// A slope that rises from the yard at x = 2.
void slope(Solids& w, double degrees) {
  const double height = 20 * std::tan(rad(degrees));
  w.add_wedge({12, height / 2, 0}, STRAIGHT, {20, height, 100});
}

/// Where a body stands on that slope.
dvec3 on_slope(double x, double degrees) {
  return {x, (x - 2) * std::tan(rad(degrees)) + R / std::cos(rad(degrees)) - r, 0};
}

/// Two thin walls that meet at the origin and open towards -x.
void corner(Solids& w, double degrees) {
  for (int side : {-1, 1}) {
    const dquat turn = about({0, 1, 0}, side * degrees / 2);
    box(w, turn * dvec3(-10, 1, 0), {20, 2, 0.01}, turn);
  }
}
double in_corner(double degrees) { return -(R + 0.005) / std::sin(rad(degrees / 2)); }

/// A board of 10 cm whose upper side starts at a point and rises.
dvec3 board(Solids& w, dvec3 from, double degrees, double length) {
  const dquat turn = about({0, 0, 1}, degrees);
  box(w, from + turn * dvec3(length / 2, -0.05, 0), {length, 0.1, 4}, turn);
  return from + turn * dvec3(length, 0, 0);
}

/// Boards of 18 and 21.5 degrees that overlap by half a metre, up to a terrace.
const double TERRACE = 6 * (std::sin(rad(18)) + std::sin(rad(21.5))) - 0.6;
void ramp(Solids& w) {
  dvec3 end(2, 0, 0);
  for (double degrees : {18.0, 21.5, 18.0, 21.5})
    end = board(w, end.x > 2 ? end - dvec3(0.5, 0.2, 0) : end, degrees, 3);
  box(w, {end.x + 10, TERRACE - 0.5, 0}, {20, 1, 4});
}

/// Two steep sides that meet at x = 0.
void ditch(Solids& w) {
  for (int side : {-1, 1}) {
    const dquat turn = about({0, 0, 1}, side * 60);
    box(w, turn * dvec3(side * 10, -0.5, 0), {20, 1, 50}, turn);
  }
}

/// A ceiling over the slope of 30 degrees, which leaves 2 cm above a body.
void ceiling(Solids& w) {
  const dquat turn = about({0, 0, 1}, 30);
  const double height = 1.04 * std::cos(rad(30)) + 2 * r + 0.02 + gap;
  box(w, dvec3(2, 0, 0) + turn * dvec3(5, height + 0.5, 0), {4, 1, 4}, turn);
}

/// A floor that falls by 30 degrees along x and a side that rises by 60 degrees along z.
void crease(Solids& w) {
  for (dquat turn : {about({0, 0, 1}, -30), about({1, 0, 0}, -60)})
    box(w, turn * dvec3(0, -0.5, 0), {60, 1, 60}, turn);
}
dvec3 in_crease(double x) {
  const double y = (R - x * 0.5) / std::cos(rad(30));
  return {x, y - r, (y * 0.5 - R) / std::sin(rad(60))};
}

enum Told { Floor, Left, Air };  // on the floor all the time; left it and came back; in the air at the end

struct Case {
  const char* name;
  std::function<void(Solids&)> build;
  dvec3 start;
  dvec3 wish;  // y: a jump to begin with
  double seconds;
  dvec3 end;
  Told told = Floor;
  dvec3 wall{0};  // ran into at last
};

const Case CASES[] = {
  {"walks", [](Solids& w) { yard(w); },
   {0, gap, 0}, {5, 0, 0}, 2, {10, gap, 0}},
  {"1 cm of wall at 20 m/s", [](Solids& w) { yard(w); wall_x(w, 5); },
   {0, gap, 0}, {20, 0, 0}, 1, {4.995 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"1 cm of wall at 100 km/s", [](Solids& w) { yard(w); wall_x(w, 15); },
   {0, gap, 0}, {100000, 0, 0}, 1, {14.995 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"along a wall", [](Solids& w) { yard(w); wall_x(w, 5); },
   {0, gap, 0}, {4, 0, 3}, 3, {4.995 - R, gap, 9}, Floor, {-1, 0, 0}},
  {"a wall that is switched off", [](Solids& w) { yard(w); wall_x(w, 5); w.enable(Solid(2), false); },
   {0, gap, 0}, {5, 0, 0}, 2, {10, gap, 0}},
  {"right corner", [](Solids& w) { yard(w); wall_x(w, 5); wall_z(w, 5); },
   {0, gap, 0}, {4, 0, 3}, 3, {4.995 - R, gap, 4.995 - R}, Floor, {0, 0, -1}},
  {"corner of 20 degrees", [](Solids& w) { yard(w); corner(w, 20); },
   {-9, gap, 0.1}, {5, 0, 0.3}, 3, {in_corner(20), gap, 0}, Floor, {-std::sin(rad(10)), 0, std::cos(rad(10))}},
  {"corner of 140 degrees", [](Solids& w) { yard(w); corner(w, 140); },
   {-3, gap, 0.5}, {5, 0, 0.3}, 3, {in_corner(140), gap, 0}, Floor, {-std::sin(rad(70)), 0, std::cos(rad(70))}},
  {"gap 1 cm wider than the body", [](Solids& w) { yard(w); for (int s : {-1, 1}) box(w, {3, 1, s * 2.385}, {2, 2, 4}); },
   {0, gap, 0.002}, {5, 0, 0}, 2, {10, gap, 0.002}},
  {"gap 1 cm narrower", [](Solids& w) { yard(w); for (int s : {-1, 1}) box(w, {3, 1, s * 2.375}, {2, 2, 4}); },
   {0, gap, 0}, {5, 0, 0}, 2, {2 - std::sqrt(R * R - 0.375 * 0.375), gap, 0}, Floor, {-0.175, 0, 0.985}},
  {"beam 1 cm above the head", [](Solids& w) { yard(w); box(w, {3, 2.31, 0}, {2, 1, 4}); },
   {0, gap, 0}, {5, 0, 0}, 2, {10, gap, 0}},
  {"beam 1 cm too low", [](Solids& w) { yard(w); box(w, {3, 2.29, 0}, {2, 1, 4}); },
   {0, gap, 0}, {5, 0, 0}, 2, {1.9051, gap, 0}, Floor, {-0.2494, -0.9684, 0}},
  {"up 49.5 degrees", [](Solids& w) { yard(w); slope(w, 49.5); },
   {0, gap, 0}, {5, 0, 0}, 2, on_slope(10, 49.5)},
  {"down 49.5 degrees", [](Solids& w) { yard(w); slope(w, 49.5); },
   on_slope(10, 49.5), {-5, 0, 0}, 2, {0, gap, 0}},
  {"across 49.5 degrees", [](Solids& w) { yard(w); slope(w, 49.5); },
   on_slope(10, 49.5), {0, 0, 5}, 2, on_slope(10, 49.5) + dvec3(0, 0, 10)},
  {"an hour on 49.5 degrees", [](Solids& w) { yard(w); slope(w, 49.5); },
   on_slope(10, 49.5), {0, 0, 0}, 3600, on_slope(10, 49.5)},
  {"up 50.5 degrees", [](Solids& w) { yard(w); slope(w, 50.5); },
   {0, gap, 0}, {5, 0, 0}, 2, {2 - R * std::tan(rad(25.25)), gap, 0}, Floor, {-std::sin(rad(50.5)), std::cos(rad(50.5)), 0}},
  {"falls on 60 degrees", [](Solids& w) { yard(w); slope(w, 60); },
   {3, 4, 0}, {1, 0, 0}, 5, {2 - R * std::tan(rad(30)), gap, 0}, Left, {-std::sin(rad(60)), 0.5, 0}},
  {"gathers speed down 60 degrees", [](Solids& w) { yard(w); slope(w, 60); },
   on_slope(12, 60), {0, 0, 0}, 1, on_slope(12 - 7.31 / std::tan(rad(60)), 60), Air, {-std::sin(rad(60)), 0.5, 0}},
  {"ditch between 60 degrees", [](Solids& w) { ditch(w); },
   {1, 4, 0}, {0, 0, 0}, 8, {0, R / 0.5 - r, 0}, Left},
  {"ledge the round bottom slides over", [](Solids& w) { yard(w); box(w, {7, 0.065, 0}, {10, 0.13, 4}); },
   {0, gap, 0}, {5, 0, 0}, 2, {10, 0.13 + gap, 0}},
  {"ledge it doesn't", [](Solids& w) { yard(w); box(w, {7, 0.07, 0}, {10, 0.14, 4}); },
   {0, gap, 0}, {5, 0, 0}, 2, {2 - std::sqrt(R * R - (R - 0.139) * (R - 0.139)), gap, 0}, Floor, {-0.772, 0.635, 0}},
  {"no run-up over a kerb", [](Solids& w) { yard(w); box(w, {7, 0.065, 0}, {10, 0.13, 4}); box(w, {7.5, 0.2, 0}, {10, 0.4, 4}); },
   {0.27, gap, 0}, {20, 0, 0}, 1, {2.5 - std::sqrt(R * R - 0.112 * 0.112), 0.13 + gap, 0}, Floor, {-0.956, 0.293, 0}},
  {"down a ledge of 55 cm", [](Solids& w) { yard(w); box(w, {-5, 0.275, 0}, {14, 0.55, 4}); },
   {0, 0.55 + gap, 0}, {5, 0, 0}, 2, {10, gap, 0}},
  {"down a ledge of 80 cm", [](Solids& w) { yard(w); box(w, {-5, 0.4, 0}, {14, 0.8, 4}); },
   {0, 0.8 + gap, 0}, {5, 0, 0}, 2, {10, gap, 0}, Left},
  {"down under a ceiling 2 cm above the head", [](Solids& w) { yard(w); slope(w, 30); ceiling(w); },
   on_slope(10, 30), {-5, 0, 0}, 2, {0, gap, 0}},
  {"down where a floor meets a steep side", [](Solids& w) { crease(w); },
   in_crease(-5), {5, 0, 0}, 2, in_crease(4), Floor, {0, 0.5, -std::sin(rad(60))}},
  {"up overlapping boards", [](Solids& w) { yard(w); ramp(w); },
   {0, gap, 0}, {5, 0, 0}, 3, {15, TERRACE + gap, 0}},
  {"down overlapping boards", [](Solids& w) { yard(w); ramp(w); },
   {15, TERRACE + gap, 0}, {-5, 0, 0}, 3, {0, gap, 0}},
  {"joints of boxes", [](Solids& w) { for (int i = 0; i < 30; ++i) box(w, {0.7 * i, -0.5, 0}, {0.7, 1, 4}); },
   {0, gap, 0}, {5, 0, 0}, 3, {15, gap, 0}},
  {"joints 2 mm out", [](Solids& w) { for (int i = 0; i < 30; ++i) box(w, {0.7 * i, -0.5 - 0.002 * (i % 2), 0}, {0.7, 1, 4}); },
   {0, gap, 0}, {5, 0, 0}, 2.8, {14, gap, 0}},
  {"from the ground to a box and back", [](Solids& w) { plain(w, false); box(w, {10, -0.45, 10}, {4, 1, 4}); box(w, {20, -0.5, 10}, {4, 1, 4}); },
   {2, gap, 10}, {5, 0, 0}, 5, {27, gap, 10}},
  {"through a hole in the ground", [](Solids& w) { plain(w, true); box(w, {10, -3.5, 10}, {4, 1, 4}); },
   {10.5, 1, 10.5}, {0, 0, 0}, 2, {10.5, gap - 3, 10.5}, Left},
  {"starts 1 m under the ground", [](Solids& w) { plain(w, false); },
   {10, -1, 10}, {5, 0, 0}, 1, {15, gap, 10}},
  {"jumps on a crate", [](Solids& w) { yard(w); box(w, {3, 0.35, 0}, {2, 0.7, 2}); },
   {1.2, gap, 0}, {2, 6, 0}, 0.9, {3, 0.7 + gap, 0}, Left},
  {"jumps beside a wall", [](Solids& w) { yard(w); wall_x(w, 5); },
   {4.995 - R, gap, 0}, {5, 6, 0}, 1, {4.995 - R, gap, 0}, Left, {-1, 0, 0}},
  {"starts 10 cm inside a box", [](Solids& w) { yard(w); box(w, {1.28, 1, 0}, {2, 2, 2}); },
   {0, gap, 0}, {-5, 0, 0}, 1, {-5.101, gap, 0}},
  {"starts 10 cm in the floor", [](Solids& w) { yard(w); },
   {0, -0.1, 0}, {5, 0, 0}, 1, {5, gap, 0}},
  {"sphere", [](Solids& w) { yard(w); w.add_sphere({5, 1, 0}, 0.5); },
   {0, gap, 0}, {5, 0, 0}, 2, {4.5 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"cylinder", [](Solids& w) { yard(w); w.add_cylinder({5, 1, 0}, 0.5, 1); },
   {0, gap, 0}, {5, 0, 0}, 2, {4.5 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"capsule", [](Solids& w) { yard(w); w.add_capsule({5, 1, -1}, {5, 1, 1}, 0.5); },
   {0, gap, 0}, {5, 0, 0}, 2, {4.5 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"mesh", [](Solids& w) { yard(w); w.add_mesh({{5, 0, -2}, {5, 0, 2}, {5, 3, 0}}); },
   {0, gap, 0}, {5, 0, 0}, 2, {5 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"mesh from behind", [](Solids& w) { yard(w); w.add_mesh({{5, 0, -2}, {5, 0, 2}, {5, 3, 0}}); },
   {9, gap, 0}, {-5, 0, 0}, 2, {5 + R, gap, 0}, Floor, {1, 0, 0}},
  {"a jump uphill carries as far", [](Solids& w) { yard(w); slope(w, 30); },
   on_slope(5, 30), {5, 6, 0}, 0.2, on_slope(6, 30) + dvec3(0, 0.85, 0), Air},
  {"a thing that was taken away", [](Solids& w) { yard(w); wall_x(w, 5); w.remove(Solid(2)); wall_x(w, 8); },
   {0, gap, 0}, {5, 0, 0}, 2, {7.995 - R, gap, 0}, Floor, {-1, 0, 0}},
  {"a thing that was moved", [](Solids& w) { yard(w); wall_x(w, 5); w.move(Solid(2), {2, 0, 0}); },
   {0, gap, 0}, {5, 0, 0}, 2, {6.995 - R, gap, 0}, Floor, {-1, 0, 0}},
};

struct Look {
  const char* name;
  dvec3 from, to;
  double radius;  // 0: a ray
  Solid thing;
  dvec3 point, normal;
};

const Look LOOKS[] = {
  {"box", {0, 1, 0}, {9, 1, 0}, 0, Solid(2), {4, 1, 0}, {-1, 0, 0}},
  {"sphere to box", {0, 1, 0}, {9, 1, 0}, 0.5, Solid(2), {4, 1, 0}, {-1, 0, 0}},
  {"edge", {0, 1, 10}, {9, 1, 10}, 0, Solid(3), {5 - std::sqrt(2), 1, 10}, {-1, 0, 0}},
  {"sphere to edge", {0, 1, 10}, {9, 1, 10}, 0.5, Solid(3), {5 - std::sqrt(2), 1, 10}, {-1, 0, 0}},
  {"wedge", {5, 9, 20}, {5, 0, 20}, 0, Solid(4), {5, 1, 20}, {-std::sqrt(0.5), std::sqrt(0.5), 0}},
  {"cylinder", {0, 1, 30}, {9, 1, 30}, 0, Solid(5), {4, 1, 30}, {-1, 0, 0}},
  {"cylinder, a hair aslant", {0, 1, 30}, {9, 1, std::nextafter(30, 31)}, 0, Solid(5), {4, 1, 30}, {-1, 0, 0}},
  {"capsule", {0, 1, 40}, {9, 1, 40}, 0, Solid(6), {4, 1, 40}, {-1, 0, 0}},
  {"sphere", {0, 1, 50}, {9, 1, 50}, 0, Solid(7), {4, 1, 50}, {-1, 0, 0}},
  {"mesh", {0, 1, 60}, {9, 1, 60}, 0, Solid(8), {5, 1, 60}, {-1, 0, 0}},
  {"mesh from behind", {9, 1, 60}, {0, 1, 60}, 0, Solid(8), {5, 1, 60}, {1, 0, 0}},
  {"ground", {30, 9, 30}, {39, 0, 30}, 0, GROUND, {39, 0, 30}, {0, 1, 0}},
  {"nothing", {79, 1.5, 1}, {1, 1.5, 79}, 0, Solid::NONE, {0, 0, 0}, {0, 0, 0}},
  {"too short", {0, 1, 0}, {3.9, 1, 0}, 0, Solid::NONE, {0, 0, 0}, {0, 0, 0}},
  {"another layer", {0, 1, 70}, {9, 1, 70}, 0, Solid::NONE, {0, 0, 0}, {0, 0, 0}},
};
bool almost(dvec3 a, dvec3 b, double by) { return glm::distance(a, b) < by; }
}  // namespace

TEST(Slide, GoesAsTheTableTells) {
  for (const Case& c : CASES)
    for (int rate : {60, 30}) {
      Solids world;
      c.build(world);
      Body body{.position = c.start, .on_floor = true};
      if (c.wish.y > 0) { body.velocity = {c.wish.x, 0, 0}; world.slide(body, 0); body.velocity.y = c.wish.y; }
      bool left = false;
      for (int i = 0; i < std::lround(c.seconds * rate); ++i) {
        play(world, body, c.wish, 1.0 / rate);
        left = left || !body.on_floor;
      }
      const Told told = !body.on_floor ? Air : left ? Left : Floor;
      const double near = told == Air ? 0.1 : 0.002;  // gravity comes in steps
      EXPECT_TRUE(almost(body.position, c.end, near) && almost(body.wall, c.wall, 0.01) && told == c.told)
          << c.name << ", " << rate << " a second: at " << body.position << ", not " << c.end << "; told " << told << ", wall " << body.wall;
    }
}

TEST(Slide, RaysAndSpheresFindWhatIsThere) {
  Solids world;
  world.add_ground(0, 0, 1, 81, std::vector<float>(81 * 81));
  world.add_box({5, 1, 0}, STRAIGHT, {2, 2, 2});
  world.add_box({5, 1, 10}, about({0, 1, 0}, 45), {2, 2, 2});
  world.add_wedge({5, 1, 20}, STRAIGHT, {2, 2, 2});
  world.add_cylinder({5, 1, 30}, 1, 2);
  world.add_capsule({5, 0, 40}, {5, 2, 40}, 1);
  world.add_sphere({5, 1, 50}, 1);
  world.add_mesh({{5, 0, 58}, {5, 0, 62}, {5, 3, 60}});
  world.add_box({5, 1, 70}, STRAIGHT, {2, 2, 2}, 2);
  for (const Look& c : LOOKS) {
    const Hit hit = c.radius ? world.sweep(c.from, c.to, c.radius) : world.ray(c.from, c.to);
    EXPECT_TRUE(hit.thing == c.thing && almost(hit.point, c.point, 1e-6) && almost(hit.normal, c.normal, 1e-3))
        << c.name << ": " << u64(hit.thing) << " at " << hit.point << ", normal " << hit.normal;
  }
  const Solid box{2}, turned{3};
  EXPECT_EQ(world.overlap({5, 1, 5}, 4.1), (std::vector{GROUND, box, turned}));
  EXPECT_EQ(world.overlap({5, 1, 5}, 4.1, 1, {{box}}), (std::vector{GROUND, turned}));
  EXPECT_TRUE(world.overlap({5, 9, 5}, 4.1).empty());
  EXPECT_FALSE(world.ray({0, 1, 0}, {9, 1, 0}, 1, {{box}}));

  int boxes = 0;
  world.each(1, [&](const Part& p) { boxes += p.kind == Part::BOX && p.thing == turned; });
  EXPECT_EQ(boxes, 1);
  world.remove(box);
  EXPECT_FALSE(world.has(box));
  {
    OwnSolids gate(world);
    const Solid bar = gate.keep(world.add_sphere({5, 1, 0}, 1));
    EXPECT_EQ(world.ray({0, 1, 0}, {9, 1, 0}).thing, bar);
    gate.enable(false);
    EXPECT_FALSE(world.ray({0, 1, 0}, {9, 1, 0}));
    gate.enable(true);
  }
  EXPECT_FALSE(world.ray({0, 1, 0}, {9, 1, 0}));  // gone with its owner
  const Solid next = world.add_sphere({5, 1, 0}, 1);
  EXPECT_NE(next, box);  // a new thing has a new name, though it takes the old one's place
  world.remove(box);
  EXPECT_EQ(world.ray({0, 1, 0}, {9, 1, 0}).thing, next);
}

TEST(Slide, ABodyThatIsNowhereHarmsNobody) {
  Solids world;
  plain(world, false);
  for (double bad : {double(NAN), double(INFINITY), 1e300}) {
    Body lost{.position = {bad, 0, bad}, .velocity = {bad, 0, 0}};
    world.join(lost, 1);
    world.slide(lost, 1 / 60.0);
    world.remove(lost.self);
  }
  EXPECT_EQ(world.size(), 1u);
}

TEST(Slide, BodiesBarEachOtherByLayer) {
  constexpr Layers WORLD = 1, MONSTERS = 4, CHARACTERS = 8;
  Solids world;
  yard(world);
  Body wolf{.position = {0, gap, 0}, .on_floor = true, .meets = WORLD | MONSTERS}, bear{.position = {5, gap, 0}, .on_floor = true, .radius = 0.6, .meets = WORLD | MONSTERS};
  Body hero{.position = {0, gap, 0}, .on_floor = true};
  world.join(wolf, MONSTERS);
  world.join(bear, MONSTERS);
  world.join(hero, CHARACTERS);
  const auto walk = [&](Body& b, double x, double seconds) { for (int i = 0; i < seconds * 60; ++i) play(world, b, {x, 0, 0}, 1 / 60.0); };
  walk(wolf, 5, 2);
  EXPECT_NEAR(wolf.position.x, 5 - 0.6 - R, 0.002);
  walk(hero, 5, 2);
  EXPECT_NEAR(hero.position.x, 10, 0.002);  // through both
  world.remove(bear.self);
  world.join(bear, WORLD);                  // it guards a gate now
  walk(hero, -5, 2);
  EXPECT_NEAR(hero.position.x, 5 + 0.6 + R, 0.002);
  walk(bear, 5, 1);
  EXPECT_NEAR(bear.position.x, 10, 0.002);  // it doesn't know characters, and its place went with it
  walk(hero, -5, 1);
  EXPECT_NEAR(hero.position.x, 0.981, 0.002);
  world.remove(wolf.self);
  EXPECT_EQ(world.size(), 3u);
}

namespace {
/// What is wrong with a body, or nothing.
const char* wrong_with(const Solids& world, const Body& body, const Body& before, bool still, double dt) {
  for (int i = 0; i <= 6; ++i) {
    const double up = body.radius + i / 6.0 * std::max(0.0, body.height - 2 * body.radius);
    if (!world.overlap(body.position + dvec3(0, up, 0), body.radius).empty()) return "inside a thing";
  }
  if (body.position.x < 0 || body.position.y < -8 || body.position.z < 0 || body.position.x > 16 || body.position.z > 16) return "outside the room";
  const double climb = before.on_floor && before.velocity.y > 0 ? before.velocity.y / 2 : 0;
  const double level = length(dvec2(body.velocity.x, body.velocity.z));
  if (std::max(level, std::abs(body.velocity.y)) > length(before.velocity + dvec3(0, climb, 0)) * (1 + 1e-9)) return "faster";
  const bool walks = before.on_floor && before.velocity.y <= 0 && body.on_floor;
  const dvec3 moved = body.position - before.position;
  if (walks && still && length(moved) > 1e-6) return "creeping";
  if (walks && body.wall == dvec3(0) && length(dvec3(moved.x, 0, moved.z) - before.velocity * dt) > body.radius / 2) return "astray";
  return nullptr;
}

/// A body of some size runs about in a room of 1 cm walls, full of clutter, on rough ground. Returns where it ends; the clutter
/// may be put in backwards.
dvec3 walk_about(u32 room, bool backwards) {
  Random r(room);
  Solids world;
  const double rough = r.real(0, 2.5), wide = r.real(1, 6);
  std::vector<float> heights;
  for (int i = 0; i < 17 * 17; ++i) heights.push_back(float(rough * hills(i % 17 / wide, i / 17 / wide, room)));
  heights[size_t(r.whole(0, 17 * 17 - 1))] = NAN;
  std::vector<std::function<void()>> things = {[&] { world.add_ground(0, 0, 1, 17, heights); }, [&] { box(world, {8, -8, 8}, {16, 0.01, 16}); }};
  for (double side : {0, 16}) {
    things.push_back([&world, side] { box(world, {side, 0, 8}, {0.01, 40, 16}); });
    things.push_back([&world, side] { box(world, {8, 0, side}, {16, 40, 0.01}); });
  }
  for (i64 i = r.whole(0, 59); i > 0; --i) {
    const dvec3 at = point_in(r, {0, -1, 0}, {16, 3, 16});
    things.push_back([&world, at, seed = r.draw()] { Random own(seed); clutter(world, own, at, 1); });
  }
  if (backwards) std::reverse(things.begin(), things.end());
  for (auto& put : things) put();

  Body body;
  if (r.whole(0, 1)) {
    body.radius = r.real(0.15, 0.9);
    body.height = r.real(body.radius * 2, 3);
  }
  body.position = point_in(r, {1, 8, 1}, {15, 8, 15});
  const double dt = r.whole(0, 1) ? 1 / 60.0 : 1 / 30.0, speed = r.whole(0, 3) ? 5 : 20;
  dvec3 wish(0);
  int still = 0;  // for so many steps; at first it may slip off an edge
  for (int i = 0; i < 1000; ++i) {
    if (i % 40 == 0) wish = r.whole(0, 4) ? random_way(r, speed) : dvec3(0);
    if (body.on_floor && r.whole(0, 79) == 0) body.velocity.y = 7;
    Body before = body;
    play(world, body, wish, dt);
    before.velocity = dvec3(wish.x, before.velocity.y - (before.on_floor ? 0 : 20 * dt), wish.z);
    still = wish == dvec3(0) && before.on_floor && body.on_floor ? still + 1 : 0;
    if (const char* what = wrong_with(world, body, before, still > 5, dt)) {
      ADD_FAILURE() << "room " << room << ", step " << i << ": " << what << " at " << body.position;
      break;
    }
  }
  return body.position;
}
}  // namespace

// ROOMS=20000 build/tests_server --gtest_filter=Slide.* walks for hours of game time.
TEST(Slide, NobodyGetsLostOnRandomWalks) {
  const char* rooms = std::getenv("ROOMS");
  for (int room = 0; room < (rooms ? std::atoi(rooms) : 200); ++room) {
    const dvec3 end = walk_about(u32(room), false);
    if (room % 10 == 0) { EXPECT_EQ(end, walk_about(u32(room), true)) << "the order of adding counts in room " << room; }
  }
}
