#include "engine/base/noise.h"

namespace {
constexpr double SKEW = 0.36602540378443865;     // (√3 - 1) / 2: squares to pairs of equal triangles
constexpr double UNSKEW = 0.21132486540518712;   // (3 - √3) / 6: and back
constexpr double REACH = 2. / 3;                 // square of the distance at which a corner ends to matter
constexpr double SCALE = 18.2419619448607;       // brings the sum to -1..1

constexpr u32 FIRST = 47049088;               // where the seeds begin. Any number would do, but whole lands stand on it by now

constexpr double A = 0.9914448613738104, B = 0.9238795325112867, C = 0.7933533402912352, D = 0.6087614290087207, E = 0.3826834323650898, F = 0.1305261922200516;
constexpr double DIRECTIONS[24][2] = {{A, F},   {B, E},   {C, D},   {D, C},   {E, B},   {F, A},   {-F, A},  {-E, B},  {-D, C},  {-C, D},  {-B, E},  {-A, F},
                                      {-A, -F}, {-B, -E}, {-C, -D}, {-D, -C}, {-E, -B}, {-F, -A}, {F, -A},  {E, -B},  {D, -C},  {C, -D},  {B, -E},  {A, -F}};

/// What the corner (i, j) adds at a point that lies (x, z) from it.
double corner(u32 seed, i64 i, i64 j, double x, double z) {
  const double near = REACH - x * x - z * z;
  if (near <= 0) return 0;
  u32 n = seed * 0x9e3779b9u ^ u32(i) * 0x85ebca6bu ^ u32(j) * 0xc2b2ae35u;
  n = (n ^ n >> 15) * 0x2c1b3c6du;
  n = (n ^ n >> 12) * 0x297a2d39u;
  const auto& d = DIRECTIONS[(n ^ n >> 15) % 24];
  return near * near * near * near * (x * d[0] + z * d[1]);
}

double smooth(u32 seed, double x, double z) {
  const double skew = (x + z) * SKEW, i = std::floor(x + skew), j = std::floor(z + skew);
  const double u = x + skew - i, v = z + skew - j, back = (u + v) * UNSKEW;
  const double dx = u - back, dz = v - back;  // from the corner (i, j)
  const auto add = [&](int a, int b) {
    const double off = (a + b) * UNSKEW;
    return corner(seed, i64(i) + a, i64(j) + b, dx - a + off, dz - b + off);
  };
  // Two corners always reach the point; of the others only the nearer ones.
  double sum = add(0, 0) + add(1, 1);
  if (u + v > 1) {
    sum += 2 * u - v > 1 ? add(2, 1) : add(0, 1);
    sum += 2 * v - u > 1 ? add(1, 2) : add(1, 0);
  } else {
    sum += 2 * u - v < 0 ? add(-1, 0) : add(1, 0);
    sum += 2 * v - u < 0 ? add(0, -1) : add(0, 1);
  }
  return sum * SCALE;
}
}  // namespace

double Noise::operator()(double x, double z) const {
  double sum = 0, height = 1, all = 0, scale = frequency;
  for (int i = 0; i < octaves; ++i, height /= 2, scale *= 2) {
    sum += height * smooth(FIRST + seed + u32(i), x * scale, z * scale);
    all += height;
  }
  return sum / all;
}
