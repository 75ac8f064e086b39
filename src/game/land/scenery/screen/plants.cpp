#include "game/land/scenery/screen/plants.h"

using namespace draw;

namespace meadow {
namespace {

/// How finely a plant is drawn: afar, a few wide blades stand for many thin ones.
struct Detail { int each, rings; double wide; };
constexpr Detail DETAILS[] = {{1, 3, 1}, {2, 2, 1.6}, {3, 1, 2.5}};

vec3 way(double a) { return {float(std::cos(a)), 0, float(std::sin(a))}; }
vec3 up(double y) { return {0, float(y), 0}; }

/// It bends outward more and more, and ends in a tip.
void blade(Mesh& m, vec3 root, double a, double height, double lean, double half, int rings, Color c = {}, double ripe = 1) {
  const vec3 out = way(a), side(-out.z, 0, out.x), n = normal(vec3(0, 1, 0) + out * 0.25);
  u32 left = 0, right = 0;
  for (int ring = 0; ring <= rings; ++ring) {
    const double t = double(ring) / rings;
    const vec3 middle = root + up(height * t) + out * (lean * t * t), reach = side * (half * (1 - 0.85 * t));
    if (ring == rings) { m.triangle(left, right, m.add(middle, n, {0.5, ripe}, c)); break; }
    const u32 l = m.add(middle - reach, n, {0, t * ripe}, c), r = m.add(middle + reach, n, {1, t * ripe}, c);
    if (ring) {
      m.triangle(left, right, l);
      m.triangle(right, r, l);
    }
    left = l, right = r;
  }
}

/// A leaf, petal or ear: from its foot to its tip, widest at `belly`.
void leaf(Mesh& m, vec3 foot, vec3 tip, vec3 side, Color c, Color heart, double belly = 0.55) {
  const vec3 middle = foot + (tip - foot) * belly, n = normal(up(1) + (tip - foot) * 0.5);
  const u32 a = m.add(foot, n, {0.5, 1}, heart), b = m.add(middle - side, n, {0, 1}, c), d = m.add(middle + side, n, {1, 1}, c), e = m.add(tip, n, {0.5, 1}, c);
  m.triangle(a, b, d);
  m.triangle(b, e, d);
}

Mesh blades(const Detail& d) {
  Random r(5);
  Mesh m;
  for (int i = 0; i < 12; ++i) {
    const double a = r.real(0, TAU), height = r.real(0.16, 0.42), lean = r.real(0.06, 0.26), half = r.real(0.01, 0.017);
    const double x = r.real(-0.22, 0.22), z = r.real(-0.22, 0.22);
    if (i % d.each == 0) blade(m, vec3(x, 0, z), a, height, lean, half * d.wide, d.rings);
  }
  return m;
}

/// Tall stalks with ears over a few blades.
Mesh ripe(const Detail& d) {
  Random r(6);
  Mesh m;
  const double wide = std::sqrt(d.wide);
  for (int i = 0; i < 14; ++i) {
    const double a = r.real(0, TAU), tall = r.real(0.42, 0.74), lean = r.real(0.04, 0.20);
    const double x = r.real(-0.3, 0.3), z = r.real(-0.3, 0.3), light = r.real(0.75, 1);
    if (i / 2 % d.each) continue;
    const vec3 root(x, 0, z), out = way(a);
    if (i % 2) { blade(m, root, a, tall * 0.6, lean * 1.5, 0.011 * d.wide, d.rings, Color(0.50, 0.68, 0.36) * light); continue; }
    blade(m, root, a, tall, lean, 0.004 * wide, 1, Color(0.72, 0.82, 0.55) * light, 0.8);
    const vec3 top = root + up(tall) + out * lean;
    for (const double turn : {0.0, PI / 2}) {
      const vec3 tip = top + up(0.07) + out * (0.03 + lean * 0.3), across = way(a + PI / 4 + turn) * (0.0052 * wide);
      leaf(m, top - up(0.05), tip, across, Color(1, 1, 1) * light, Color(0.8, 0.8, 0.7) * light, 0.45);
      if (d.rings < 3) break;
    }
  }
  return m;
}

/// Clover: three leaflets on each stem.
Mesh leaves(const Detail& d) {
  Random r(7);
  Mesh m;
  for (int i = 0; i < 8; ++i) {
    const double a = r.real(0, TAU), high = r.real(0.06, 0.19), size = r.real(0.045, 0.07);
    const double x = r.real(-0.24, 0.24), z = r.real(-0.24, 0.24), light = r.real(0.65, 1);
    if (i % d.each) continue;
    for (int part = 0; part < (d.rings < 3 ? 2 : 3); ++part) {
      const vec3 out = way(a + part * (d.rings < 3 ? PI : TAU / 3)), foot(x, high, z);
      const vec3 tip = foot + out * (size * std::sqrt(d.wide)) + up(size * 0.25);
      const vec3 aside = vec3(-out.z, 0, out.x) * (size * 0.55 * std::sqrt(d.wide));
      leaf(m, foot, tip, aside, Color(1, 1, 1) * light, Color(0.55, 0.65, 0.55) * light, 0.62);
    }
  }
  return m;
}

Mesh flower(Plant kind, bool near) {
  Mesh m;
  const Color green(0.10, 0.19, 0.05);
  const double tall = kind == POPPY ? 0.56 : kind == CORNFLOWER ? 0.54 : kind == YARROW ? 0.50 : kind == DAISY ? 0.46 : 0.38;
  const vec3 top = up(tall);
  if (near) {
    blade(m, vec3(0), 0, tall, 0, 0.005, 1, green, 0.9);
    blade(m, vec3(0), 1.9, tall * 0.5, 0.10, 0.012, 2, green, 0.9);
    blade(m, vec3(0), 4.6, tall * 0.35, 0.12, 0.012, 2, green, 0.9);
  }
  /// Petals round a point of a face that looks a little aside: how many, how long and wide, how far they rise. Afar a square.
  const auto petals = [&](vec3 at, int count, double out, double half, double rise, Color c, Color heart) {
    if (!near) count = 2, half = out * 0.75;
    for (int i = 0; i < count; ++i) {
      const auto on_face = [](vec3 v) { return v + up(0.55 * v.x + 0.3 * v.z); };
      const vec3 o = way(TAU * i / count);
      leaf(m, at, at + on_face(o * out) + up(rise), on_face(vec3(-o.z, 0, o.x) * half), c, heart, 0.65);
    }
  };
  switch (kind) {
    case POPPY:
      petals(top, 4, 0.050, 0.042, 0.034, {0.80, 0.05, 0.02}, {0.06, 0.01, 0.01});
      if (near) petals(top, 4, 0.056, 0.034, 0.020, {0.62, 0.03, 0.015}, {0.06, 0.01, 0.01});
      break;
    case DAISY:
      petals(top, 9, 0.044, 0.0085, 0.002, {0.80, 0.80, 0.76}, {0.70, 0.66, 0.50});
      petals(top + up(0.006), 3, 0.014, 0.012, 0.003, {0.85, 0.50, 0.03}, {0.70, 0.34, 0.02});
      break;
    case CORNFLOWER: petals(top, 7, 0.038, 0.013, 0.022, {0.07, 0.12, 0.60}, {0.12, 0.04, 0.34}); break;
    case YARROW:  // a dome of small heads
      if (!near) { petals(top, 2, 0.045, 0, 0, {0.60, 0.57, 0.46}, {0.42, 0.41, 0.28}); break; }
      for (int i = 0; i < 7; ++i) {
        const vec3 off = i ? way(i * TAU / 6) * 0.030 - up(0.010 + i % 2 * 0.006) : vec3(0);
        petals(top + off, 3, 0.019, 0.013, -0.004, {0.66, 0.63, 0.52}, {0.40, 0.38, 0.22});
      }
      break;
    default:      // bells hang from one side of the stalk
      for (int i = 0; i < (near ? 6 : 2); ++i) {
        const vec3 at = up(tall - i * (near ? 0.026 : 0.07)) + way(i * 0.5) * 0.018;
        const vec3 tip = at - up(near ? 0.032 : 0.05) + way(i * 0.5) * 0.012;
        for (const double turn : {0.0, PI / 2}) leaf(m, at, tip, way(turn) * (near ? 0.013 : 0.022), {0.22, 0.16, 0.66}, {0.14, 0.10, 0.45}, 0.7);
      }
  }
  return m;
}

}  // namespace

ShapePtr shape_of(Art& art, Plant plant) {
  if (plant >= GRASSES) return art.levels({{art.shape(flower(plant, true)), 24}, {art.shape(flower(plant, false)), 1e9}}, "flower");
  const auto made = plant == BLADES ? blades : plant == RIPE ? ripe : leaves;
  return art.levels({{art.shape(made(DETAILS[0])), 16}, {art.shape(made(DETAILS[1])), 32}, {art.shape(made(DETAILS[2])), 1e9}}, "tuft");
}

}  // namespace meadow
