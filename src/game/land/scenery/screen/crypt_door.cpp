// The crypt's door in the western mountain: old masters' stone, and fire that gives no warmth.
#include "engine/draw/particles.h"
#include "game/land/places/crypt/cave.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/masonry.h"

using namespace draw;
using forms::at, forms::block;

/// Ropes and diamonds are what woodcarvers here put on every gate; this one is of stone.
static void rope(Mesh& m, vec3 from, vec3 to, double thick) {
  const vec3 way = to - from;
  const int count = int(length(way) / (thick * 1.15));
  const bool upright = std::abs(way.y) > std::abs(way.x);
  for (int i = 0; i < count; ++i) {
    const mat4 lean = glm::mat4_cast(glm::angleAxis(upright ? 0.6f : 0.97f, vec3(0, 0, 1)));
    const mat4 lies = at(from + way * ((i + 0.5) / count)) * lean * at({0, float(-0.75 * thick), 0});
    m.join(block({float(thick * 1.05), float(thick * 1.5), float(thick)}, 0.28 * thick), lies);
  }
}
static void diamond(Mesh& m, vec3 middle, double size, Color color = {}) {
  const mat4 turned = at(middle) * glm::mat4_cast(glm::angleAxis(float(PI / 4), vec3(0, 0, 1)));
  m.join(block({float(size), float(size), 0.16f}, 0.05), turned * at({0, float(-size / 2), 0}), color);
  m.join(block({float(size * 0.42), float(size * 0.42), 0.26f}, 0.05), turned * at({0, float(-size * 0.21), 0}), color);
}

static Mesh jamb() {  // 1.7 × 7 × 2.1 m, its front to +z
  Mesh m = block({1.7f, 0.95f, 1.6f}, 0.07, {}, 0.55);
  m.join(block({1.56f, 0.22f, 1.46f}, 0.06), at({0, 0.95f, 0}));
  for (int i = 0; i < 3; ++i) m.join(block({1.32f, 1.52f, 1.2f}, 0.04), at({0, 1.17f + 1.54f * float(i), -0.06f}));
  for (const float x : {-0.55f, 0.55f}) rope(m, {x, 1.2f, 0.56f}, {x, 5.76f, 0.56f}, 0.17);
  for (int i = 0; i < 6; ++i) diamond(m, {0, 1.60f + 0.76f * float(i), 0.56f}, 0.42);
  m.join(block({1.5f, 0.26f, 1.4f}, 0.06), at({0, 5.79f, 0}));
  m.join(block({1.7f, 0.5f, 1.6f}, 0.08), at({0, 6.05f, 0}));
  m.join(block({1.56f, 0.45f, 1.46f}, 0.05), at({0, 6.55f, 0}));
  m.join(block({1.7f, 7, 0.9f}, 0.02), at({0, 0, -0.85f}));  // into the rock, up to the tunnel's walls
  Mesh placed;
  placed.join(m, at({0, 0, 0.25f}));
  return placed;
}

static Mesh lintel() {  // 9.8 × 1.6 × 1.7 m
  Mesh m = block({9.8f, 1.6f, 1.5f}, 0.09, {}, 0.8);
  for (const float y : {0.16f, 1.44f}) rope(m, {-4.75f, y, 0.76f}, {4.75f, y, 0.76f}, 0.17);
  for (int i = -5; i <= 5; ++i)
    if (std::abs(i) > 1) diamond(m, {0.82f * float(i), 0.8f, 0.76f}, 0.50);
  m.join(block({10.3f, 0.3f, 1.9f}, 0.08), at({0, 1.6f, 0}));
  // The sun that has set: a dark disc with twelve rays.
  const mat4 to_front = at({0, 1.0f, 0.66f}) * glm::mat4_cast(glm::angleAxis(float(PI / 2), vec3(1, 0, 0)));
  m.join(forms::turned({{1.02f, 0}, {1.02f, 0.26f}, {0.9f, 0.32f}, {0.01f, 0.32f}}, 24), to_front);
  m.join(forms::turned({{0.42f, 0.2f}, {0.42f, 0.42f}, {0.30f, 0.50f}, {0.01f, 0.50f}}, 16, {0.25, 0.25, 0.28}), to_front);
  for (int i = 0; i < 12; ++i) {
    const mat4 turned = glm::mat4_cast(glm::angleAxis(float(i * TAU / 12), vec3(0, 0, 1)));
    m.join(block({0.13f, 0.42f, 0.16f}, 0.04), at({0, 1.0f, 1.0f}) * turned * at({0, 0.46f, 0}));
  }
  return m;
}

static Mesh bowl() {  // 1.1 m wide, 1.34 m high
  Mesh m = forms::turned({{0.42f, 0}, {0.42f, 0.12f}, {0.12f, 0.24f}, {0.10f, 0.80f}, {0.20f, 0.92f},
                          {0.52f, 1.14f}, {0.54f, 1.33f}, {0.46f, 1.33f}, {0.40f, 1.16f}, {0.01f, 1.16f}}, 10);
  const mat4 leans = glm::mat4_cast(glm::angleAxis(-0.35f, vec3(1, 0, 0)));
  for (int i = 0; i < 4; ++i) {
    const double way = i * PI / 2;
    m.join(block({0.07f, 0.46f, 0.07f}, 0.01), at(vec3(std::sin(way) * 0.34, 0.78, std::cos(way) * 0.34), way) * leans);
  }
  return m;
}

Pieces place_crypt_door(Scene& scene, const World& world) {
  Art& art = scene.art;
  const Material stone = masonry(art, {0.62, 0.60, 0.56}, {30, 30, 0.85f, 0});
  const Material iron("plain", {{"tint", forms::light(0x26282e)}, {"matter", vec4(0.45f, 0.8f, 0.5f, 0)}});
  const std::vector<Built> rows = crypt_door(world.ground);
  std::vector<Art::Placed> all;
  std::vector<Copy> flames;
  Pieces pieces;
  for (const Built& b : rows) {
    const std::string_view form = b.form;
    const ShapePtr shape = art.shape(form == "jamb" ? jamb() : form == "lintel" ? lintel() : bowl(), form == "bowl" ? iron : stone);
    all.push_back({shape, at(vec3(b.foot), b.turn, vec3(float(b.scale))), {}});
    if (form != "bowl") continue;
    const vec3 fire = vec3(b.foot) + vec3(0, 1.45f, 0);
    flames.push_back(Copy(at(fire + vec3(0, 1.05f, 0), 0, {1.3f, 2.2f, 1}), {}, vec4(float(flames.size()), 0, 0, 0)));
    flames.push_back(Copy(at(fire + vec3(0.1f, 0.8f, 0.15f), 0, {0.9f, 1.5f, 1}), {}, vec4(float(flames.size()) * 1.7f, 0, 0, 0)));
    pieces.push_back(scene.lamp(fire + vec3(0.6f, 0.7f, 0), Color(0.22, 0.50, 1.0) * 16, 11));
  }
  pieces.push_back(scene.add(art.joined(all, "crypt door")));
  pieces.back().range(0, 400, 20);
  pieces.push_back(scene.add(art.quad(), Material("cold_fire")));
  pieces.back().copies(flames);
  pieces.back().range(0, 250, 20);
  return pieces;
}
