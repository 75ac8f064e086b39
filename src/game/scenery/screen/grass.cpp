#include "game/scenery/screen/grass.h"
#include <algorithm>
#include "engine/base/clock.h"

using namespace draw;

static constexpr double SIDE = 10;
static constexpr double BUDGET = 0.0015;  // seconds a frame

/// Twelve thin blades that bend outward.
static Mesh make_tuft() {
  Random r(5);
  Mesh m;
  for (int blade = 0; blade < 12; ++blade) {
    const double a = r.real(0, TAU), height = r.real(0.16, 0.42), lean = r.real(0.06, 0.26), half = r.real(0.01, 0.017), x = r.real(-0.22, 0.22), z = r.real(-0.22, 0.22);
    const vec3 out(std::cos(a), 0, std::sin(a)), side(-out.z, 0, out.x), n = normal(out * 0.6f + vec3(0, 0.8f, 0));
    const u32 first = u32(m.corners.size());
    for (int ring = 0; ring < 4; ++ring) {
      const double t = ring / 3.0;
      const vec3 middle = vec3(x, height * t, z) + out * (lean * t * t), reach = side * (half * (1 - 0.85 * t));
      if (ring == 3) { m.add(middle, n, {0.5, 1}); break; }
      m.add(middle - reach, n, {0, t}), m.add(middle + reach, n, {1, t});
    }
    for (const auto& [i, j, k] : {std::tuple(0, 1, 2), {1, 3, 2}, {2, 3, 4}, {3, 5, 4}, {4, 5, 6}}) m.triangle(first + u32(i), first + u32(j), first + u32(k));
  }
  return m;
}

/// A flower on its stem: five petals round a heart, seen from above and from the side.
static Mesh make_flower() {
  Mesh m;
  const Color green(0.10, 0.20, 0.04), heart(1.0, 0.72, 0.10);
  for (const double turn : {0.0, PI / 2}) {
    const vec3 side(0.006 * std::cos(turn), 0, 0.006 * std::sin(turn));
    const u32 a = m.add(-side, {0, 1, 0}, {0, 0}, green), b = m.add(side, {0, 1, 0}, {1, 0}, green), c = m.add(vec3(0, 0.36, 0), {0, 1, 0}, {0.5, 0.9}, green);
    m.triangle(a, b, c);
  }
  const vec3 top(0, 0.36, 0);
  for (int petal = 0; petal < 5; ++petal) {
    const double a = TAU * petal / 5;
    const auto at = [&](double turn, double far, double up) { return top + vec3(far * std::cos(a + turn), up, far * std::sin(a + turn)); };
    const u32 middle = m.add(top, {0, 1, 0}, {0, 1}, heart * 0.8), left = m.add(at(-0.5, 0.045, 0.012), {0, 1, 0}, {0, 1}), tip = m.add(at(0, 0.062, 0.004), {0, 1, 0}, {0, 1}),
              right = m.add(at(0.5, 0.045, 0.012), {0, 1, 0}, {0, 1});
    m.triangle(middle, left, tip), m.triangle(middle, tip, right);
  }
  return m;
}

Grass::Grass(Scene& scene, const World& world) : scene(scene), world(world), amount(Preset::of(1)), tuft(scene.art.shape(make_tuft(), {}, "tuft")), flower(scene.art.shape(make_flower(), {}, "flower")) {}

/// How thick grass stands at a spot, 0 to 1.
double Grass::grows(double x, double z) const {
  const Ground& g = world.ground;
  const double r = std::hypot(x, z), h = g.land_at(x, z);
  if (r > EDGE + 6 && g.lands.jungle(x, z) > 0.5 && Lands::river_distance(x, z) > 6) return 1;
  if (r < VILLAGE_R - 4 || r > EDGE + 6 || Ground::road_distance(x, z) < 2.4) return 0;
  if (h < WATER_Y + 0.5 || h > 40) return 0;
  if (std::abs(g.land_at(x + 1, z) - h) > 0.75 || std::abs(g.land_at(x, z + 1) - h) > 0.75) return 0;
  return (1 - 0.7 * g.wooded(x, z)) * (1 - 0.85 * g.region(FROST, x, z));
}

void Grass::list_cells(vec3 eye) {
  const std::pair here(cell(eye.x, SIDE), cell(eye.z, SIDE));
  if (here == at_cell) return;
  at_cell = here;
  const auto within = [&](const Square& k) { return std::max(std::abs(k.first - here.first), std::abs(k.second - here.second)) <= amount.reach; };
  std::erase_if(cells, [&](const auto& c) { return !within(c.first); });
  if (growing && !within(growing->key)) growing.reset();
  std::vector<Square> list;
  for (i64 j = -amount.reach; j <= amount.reach; ++j)
    for (i64 i = -amount.reach; i <= amount.reach; ++i)
      if (const std::pair k(here.first + i, here.second + j); !cells.contains(k) && !(growing && growing->key == k)) list.push_back(k);
  std::sort(list.begin(), list.end(), [&](const auto& a, const auto& b) {
    const auto far = [&](const auto& k) { return (k.first - here.first) * (k.first - here.first) + (k.second - here.second) * (k.second - here.second); };
    return std::pair(far(a), a) < std::pair(far(b), b);
  });
  waiting.assign(list.begin(), list.end());
}

void Grass::throw_tufts(double until) {
  const Ground& g = world.ground;
  while (seconds_now() < until) {
    if (!growing) {
      if (waiting.empty()) return;
      const auto key = waiting.front();
      waiting.pop_front();
      growing = std::make_unique<Cell>(Cell{key, Random(u64(key.first) * 0x9e3779b97f4a7c15ull ^ u64(key.second) * 0xc2b2ae3d27d4eb4full), amount.tufts, {}, {}});
    }
    Cell& c = *growing;
    for (; c.left; --c.left) {
      if (c.left % 8 == 0 && seconds_now() >= until) return;
      const double fx = c.random.real(), fz = c.random.real(), thrown = c.random.real(0.7, 1.5), yaw = c.random.real(0, TAU), shade = c.random.real();
      const double x = (double(c.key.first) + fx) * SIDE, z = (double(c.key.second) + fz) * SIDE;
      if (c.random.real() > grows(x, z)) continue;
      const double patch = 0.5 + 0.5 * g.fine_noise(1.7 * x, 1.7 * z), marsh = g.region(MARSH, x, z);
      const Color color = Color(0.82 + 0.3 * shade, 0.85 + 0.25 * patch, 0.75 + 0.3 * shade)
                              .toward({0.66, 0.46, 0.18}, 0.9 * marsh).toward({0.8, 0.78, 0.66}, 0.75 * g.region(BLIGHT, x, z)).toward({1.5, 1.6, 1.75}, 0.8 * g.region(FROST, x, z));
      // Flowers stand in patches, each of one kind.
      constexpr Color KINDS[] = {{0.86, 0.84, 0.78}, {0.90, 0.62, 0.06}, {0.72, 0.05, 0.03}, {0.20, 0.26, 0.80}, {0.62, 0.30, 0.70}};
      if (const double bloom = g.fine_noise(3.1 * x + 70, 3.1 * z); marsh < 0.1 && shade > 0.93 - 0.5 * std::max(0.0, bloom) && patch > 0.35)
        c.flowers.push_back(Copy(vec3(x, g.land_at(x, z) - 0.02, z), 0.55 + 0.4 * thrown, glm::angleAxis(float(yaw), vec3(0, 1, 0)), KINDS[size_t(2.5 + 2.49 * g.fine_noise(1.1 * x, 1.1 * z + 200))]));
      c.tufts.push_back(Copy(vec3(x, g.land_at(x, z) - 0.02, z), thrown * (0.75 + 0.7 * patch) * (1 + 0.6 * marsh), glm::angleAxis(float(yaw), vec3(0, 1, 0)), color));
    }
    auto& built = cells[c.key];
    const size_t half = c.tufts.size() / 2;
    for (const int part : {0, 1}) {  // the second half is only seen close by
      const std::vector<Copy> some(c.tufts.begin() + (part ? long(half) : 0), part ? c.tufts.end() : c.tufts.begin() + long(half));
      if (some.empty()) continue;
      built[size_t(part)] = scene.add(tuft, blades);
      built[size_t(part)].copies(some);
      if (part) built[1].range(0, 24 + SIDE / 2, 6);
    }
    if (!c.flowers.empty()) {
      built[2] = scene.add(flower, petals);
      built[2].copies(c.flowers), built[2].range(0, 32, 8);
    }
    growing.reset();
  }
}

void Grass::step(vec3 eye) {
  list_cells(eye);
  throw_tufts(seconds_now() + BUDGET);
}
void Grass::finish(vec3 eye) {
  list_cells(eye);
  throw_tufts(1e18);
}

void Grass::set(const Preset& p) {
  amount = p;
  const vec2 fade(10 * (p.reach - 1.2), 10 * (p.reach - 0.1));
  blades = Material("grass", {{"fade", fade}}), petals = Material("grass", {{"fade", fade}, {"root", vec3(0.5f)}, {"tip", vec3(0.9f)}});
  cells.clear(), waiting.clear(), growing.reset();
  at_cell = {99999, 99999};
}
