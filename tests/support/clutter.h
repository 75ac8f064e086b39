// Rooms and hills full of things of every shape, the same from the same seed.
#pragma once
#include "engine/base/random.h"
#include "engine/physics/solids.h"

const dquat STRAIGHT(1, 0, 0, 0);

inline dvec3 point_in(Random& r, dvec3 from, dvec3 to) {
  const double x = r.real(from.x, to.x), y = r.real(from.y, to.y), z = r.real(from.z, to.z);
  return {x, y, z};
}
inline dquat random_turn(Random& r, bool upright) {
  for (;;) {
    const double w = r.real(-1, 1), y = r.real(-1, 1), x = upright ? 0 : r.real(-1, 1), z = upright ? 0 : r.real(-1, 1);
    const double length = std::sqrt(w * w + x * x + y * y + z * z);
    if (length > 0.1 && length < 1) return dquat(w / length, x / length, y / length, z / length);
  }
}
inline dvec3 random_way(Random& r, double speed) { return random_turn(r, true) * dvec3(speed, 0, 0); }

/// A closed skin of eight triangles.
inline std::vector<dvec3> rock(Random& r, dvec3 at) {
  dvec3 tips[] = {{1, 0, 0}, {0, 0, 1}, {-1, 0, 0}, {0, 0, -1}, {0, 1, 0}, {0, -1, 0}};
  for (dvec3& tip : tips) tip = at + tip * r.real(0.2, 1);
  std::vector<dvec3> corners;
  for (int i = 0; i < 4; ++i)
    for (int tip : {4, 5}) corners.insert(corners.end(), {tips[i], tips[(i + 1) % 4], tips[tip]});
  return corners;
}

/// Puts something of any shape somewhere about.
inline Solid clutter(Solids& s, Random& r, dvec3 at, Layers layers) {
  const dquat turn = random_turn(r, r.whole(0, 1));
  const dvec3 size = point_in(r, dvec3(0.02), dvec3(2));
  switch (r.whole(0, 6)) {
    case 0: return s.add_box(at, turn, size, layers);
    case 1: return s.add_box(at, turn, {size.x * 2, 0.05, size.z}, layers);
    case 2: return s.add_wedge(at, turn, size, layers);
    case 3: return s.add_cylinder(at, size.x / 3, size.y, layers);
    case 4: return s.add_capsule(at, at + turn * dvec3(0, size.y, 0), size.x / 5, layers);
    case 5: return s.add_sphere(at, size.x / 3, layers);
    default: return s.add_mesh(rock(r, at), layers);
  }
}

/// Between -1 and 1, changing smoothly from point to point.
inline double hills(double x, double z, u32 seed) {
  const auto corner = [&](double cx, double cz) {
    u32 n = u32(int(cx)) * 374761393u + u32(int(cz)) * 668265263u + seed * 2246822519u;
    n = (n ^ n >> 13) * 1274126177u;
    return (n ^ n >> 16) / 2147483648.0 - 1;
  };
  const auto mix = [](double a, double b, double t) { return a + (b - a) * t * t * (3 - 2 * t); };
  const double x0 = std::floor(x), z0 = std::floor(z);
  return mix(mix(corner(x0, z0), corner(x0 + 1, z0), x - x0), mix(corner(x0, z0 + 1), corner(x0 + 1, z0 + 1), x - x0), z - z0);
}

/// Moves a body as a game would: the player's wish is the level speed, and gravity pulls in the air.
inline void play(Solids& solids, Body& body, dvec3 wish, double dt) {
  body.velocity.x = wish.x;
  body.velocity.z = wish.z;
  if (!body.on_floor) body.velocity.y -= 20 * dt;
  solids.slide(body, dt);
}
