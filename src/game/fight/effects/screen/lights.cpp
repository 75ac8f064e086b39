#include "game/fight/effects/screen/lights.h"
#include <algorithm>
#include "engine/draw/particles.h"
#include "game/land/ground/layers.h"
#include "game/land/ground/world.h"

namespace {
using draw::Copy;
constexpr int ORDER = draw::Material::LIGHTS;
constexpr size_t LAMPS = 24;  // of all effects together

/// Broken ground seen from above: cracks that run out from its middle, with branches. The same on every screen.
draw::PicturePtr cracks() {
  constexpr int SIZE = 256;
  constexpr double HALF = SIZE / 2.0;
  Pixels p{SIZE, SIZE, std::vector<u8>(SIZE * SIZE * 4, 0)};
  const auto fill = [&](vec2 at, double wide) {
    const int w = int(wide);
    for (int y = -w; y <= w; ++y)
      for (int x = -w; x <= w; ++x) {
        const int px = int(at.x) + x, py = int(at.y) + y;
        if (px >= 0 && py >= 0 && px < SIZE && py < SIZE && x * x + y * y <= wide * wide) p.at(px, py)[0] = 255;
      }
  };
  Random random(7);
  for (int k = 0; k < 11; ++k) {
    double way = TAU * k / 11 + random.real(-0.2, 0.2);
    const double length = random.real(0.55, 0.95) * HALF;
    vec2 at(HALF);
    for (double walked = 0; walked < length; walked += 3) {
      way += random.real(-0.45, 0.45);
      const vec2 step = vec2(float(std::cos(way)), float(std::sin(way))) * 3.f;
      for (int i = 0; i < 3; ++i) fill(at + step * (float(i) / 3), 3.2 * (1 - walked / length) + 0.6);
      at += step;
      if (random.real() >= 0.06) continue;
      const double turn = random.real(0.5, 0.9);
      double side = way + (random.real() < 0.5 ? -turn : turn);
      vec2 tip = at;
      for (int left = int(random.real(6, 14)); left > 0; --left) {
        side += random.real(-0.4, 0.4);
        tip += vec2(float(std::cos(side)), float(std::sin(side))) * 3.f;
        fill(tip, 1.5);
      }
    }
  }
  return std::make_shared<draw::Texture>(p, 0);
}

/// Added to green or brown blood would turn orange, and a shadow's violet would be lost on snow: they are laid over them.
bool laid_over(const Color& l) {
  const bool red = l.r > 0.1f && l.g < 0.07f * l.r && l.b < 0.22f * l.r, violet = l.b > 0.1f && l.g < 0.2f * l.b && l.r > 0.15f * l.b && l.r < 0.5f * l.b;
  return red || violet;
}

/// A blade of light: thick in its middle, sharp at its tips. uv: along it, and from its inner to its outer edge.
draw::Mesh crescent_mesh() {
  constexpr int STEPS = 24;
  draw::Mesh m;
  for (int i = 0; i <= STEPS; ++i) {
    const double x = double(i) / STEPS, a = mix(-1.25, 1.25, x);
    const vec3 edge(std::sin(a), 0, std::cos(a));
    m.add(edge * (1 - 0.34 * std::sin(PI * x)), {0, 1, 0}, {x, 0});
    m.add(edge, {0, 1, 0}, {x, 1});
    if (i) m.quad(u32(2 * i - 2), u32(2 * i - 1), u32(2 * i + 1), u32(2 * i));
  }
  return m;
}
}  // namespace

Batch::Batch(draw::Scene& scene, const draw::ShapePtr& shape) : thing(scene.add(shape)) {
  thing.shadow(draw::Shadow::NONE);
  for (const draw::Surface& s : shape->levels[0].surfaces) scene.art.looks.warm(s.material);  // most stand ready long before they are seen
}

void Batch::show() {
  draw::Table& table = thing.scene()->art.table;
  const int cells = int(sizeof(Copy) / sizeof(vec4)), first = all.empty() ? 0 : table.lend(int(all.size()) * cells);
  if (first) std::copy(all.begin(), all.end(), reinterpret_cast<Copy*>(table.lent(first)));
  thing.lent(first, first ? all.size() : 0, (low + high) * 0.5f, length(high - low) / 2);
  all.clear();
  low = vec3(1e9f), high = vec3(-1e9f);
}

void Radiance::Strips::show() {
  thing.strips(points, lengths);
  points.clear();
  lengths.clear();
}

Radiance::Radiance(draw::Scene& s, const World& world)
    : scene(s), world(world),
      glows(s, s.art.shape(draw::quad(), draw::Material("flare", {}, ORDER))),
      signs(s, s.art.shape(draw::plane(vec2(1), LitGround::SIDE - 1, LitGround::SIDE - 1),
                           draw::Material("sign", {{"cracks", cracks()}, {"people", s.art.picture("assets/people/trim.png")}}, ORDER))),
      deep_glows(s, s.art.shape(draw::quad(), draw::Material("flare covers", {}, ORDER))),
      deep_signs(s, s.art.shape(draw::plane(vec2(1), LitGround::SIDE - 1, LitGround::SIDE - 1),
                                draw::Material("sign covers", {{"cracks", cracks()}, {"people", s.art.picture("assets/people/trim.png")}}, ORDER))),
      columns(s, s.art.shape(draw::cone(0.7, 1, 1, 24, false), draw::Material("column", {}, ORDER))),
      crescents(s, s.art.shape(crescent_mesh(), draw::Material("crescent", {}, ORDER))),
      shells(s, s.art.shape(draw::sphere(1, 2, 32, 16), draw::Material("halo", {}, ORDER))),
      shades(s, s.art.shape(draw::plane(vec2(1)), draw::Material("shade", {}, -1))) {
  ribbons.thing = s.add(s.art.shape(draw::ribbon(MOST_POINTS - 1), draw::Material("bolt", {}, ORDER)));
  deep_ribbons.thing = s.add(s.art.shape(draw::ribbon(MOST_POINTS - 1), draw::Material("bolt covers", {}, ORDER)));
  blades.thing = s.add(s.art.shape(draw::ribbon(MOST_POINTS - 1), draw::Material("blade", {}, ORDER)));
  for (size_t i = 0; i < LAMPS; ++i) lamps.push_back(s.lamp(vec3(0), {}, 0));
}

void Radiance::show() {
  lay_signs();
  for (Batch* b : {&glows, &signs, &deep_glows, &deep_signs, &columns, &crescents, &shells, &shades}) b->show();
  for (auto& [name, b] : own) b.show();
  ribbons.show();
  deep_ribbons.show();
  blades.show();
  const size_t lit = std::min(burning.size(), LAMPS);
  std::partial_sort(burning.begin(), burning.begin() + long(lit), burning.end(), [&](const Lamp& a, const Lamp& b) {  // what lights most near the eye
    const auto worth = [&](const Lamp& l) { return (l.light.r + l.light.g + l.light.b) * l.reach / (10 + distance(l.at, scene.watched)); };
    return worth(a) > worth(b);
  });
  for (size_t i = 0; i < LAMPS; ++i) {
    if (i < lit) lamps[i].place(burning[i].at);
    lamps[i].light(i < lit ? burning[i].light : Color(), i < lit ? burning[i].reach : 0);
  }
  burning.clear();
  shaded.clear();
}

vec3 Radiance::ground(vec3 at) const {
  at.y = float(std::max(world.ground.height_at(at.x, at.z), WATER_Y));
  return at;
}
LitGround Radiance::lay(vec3 at, double half) const {
  LitGround g{ground(at), float(half), {}};
  for (int i = 0; i < LitGround::SIDE * LitGround::SIDE; ++i) {
    const vec3 from(float(i % LitGround::SIDE), 0, float(i / LitGround::SIDE));
    g.heights[size_t(i)] = ground(at + (from * (2.f / (LitGround::SIDE - 1)) - vec3(1, 0, 1)) * half).y;
  }
  return g;
}

void Radiance::glow(vec3 at, double size, Color light, double rays) {
  const double above = size > 1 ? std::max(0.02, 2 * (at.y - ground(at).y) / size) : 2;
  (laid_over(light) ? deep_glows : glows).add(Copy(at, size, {1, 0, 0, 0}, light, vec4(float(rays), at.x * 1.7f + at.z * 2.3f, float(above), 0)), size);
}
void Radiance::shade(vec3 feet, double wide) {
  constexpr dvec3 STEP(0, 0.25, 0), LEAP(0, 3, 0);
  if (dark <= 0) return;
  const Hit floor = world.solids.ray(dvec3(feet) + STEP, dvec3(feet) - LEAP, WORLD);
  if (!floor) return;
  const vec3 up(floor.normal), at = vec3(floor.point) + up * 0.03f;
  double alone = 1;  // where others' spots lie already, his own would make a black hole of them
  for (const vec4& other : shaded) alone *= std::min(1.0, double(distance(at, vec3(other))) / (0.4 * (wide + other.w)));
  shaded.emplace_back(at, wide);
  shades.add(Copy(at, wide, glm::normalize(quat(1 + up.y, up.z, 0, -up.x)), Color(1, 1, 1, dark * alone)), wide);
}
void Radiance::lamp(vec3 at, Color light, double reach) { burning.push_back({at, light, float(reach)}); }

void Radiance::sign(Sign sign, const LitGround& on, Color light, double grown, double turned, int detail) {
  laid.push_back({on, light, vec4(float(int(sign) * 4 + detail), float(grown), float(turned), 0)});
}

/// Their heights are lent room for the frame that draws them: who lays a sign after `show` is seen in the next one.
void Radiance::lay_signs() {
  draw::Table& table = scene.art.table;
  constexpr int CELLS = int(sizeof(LitGround::heights) / sizeof(vec4));
  for (Laid& l : laid) {
    const int first = table.lend(CELLS);
    if (!first) break;
    std::copy(l.on.heights.begin(), l.on.heights.end(), &table.lent(first)->x);
    l.how.w = float(first);
    (laid_over(l.light) ? deep_signs : signs).add(Copy(l.on.at, 2 * l.on.half, {1, 0, 0, 0}, l.light, l.how), 1.5 * l.on.half);
  }
  laid.clear();
}

void Radiance::column(vec3 foot, double radius, double height, Color light, double seed) {
  mat4 at(1);
  at[0].x = at[2].z = float(radius), at[1].y = float(height);
  at[3] = vec4(foot + vec3(0, float(height / 2), 0), 1);
  columns.add(Copy(at, light, vec4(float(seed), float(height), 0, 0)), height + radius);
}
void Radiance::crescent(const mat4& at, double size, Color light) { crescents.add(Copy(at, light), size); }
void Radiance::shell(const mat4& at, double reach, Color light) { shells.add(Copy(at, light), reach); }

void Radiance::join(Strips& to, std::span<const draw::StripPoint> points) {
  if (points.size() < 2) return;
  to.points.insert(to.points.end(), points.begin(), points.end());
  to.lengths.push_back(int(points.size()));
}
void Radiance::ribbon(std::span<const vec3> points, double width, Color light) {
  if (points.size() < 2) return;
  Strips& to = laid_over(light) ? deep_ribbons : ribbons;
  for (const vec3& p : points) to.points.push_back({p, width / 2, light});
  to.lengths.push_back(int(points.size()));
}

Batch& Radiance::batch(const std::string& name, const std::function<draw::ShapePtr(draw::Art&)>& make) {
  const auto found = own.find(name);
  return found != own.end() ? found->second : own.try_emplace(name, scene, make(scene.art)).first->second;
}
