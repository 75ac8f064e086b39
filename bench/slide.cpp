// How long a slide takes among 5,000 things on a height map of 1281 x 1281, and what crowds, fine meshes and rays cost.
#include <chrono>
#include <cstdio>
#include "../tests/support/clutter.h"

namespace {
// Builds a land of terraced hills with hamlets, then times three things on it or beside it: slides
// of 1,500 walking bodies, first passing through one another and then barring each other, a walk
// on small meshes of growing fineness, and random rays. All chance comes from generators with
// fixed seeds, so runs can be compared. The hamlets that build() returns are where populate() and
// the rays in main() find the densest surroundings. SOLID and MONSTERS share no bit, so a body or
// a ray can meet the one without the other.
constexpr Layers SOLID = 7, MONSTERS = 16;
using Clock = std::chrono::steady_clock;
double microseconds(Clock::time_point since) { return std::chrono::duration<double, std::micro>(Clock::now() - since).count(); }

/// A house with a door, a table, a cask, a roof, and boards that lead up to its loft.
void house(Solids& w, dvec3 at, dquat turn) {
  // Centres and full sizes in the house's own frame. The front wall is two pieces from 1 to 4 on
  // either side, which leaves a door 2 wide, and a lintel from 2.2 to 3.0 closes it above.
  const struct { dvec3 centre, size; } boxes[] = {
      {{0, -0.45, 0}, {8, 1, 6}}, {{0, 3.1, 0}, {8, 0.2, 6}}, {{-4, 1.5, 0}, {0.2, 3, 6}}, {{4, 1.5, 0}, {0.2, 3, 6}}, {{0, 1.5, -3}, {8, 3, 0.2}},
      {{-2.5, 1.5, 3}, {3, 3, 0.2}}, {{2.5, 1.5, 3}, {3, 3, 0.2}}, {{0, 2.6, 3}, {2, 0.8, 0.2}}, {{2, 0.45, -1.5}, {1.6, 0.8, 0.9}}};
  for (auto& b : boxes) w.add_box(at + turn * b.centre, turn, b.size);
  w.add_cylinder(at + turn * dvec3(-2, 0.4, -1.5), 0.5, 0.7);
  w.add_wedge(at + turn * dvec3(-2, 4.2, 0), turn, {4, 2, 6});
  // The quaternion is half a turn about y, which makes this wedge the mirror of the one before, so
  // both form a roof.
  w.add_wedge(at + turn * dvec3(2, 4.2, 0), turn * dquat(0, 0, 1, 0), {4, 2, 6});
  // The first and last numbers are the cosine and sine of half the angle: 9° gives 0.98769 and
  // 0.15643, a slope of 18°.
  w.add_box(at + turn * dvec3(-1, 0.8, 4.6), turn * dquat(0.98769, 0, 0, 0.15643), {6, 0.1, 1.4});     // 18°
  w.add_box(at + turn * dvec3(3.5, 2.4, 4.6), turn * dquat(0.98245, 0, 0, 0.18652), {5, 0.1, 1.4});    // 21.5°
}

/// Hills with cliffs, hamlets, and trees and rocks between them. Returns the hamlets.
std::vector<dvec3> build(Solids& w) {
  constexpr int SIDE = 1281;
  Random r(1);
  std::vector<float> heights(SIDE * SIDE);
  for (int z = 0; z < SIDE; ++z)
    for (int x = 0; x < SIDE; ++x) {
      double height = 0, rise = 35, wide = 200;
      // Six layers of hills, each half as high as the last and 0.45 times as wide: 35 over 200,
      // 17.5 over 90 and so on.
      for (int i = 0; i < 6; ++i, rise /= 2, wide *= 0.45) height += rise * hills(x / wide, z / wide, i);
      const double terrace = std::floor(height / 8), up = height / 8 - terrace;
      // Makes terraces of 8: the lower 60% of a step rises at half the rate, the rest 1.75 times
      // as fast, and both parts meet at 0.3. A height of 12 becomes 10, one of 14.4 becomes 13.2.
      heights[z * SIDE + x] = float(8 * (terrace + (up < 0.6 ? up / 2 : 0.3 + (up - 0.6) * 1.75)));
    }
  std::vector<dvec3> hamlets;
  for (int i = 0; i < 50; ++i) {
    // The margin of 60 keeps the square of 30 to each side, which is levelled below, inside the
    // map.
    dvec3 at = point_in(r, dvec3(60), dvec3(1220));
    at.y = heights[int(at.z) * SIDE + int(at.x)];
    hamlets.push_back(at);
    for (int z = int(at.z) - 30; z <= int(at.z) + 30; ++z)
      for (int x = int(at.x) - 30; x <= int(at.x) + 30; ++x) {
        float& height = heights[z * SIDE + x];
        // Draws the ground towards the hamlet's height: fully within 20 of its middle, by half at
        // 25, not at all from 30 on.
        height += float((at.y + 0.2 * hills(x / 3.0, z / 3.0, 9) - height) * clamp((30 - std::hypot(x - at.x, z - at.z)) / 10, 0, 1));
      }
  }
  for (dvec3 at : hamlets) {
    for (int i = 0; i < 4; ++i) house(w, at + dvec3(i % 2 ? 9 : -9, 0, i / 2 ? 9 : -9), random_turn(r, true));
    for (int i = 0; i < 14; ++i) clutter(w, r, at + point_in(r, {-20, 0, -20}, {20, 1, 20}), 2);
  }
  for (int i = 0; i < 1500; ++i) {
    dvec3 at = point_in(r, dvec3(5), dvec3(1275));
    // Read after the hamlets are levelled, so that trees and rocks stand on the final ground.
    at.y = heights[int(at.z) * SIDE + int(at.x)];
    if (i % 3) w.add_cylinder(at + dvec3(0, 2, 0), r.real(0.15, 0.5), 6, 4);
    else clutter(w, r, at, 4);
  }
  // Must come last, since the heights are moved away here and everything above still reads them.
  w.add_ground(0, 0, 1, SIDE, std::move(heights));
  return hamlets;
}

/// 1,500 bodies go about, most of them in the hamlets.
void populate(Solids& solids, const std::vector<dvec3>& hamlets, bool bar, const char* who) {
  Random r(2);
  struct Walker { Body body; dvec3 wish{0}; };
  std::vector<Walker> walkers(1500);
  for (Walker& w : walkers) {
    w.body.position = hamlets[size_t(r.whole(0, i64(hamlets.size()) - 1))] + point_in(r, {-25, 6, -25}, {25, 9, 25});
    // With bar, bodies meet the layer MONSTERS and also join it; without it they meet only SOLID
    // and so pass through each other.
    w.body.meets = SOLID | (bar ? MONSTERS : 0);
    if (bar) solids.join(w.body, MONSTERS);
  }
  std::vector<double> first, best;  // as a server meets it, and with everything in the cache
  // The first 120 steps, two seconds, let the bodies fall and settle and aren't counted; the other
  // 134 give 201,000 times for each list.
  for (int i = 0; i < 254; ++i)
    for (Walker& w : walkers) {
      if (r.whole(0, 89) == 0 || i == 0) w.wish = r.whole(0, 5) ? random_way(r, 5) : dvec3(0);
      w.body.velocity = dvec3(w.wish.x, w.body.velocity.y, w.wish.z);
      if (!w.body.on_floor) w.body.velocity.y -= 20 / 60.0;
      else if (r.whole(0, 299) == 0) w.body.velocity.y = 6;
      const Body start = w.body;
      double least = 1e9;
      // Repeats the same slide from the same start. The first time goes into first, the least of
      // four into best, and the body goes on from the last repetition.
      for (int again = 0; again < 4; ++again) {
        w.body = start;
        const auto before = Clock::now();
        solids.slide(w.body, 1 / 60.0);
        const double took = microseconds(before);
        if (again == 0 && i >= 120) first.push_back(took);
        least = std::min(least, took);
      }
      if (i >= 120) best.push_back(least);
    }
  for (auto* times : {&first, &best}) {
    std::sort(times->begin(), times->end());
    // Takes the value at a share of the sorted list, so at(0.5) is the median and at(1) the worst.
    const auto at = [&](double part) { return (*times)[size_t(part * double(times->size() - 1))]; };
    std::printf("%s, %-13s median %.2f us, 99%% %.2f, 99.9%% %.2f, worst %.2f\n", who, times == &first ? "first time:" : "best of four:", at(0.5), at(0.99), at(0.999), at(1));
  }
}

/// A body walks over rough ground made of so many triangles a square metre.
void fine_mesh(int across) {
  Solids solids;
  std::vector<dvec3> corners;
  const double size = 1.0 / across;
  const auto at = [&](int x, int z) { return dvec3(x * size, 0.1 * hills(x * size * 3, z * size * 3, 1), z * size); };
  // Two triangles for each cell of a strip 6 by 3, so 32 cells a metre make 2,048 triangles a
  // square metre and 36,864 in all.
  for (int z = 0; z < 3 * across; ++z)
    for (int x = 0; x < 6 * across; ++x) corners.insert(corners.end(), {at(x, z), at(x + 1, z), at(x, z + 1), at(x + 1, z), at(x + 1, z + 1), at(x, z + 1)});
  solids.add_mesh(corners);
  Body body{.position = {1, 0.2, 1.5}};
  for (int i = 0; i < 60; ++i) play(solids, body, {0, 0, 0}, 1 / 60.0);
  const auto before = Clock::now();
  // Turns round every 40 steps, after at most 3.3 m, so a body that starts at x = 1 stays on the
  // strip.
  for (int i = 0; i < 600; ++i) play(solids, body, {i / 40 % 2 ? -5. : 5., 0, 0}, 1 / 60.0);
  std::printf("on a mesh of %d triangles a square metre: %.2f us\n", 2 * across * across, microseconds(before) / 600);
}
}  // namespace

int main() {
  Solids solids;
  const std::vector<dvec3> hamlets = build(solids);
  std::printf("%zu things\n", solids.size());
  populate(solids, hamlets, false, "characters");
  populate(solids, hamlets, true, "monsters, who bar each other");
  for (int across : {4, 8, 16, 32}) fine_mesh(across);

  Random r(3);
  const auto start = Clock::now();
  int hits = 0;
  for (int i = 0; i < 100000; ++i) {
    const dvec3 from = hamlets[size_t(i) % hamlets.size()] + point_in(r, {-20, 1, -20}, {20, 3, 20});
    // Asks for SOLID only, so the layer of the monsters doesn't count. Choosing the random points
    // is part of the time.
    hits += bool(solids.ray(from, from + random_way(r, 50), SOLID));
  }
  // Of 100,000 rays, a thousand hits are one percent.
  std::printf("a ray of 50 m: %.2f us, %d%% hit\n", microseconds(start) / 100000, hits / 1000);
}
