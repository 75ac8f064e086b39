#include "game/trials/tower/screen/tower_look.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/tower/keep.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/masonry.h"
#include "game/land/scenery/screen/quality.h"
#include "game/land/scenery/screen/scenery.h"

using namespace draw;
using forms::about, forms::at, forms::block, forms::flat_ring, forms::light, forms::turned;

namespace {
constexpr double RISE = TowerShape::FLOOR_HEIGHT, HALO = 160;  // metres over the hall's floor
constexpr int FLOORS = TowerShape::FLOORS;
constexpr size_t GATE = 2;                                     // of the four walls, the one with the gate
constexpr double OVERHEAD = 5;                                 // what hangs gives way to an eye so near
constexpr double NEAR = 260, DEMONS_SEEN = 190;                // metres from the eye
constexpr Color FIRE{1, 0.12, 0.07};

/// Every fifth floor the light changes: ember, blood, ash, gold.
struct Mood { Color lamp, air; vec4 hot, tip; Color weave; int fires; };
const Mood MOODS[] = {
    {{1.00, 0.60, 0.40}, {0.150, 0.108, 0.092}, {3.4f, 1.5f, 0.75f, 1}, {0.9f, 0.03f, 0.05f, 1}, {1.60, 0.90, 0.90}, 4},
    {{1.00, 0.36, 0.32}, {0.150, 0.088, 0.088}, {3.2f, 0.8f, 0.55f, 1}, {0.8f, 0.01f, 0.08f, 1}, {1.70, 0.42, 0.42}, 4},
    {{0.80, 0.74, 0.72}, {0.112, 0.108, 0.114}, {2.6f, 1.9f, 1.60f, 1}, {0.5f, 0.10f, 0.10f, 1}, {0.62, 0.60, 0.64}, 2},
    {{1.00, 0.72, 0.34}, {0.160, 0.126, 0.082}, {3.5f, 2.2f, 0.80f, 1}, {1.0f, 0.22f, 0.02f, 1}, {1.80, 1.30, 0.55}, 4},
};
const Mood& mood_of(int floor) { return MOODS[std::clamp((floor - 1) / 5, 0, 3)]; }

Material iron() { return Material("plain", {{"tint", light(0x2a2526)}, {"matter", vec4(0.45f, 0.85f, 0.5f, 0)}}); }
Material shining(Color c) { return Material("plain unlit shadowless", {{"tint", c}}); }
mat4 lean(double by) { return about({0, 0, 1}, by); }

/// A strip of glyphs on a wall that looks to -z; `glyphs`: how many from its one end to the other.
void band(Mesh& m, const mat4& where, vec2 low, vec2 high, float glyphs, bool upright = false) {
  const vec3 n = vec3(where * vec4(0, 0, -1, 0));
  const auto corner = [&](float x, float y, vec2 uv) { return m.add(vec3(where * vec4(x, y, 0, 1)), n, uv); };
  const u32 a = corner(low.x, low.y, {0, 0}), b = corner(high.x, low.y, upright ? vec2(0, 1) : vec2(glyphs, 0));
  const u32 c = corner(high.x, high.y, {glyphs, 1}), d = corner(low.x, high.y, upright ? vec2(glyphs, 0) : vec2(0, 1));
  m.quad(a, d, c, b);
}

/// What is laid into the floors of a mood: a sun, a star, broken rings, a woven hem.
Mesh inlay(size_t mood) {
  Mesh m;
  const auto bar = [&](dvec2 from, dvec2 to, double wide) {
    const dvec2 side = dvec2(to.y - from.y, from.x - to.x) * (wide / 2 / length(to - from));
    u32 corners[4];
    int i = 0;
    for (const dvec2 p : {from + side, from - side, to - side, to + side}) corners[i++] = m.add({p.x, 0, p.y}, {0, 1, 0});
    m.quad(corners[0], corners[1], corners[2], corners[3]);
  };
  const auto round = [](double far, double angle) { return dvec2(std::cos(angle), std::sin(angle)) * far; };
  const auto ring = [&](double far, double wide, int gap = 0) {
    for (int i = 0; i < 48; ++i) {
      const bool broken = gap && (i * 7 + int(far * 5)) % 16 < gap;
      if (!broken) bar(round(far, i * TAU / 48), round(far, (i + 1.04) * TAU / 48), wide);
    }
  };
  switch (mood) {
    case 0:
      ring(1.9, 0.22), ring(5.6, 0.35);
      for (int i = 0; i < 16; ++i) bar(round(2.2, i * TAU / 16), round(i % 2 ? 4.0 : 5.3, i * TAU / 16), i % 2 ? 0.18 : 0.40);
      break;
    case 1:
      ring(2.4, 0.25);
      for (int i = 0; i < 8; ++i) bar(round(6.4, i * TAU / 8), round(6.4, (i + 3) * TAU / 8), 0.30);
      break;
    case 2:
      ring(2.2, 0.5, 5), ring(3.9, 0.5, 7), ring(5.6, 0.5, 9);
      break;
    default:
      for (int side = 0; side < 4; ++side)
        for (int i = 0; i < 5; ++i) {
          const dvec2 out = round(1, side * PI / 2), along(-out.y, out.x), middle = out * 6.0 + along * (2.4 * i - 4.8);
          const dvec2 tips[] = {middle + out * 0.9, middle + along * 1.05, middle - out * 0.9, middle - along * 1.05};
          for (int k = 0; k < 4; ++k) bar(tips[k], tips[(k + 1) % 4], 0.20);
        }
      ring(3.4, 0.22), ring(1.2, 0.7);
  }
  return m;
}

// ---- parts of the forecourt

using Lies = std::function<float(double x, double z)>;  // how high the land is there, over the hall's floor

/// Flags before the gate; where the land falls, also aside, short stairs lie on it.
void pave(forms::Heap& ground, const Lies& lies) {
  Random dice(12);
  for (double z = -12.6; z > -39; z -= 1.3)
    for (double x = -13.65; x < 13.7; x += 1.3) {
      const double shade = dice.real(0.8, 1.0), half_width = z > -17 ? 3.3 : z > -27 ? 14 : 6.6;
      if (std::abs(x) >= half_width) continue;
      ground.add("paved", block({1.28f, 0.5f, 1.28f}, 0.04), at({float(x), lies(x, z) - 0.45f, float(z)}), Color(1, 1, 1) * shade);
    }
  for (double z = -39.4; z > -53; z -= 0.45)
    for (int i = 0; i < 8; ++i) {
      const float x = -3.85f + 1.1f * float(i), top = lies(x, z + 0.12) + 0.04f;
      ground.add("steps", block({1.09f, 0.5f, 0.5f}, 0.03), at({x, top - 0.5f, float(z)}), Color(1, 1, 1) * dice.real(0.8, 1.0));
      const bool edged = int(std::lround((-39.4 - z) / 0.45)) % 2 == 0;
      if (edged) ground.add("edge", block({1.09f, 0.03f, 0.03f}, 0.004), at({x, top - 0.07f, float(z) - 0.26f}));
    }
}

/// Two beams that lean to each other over the gate, and the runes about it.
void frame_gate(forms::Heap& heap, Mesh& runes) {
  for (const float x : {-4.4f, 4.4f}) {
    for (const float y : {11.f, 15.7f}) heap.add("trim", block({3.5f, 0.6f, 3.5f}, 0.1), at({x, y, -18.5f}));
    const vec3 foot(x, 16, -18.5f), way = vec3(0, 23, -18.5f) - foot;
    heap.add("dark", block({2.4f, length(way) + 1, 3}, 0.12), at(foot) * lean(-std::atan2(way.x, way.y)));
    heap.add("trim", turned({{1.2f, 0}, {0.02f, 6}}, 8), at({x * 1.15f, 16.2f, -18.5f}));
    band(runes, at({x, 0, -20.03f}), {-0.45f, 1}, {0.45f, 11}, 12, true);
  }
  heap.add("trim", turned({{1.0f, 0}, {0.02f, 7}}, 8), at({0, 23.6f, -18.5f}));
  band(runes, at({0, 0, -17.12f}), {-17, 12.6f}, {17, 13.8f}, 34);
}

/// With runes on its four sides and fire on its top; `late` keeps its flames from moving as others do.
void raise_obelisk(forms::Heap& heap, Mesh& runes, std::vector<Copy>& fires, vec3 foot, float late) {
  heap.add("dark", block({1.6f, 1.2f, 1.6f}, 0.1), at(foot));
  heap.add("dark", turned({{1.0f, 0.6f}, {0.45f, 8.5f}}, 4, {}, true, PI / 4), at(foot));
  heap.add("trim", turned({{0.7f, 8.5f}, {0.9f, 9.0f}, {0.01f, 9.0f}}, 8), at(foot));
  for (int side = 0; side < 4; ++side) {
    const mat4 slope = at(foot, side * PI / 2) * at({0, 2, -0.70f}) * about({1, 0, 0}, 0.049);
    band(runes, slope, {-0.18f, 0}, {0.18f, 5.4f}, 12, true);
  }
  const vec3 top = foot + vec3(0, 9.9f, 0);
  for (const float k : {0.f, 1.f, 2.f}) {
    const vec3 flame = top + vec3(0.2 * std::sin(k * 2), -0.1 * k, 0.2 * std::cos(k * 2));
    fires.push_back(Copy(at(flame, 0, vec3(1.5f - 0.25f * k, 2.4f - 0.5f * k, 1)), {}, vec4(k + late, 0, 0, 0)));
  }
}

// ---- parts of the walls inside: `wall` leads to their foot, x along it

void add_window(Mesh& glass, const mat4& wall) {
  const vec3 n = vec3(wall * vec4(0, 0, 1, 0));
  std::vector<u32> corners;
  for (const vec2 p : {vec2(-0.36f, 0), {0.36f, 0}, {0.36f, 1.9f}, {0.22f, 2.35f}, {0, 2.65f}, {-0.22f, 2.35f}, {-0.36f, 1.9f}})
    corners.push_back(glass.add(vec3(wall * vec4(p, 0, 1)), n, p, Color(1, 1, 1) * (0.6 + 0.15 * p.y)));
  for (size_t i = 2; i < corners.size(); ++i) glass.triangle(corners[0], corners[i - 1], corners[i]);
}

void add_banner(Mesh& cloth, const mat4& wall) {
  const vec3 n = vec3(wall * vec4(0, 0, 1, 0));
  const auto corner = [&](float x, float y) { return cloth.add(vec3(wall * vec4(x, y, 0, 1)), n, {x / 1.5f, -y / 1.5f}); };
  const u32 a = corner(-0.75f, 0.35f), b = corner(0, 0), c = corner(0.75f, 0.35f), d = corner(0.75f, 3.3f), e = corner(-0.75f, 3.3f);
  cloth.triangle(a, b, c);
  cloth.quad(a, c, d, e);
}
}  // namespace

TowerLook::TowerLook(Screen& screen) : s(screen), tower(screen.main.world.ground.tower), frame(tower_frame(tower)) {
  crown();
  hang_chains();
  for (const Mood& m : MOODS) {
    airs.push_back(indoors(vec3(float(m.air.r), float(m.air.g), float(m.air.b)), {0.014f, 0.009f, 0.010f}));
    airs.back().fog_thick = 0.006f, airs.back().fog_clear = 12;
  }
  s.scenery->light->rooms.add([this](const vec3& p) -> const Air* {
    const int on = tower.floor_of(dvec3(p));
    return tower.inside(dvec3(p)) && on < FLOORS ? &airs[size_t(std::clamp((on - 1) / 5, 0, 3))] : nullptr;
  });
  s.steps[Screen::AFTER_CAMERA].add([this](double) { step(); });
}

Thing TowerLook::put(Mesh mesh, const Material& look, const mat4& where) {
  outside.push_back(s.scene.add(s.art.shape(std::move(mesh), look, "tower", false)));
  outside.back().place(frame * where);
  return outside.back();
}

/// Seen from the whole Valley: the ring of fire over the horns, and the beam that stands on it.
void TowerLook::crown() {
  Mesh halo = torus(10.5, 11.4, 48, 8);
  for (int i = 0; i < 24; ++i)
    halo.join(turned({{0.42f, 0}, {0.01f, i % 2 ? 1.5f : 2.6f}}, 5), about({0, 1, 0}, i * TAU / 24) * at({11.0f, 0.2f, 0}) * lean(-0.5));
  put(std::move(halo), Material("plain unlit shadowless unfogged", {{"tint", FIRE * 3}}), at({0, float(HALO), 0}));
  for (const auto& [low, high, strength] : {std::tuple(2.0, 3.5, 1.5), {5.0, 8.0, 0.25}}) {
    Thing beam = put(cone(high, low, 260, 24, false), Material("light_beam unfogged"), at({0, float(HALO + 130), 0}));
    beam.tint(Color(1, 0.10, 0.06) * strength);
    beam.set({"height", 260.0});
    beam.set({"rest_of", 0.3});
  }
  outside.push_back(s.scene.lamp(vec3(tower.world(0, HALO, 0)), Color(1, 0.3, 0.25) * 40, 34));
}

void TowerLook::hang_chains() {
  std::vector<Copy> links;
  Mesh blocks, rings;
  for (const auto& [x, z] : {std::pair(-1.0, 1.0), {1.0, 1.0}, {-1.0, -1.0}, {1.0, -1.0}}) {
    const dvec3 foot = tower.world(44 * x, 0, z > 0 ? 40 : -26);
    const vec3 from(15 * x, 100, 15 * z), to(44 * x, s.main.world.ground.land_at(foot.x, foot.z) + 1 - tower.base, z > 0 ? 40 : -26);
    const double run = length(to - from);
    const auto hangs = [&](double d) {
      const double k = d / run;
      return from + (to - from) * float(k) - vec3(0, 56 * k * (1 - k), 0);
    };
    for (int i = 0; i * 1.55 < run; ++i) {  // each link is turned against the last one
      const vec3 a = hangs(i * 1.55), way = normal(hangs(i * 1.55 + 0.5) - a);
      const vec3 side = normal(glm::cross(way, vec3(0, 1, 0))), up = glm::cross(side, way);
      links.push_back(Copy(mat4(vec4(i % 2 ? side : up, 0), vec4(i % 2 ? up : -side, 0), vec4(way * 1.65f, 0), vec4(a, 1))));
    }
    blocks.join(block({4, 3, 4}, 0.2), at(to - vec3(0, 2.5f, 0)));
    rings.join(flat_ring(1.5f, 1.75f, 0, 40), at(to + vec3(0, 0.52f, 0)));
  }
  Thing chains = put(torus(0.38, 0.62, 12, 6), iron());
  chains.copies(links);
  chains.shadow(Shadow::NONE);
  if (s.ui.light()) chains.range(0, 150, 20);
  put(std::move(blocks), masonry(s.art, {0.34, 0.30, 0.34}, {1.8, 0.9, 0.8, 0}));
  put(std::move(rings), shining(FIRE * 1.5)).range(0, 300, 30);
}

/// Two demons, four obelisks with fire, and between leaning beams the rose window: an eye.
void TowerLook::lay_forecourt() {
  const Lies lies = [this](double x, double z) {
    const dvec3 p = tower.world(x, 0, z);
    return float(s.main.world.ground.land_at(p.x, p.z) - tower.base);
  };
  forms::Heap heap, ground;
  Mesh runes;
  pave(ground, lies);
  frame_gate(heap, runes);
  std::vector<Copy> fires;
  const auto shine = [&](vec3 local, Color c, double reach) { forecourt.push_back(s.scene.lamp(vec3(frame * vec4(local, 1)), c, reach)); };
  shine({0, 2.5f, -14.5f}, Color(1, 0.20, 0.10) * 40, 14);  // out of the gate
  for (const float side : {-1.f, 1.f}) {
    heap.add("trim", block({4.7f, 0.5f, 4.7f}, 0.1), at({11 * side, 2.1f, -23}));
    shine({9.2f * side, 4.5f, -27.5f}, Color(1, 0.28, 0.14) * 22, 11);
    for (const float z : {-31.f, -41.f}) {
      const vec3 foot(5.2f * side, lies(5.2 * side, z), z);
      raise_obelisk(heap, runes, fires, foot, side + z);
      shine(foot + vec3(0, 10.4f, 0), Color(1, 0.30, 0.16) * 60, 16);
      shine({foot.x * 0.7f, foot.y + 1.6f, foot.z}, Color(1, 0.30, 0.18) * 7, 8);
    }
  }
  Art& art = s.art;
  const std::map<std::string, Material> looks{
      {"dark", masonry(art, {0.34, 0.30, 0.34}, {1.8, 0.9, 0.8, 0})},
      {"trim", masonry(art, {0.66, 0.52, 0.40}, {0.9, 0.45, 0.9, 0})},
      {"paved", masonry(art, {0.85, 0.78, 0.80}, {1.7, 1.7, 0.45, 0}, "masonry shadowless")},  // so they don't open before him
      {"steps", masonry(art, {1.5, 1.38, 1.42}, {2.2, 5, 0.6, 0}, "masonry shadowless")},
      {"edge", shining({0.75, 0.075, 0.03})},
  };
  const auto stand = [&](Piece p, const mat4& where = mat4(1)) {
    p.place(frame * where);
    p.range(0, NEAR, 25);
    forecourt.push_back(std::move(p));
  };
  stand(s.scene.add(heap.shape(art, looks, "forecourt")));
  stand(s.scene.add(ground.shape(art, looks, "forecourt ground")));
  forecourt.back().shadow(Shadow::NONE);
  stand(s.scene.add(art.shape(std::move(runes), Material("glyph_band"), "forecourt runes", false)));
  stand(s.scene.add(art.shape(quad({6, 6}), Material("rose_window"), "rose", false)), at({0, 18.5f, -17.25f}, PI));
  stand(s.scene.add(art.quad(), Material("cold_fire", {{"hot", MOODS[0].hot}, {"tip", MOODS[0].tip}})));
  forecourt.back().copies(fires);
  say("STATIC tower { \"sources\": %d, \"batches\": %d }", outside.size() + forecourt.size(), outside.size() + forecourt.size());
  const Spray sparks{.count = s.ui.light() ? 0 : 60, .life = 6, .vary = 0.5, .stream = true, .settled = true,
                     .from = Spray::BOX, .extent = {9, 1, 14}, .spread = 30, .speed = {0.4, 1.3}, .swirl = 0.6,
                     .size = {0.03, 0.07}, .color = {3.2, 0.7, 0.15}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 0.4, 0.3, 0}}};
  for (int i = 0; sparks.count && i < 3; ++i) s.scene.let_out(sparks, vec3(tower.world(0, 0.5 + 4 * i, -32)));
}

/// Their lord's own figure in basalt, 4.6 times as large.
bool TowerLook::raise_demons() {
  const ModelPtr body = s.art.soon("assets/warrior.glb"), lord = s.art.soon("assets/outfits/set_m_demonlord.glb");
  if (!body || !lord) return false;
  const Material basalt = masonry(s.art, {0.55, 0.48, 0.52}, {60, 60, 0.6, 0});
  for (const double side : {-1.0, 1.0}) {
    auto demon = std::make_unique<Figure>(s.scene, body, false, __FILE__);
    for (const Model::Part& part : lord->parts) demon->wear(lord, part.name);
    demon->thing.place(vec3(tower.world(11 * side, 2.55, -23)));
    demon->thing.turn(std::atan2(-TowerShape::AZ.x, -TowerShape::AZ.z) - side * 0.35);
    demon->thing.scale(4.6);
    demon->thing.wear(basalt);
    demon->play("idle", 0);
    demon->seek(0.2);
    demon->rate = 0;
    demon->advance(0);
    demons.push_back(std::move(demon));
  }
  return true;
}

// ---- inside

void TowerLook::furnish() {
  Art& art = s.art;
  const auto shape = [&](Mesh m, const Material& look) { return art.shape(std::move(m), look, "tower room", false); };
  room = s.scene.add();
  for (Thing* t : {&pillars, &lights, &cage, &altar, &throne}) *t = room.add();
  whole = pillars.add(), broken = pillars.add();

  // Each pillar holds a bowl of fire towards the middle, over everybody's head.
  flame = Material("cold_fire");
  std::vector<Copy> bowls_at, fires;
  for (const float x : {-1.f, 1.f})
    for (const float z : {-1.f, 1.f}) {
      const vec3 bowl(5.15f * x, 2.9f, 5.15f * z);
      bowls_at.push_back(Copy(at(bowl, std::atan2(x, z))));
      for (const float k : {0.f, 1.f})
        fires.push_back(Copy(at(bowl + vec3(0.08f * k, 0.75f - 0.1f * k, 0.05f * k), 0, {0.95f - 0.2f * k, 1.5f - 0.35f * k, 1}), {},
                             vec4(x + 2 * z + k, 0, 0, 0)));
      lamps.push_back(room.lamp(bowl + vec3(-0.5f * x, 0.9f, -0.5f * z), {}, 12));
    }
  Mesh bowl = turned({{0.02f, -0.3f}, {0.14f, -0.25f}, {0.42f, 0.05f}, {0.44f, 0.18f}, {0.36f, 0.16f}, {0.01f, 0.02f}}, 10);
  bowl.join(forms::tube({{0, -0.4f, 1.0f}, {0, -0.45f, 0.5f}, {0, -0.25f, 0}}, {0.06}, 6));
  bowls = room.add(shape(std::move(bowl), iron()));
  bowls.copies(bowls_at);
  flames = room.add(art.quad(), flame);
  flames.copies(fires);
  for (Thing t : {bowls, flames}) t.range(OVERHEAD, NEAR, 1.5);
  lamps.push_back(room.lamp({0, float(RISE - 1.2), 0}, {}, 22));

  const Material rune("glyph_band", {{"tint", vec4(1.0f, 0.20f, 0.10f, 1.6f)}});
  Mesh glass, cloth;
  for (int face = 0; face < 4; ++face) {
    const mat4 side = at(vec3(0), face * PI / 2);
    Mesh glyphs;
    band(glyphs, side * at({0, 0, 11.96f}), {-11.95f, 2.49f}, {11.95f, 2.71f}, 60);
    runes.push_back(room.add(shape(std::move(glyphs), rune)));
    for (const float x : {-6.f, 0.f, 6.f})
      for (const float k : {-0.42f, 0.42f}) add_window(glass, side * at({x + k, 3.0f, 11.97f}, PI));
    for (const float x : {-3.4f, 3.4f}) add_banner(cloth, side * at({x, 1.9f, 11.92f}, PI));
  }
  panes = room.add(shape(std::move(glass), shining({1.3, 0.20, 0.05})));
  weave = Material("plain", {{"color", art.picture("assets/world/textures/weave_diff.jpg")}, {"matter", vec4(0.95f, 0, 0.5f, 0.2f)}});
  banners = room.add(shape(std::move(cloth), weave));
  veil = room.add(shape(quad({3, 3.2}), Material("gate_veil", {{"tint", vec4(0.95f, 0.25f, 0.45f, 2.0f)}})));
  veil_light = room.lamp(vec3(0), Color(1, 0.25, 0.4) * 14, 7);
  const Material glimmer("plain added unlit shadowless", {{"tint", Color(0.55, 0.12, 0.18, 0.8)}});
  circle = room.add(shape(flat_ring(1.25f, 1.5f, 0, 40), glimmer), {}, vec3(0, 0.05f, 0));

  // Its pattern tells how high one has come by fives, and as many lights round the lift's shaft which of the five it is.
  for (size_t i = 0; i < std::size(MOODS); ++i) {
    const Color c = MOODS[i].lamp;
    const Material metal("plain shadowless", {{"tint", c * 0.55},
                                              {"matter", vec4(0.35f, 0.5f, 0.5f, 0)},
                                              {"glow", vec3(c.r, c.g, c.b) * 0.14f}});
    inlays.push_back(room.add(shape(inlay(i), metal), {}, vec3(0, 0.03f, 0)));
  }
  marks = room.add(shape(turned({{0.30f, 0}, {0.01f, 0.05f}}, 4, {}, false), shining({1.5, 0.42, 0.16})));

  Mesh night = cone(34, 34, 56, 32);
  dark = s.scene.add(shape(std::move(night), Material("plain unlit shadowless unfogged inside", {{"tint", Color(0.016, 0.010, 0.011)}})));
}

void TowerLook::place_models() {
  const auto model = [this](const char* name) { return s.art.soon(std::string("assets/tower/") + name + ".glb"); };
  const ModelPtr pillar = model("ti_pillar"), stump = model("ti_broken"), wheel = model("ti_chand");
  const ModelPtr prison = model("ti_cage"), table = model("ti_altar"), seat = model("ti_throne");
  if (!pillar || !stump || !wheel || !prison || !table || !seat) return;
  furnished = true;
  const auto stand = [](Thing on, const ModelPtr& what, vec3 where, double turn, vec3 size) {
    Thing t = on.add(what);
    t.place(at(where, turn, size));
    if (where.y > 0) t.range(OVERHEAD, NEAR, 1.5);
    return t;
  };
  const vec3 tall(1.3f, float(RISE / 3.2), 1.3f);
  for (const float x : {-6.5f, 6.5f})
    for (const float z : {-6.5f, 6.5f}) columns.push_back(stand(x + z > 0 ? whole : pillars, pillar, {x, 0, z}, std::atan2(x, z), tall));
  stand(broken, stump, {6.5f, 0, 6.5f}, PI / 4 + PI, tall);  // its last eye looks into the room
  const int wheels = s.ui.light() ? 2 : 4;
  for (int i = 0; i < wheels; ++i) {
    const double a = i * TAU / wheels;
    stand(lights, wheel, vec3(3.6 * std::cos(a), RISE - 2.3, 3.6 * std::sin(a)), a, vec3(0.55f));
  }
  stand(cage, prison, {7.8f, 3.4f, 0}, 0, vec3(1.1f));
  stand(altar, table, {0, 0, 10.4f}, 0, vec3(1.15f));
  stand(throne, seat, {0, 0, 9.8f}, PI, vec3(1.25f));
}

void TowerLook::move_to(int to) {
  floor = to;
  const int on = std::max(0, to);
  const Mood& mood = mood_of(on);
  const bool roof = on == FLOORS;
  room.place(frame * at({0, float(on * RISE), 0}));
  for (Thing t : {pillars, lights, bowls, flames, panes, banners}) t.show(!roof);
  if (on == 0) panes.show(false);
  for (size_t i = 0; i < inlays.size(); ++i) inlays[i].show(on > 0 && !roof && &MOODS[i] == &mood);
  std::vector<Copy> lit;
  for (int i = 0, all = (on + 4) % 5 + 1; i < all; ++i) lit.push_back(Copy(at(vec3(2.8 * std::sin(i * TAU / all), 0.04, 2.8 * std::cos(i * TAU / all)))));
  marks.copies(lit);
  marks.show(on > 0 && !roof);
  const bool fell = on > 0 && on % 5 == 0;  // where a chief stood, one of them lies about
  whole.show(!fell), broken.show(fell);
  cage.show(on % 2 == 1);
  cage.turn(1.3 * on);
  altar.show(on == 0), circle.show(on == 0);
  throne.show(roof);
  flame.set({"hot", mood.hot}), flame.set({"tip", mood.tip});
  flames.copies_shown(size_t(2 * mood.fires));
  weave.set({"tint", mood.weave});
  for (size_t i = 0; i < 4; ++i) lamps[i].light(roof || int(i) >= mood.fires ? Color() * 0 : mood.lamp * 9, 12);
  lamps[4].light(roof ? Color() * 0 : mood.lamp * 16, 22);
  if (!roof) {
    const TowerRamp ramp = TowerRamp::of(on);
    const dvec2 foot = ramp.from + ramp.way * 0.2;
    veil.place(at(vec3(foot.x, 1.6, foot.y), std::atan2(ramp.way.x, ramp.way.y)));
    veil_light.place(at(vec3(foot.x, 1.6, foot.y)));
  }
  dark.place(frame * at({0, float(on * RISE + 28 - RISE - 0.7), 0}));
  dark.show(to > 0 && !roof);
  for (Piece& p : forecourt) p.show(to <= 0 || roof);
  for (Piece& p : outside) p.show(to < 0 || roof);
  for (auto& d : demons) d->thing.show(to <= 0 || roof);
}

void TowerLook::step() {
  const vec3 eye = s.view.camera.at, feet = s.player ? s.drawn_at : s.rig.at;
  const double away = distance(dvec2(eye.x, eye.z), dvec2(TowerShape::CENTER.x, TowerShape::CENTER.z)), t = s.main.clock;
  outside[0].place(frame * at({0, float(HALO + std::sin(0.6 * t)), 0}, 0.35 * t));
  const int now = tower.inside(dvec3(feet)) ? tower.floor_of(dvec3(feet)) : -1;
  if (away > (s.ui.light() ? 140 : NEAR) && floor <= 0) return;  // who was carried off from a floor still has to leave it
  if (forecourt.empty()) lay_forecourt(), furnish();
  if (away < DEMONS_SEEN && demons.empty() && raise_demons()) floor = NOWHERE;
  if (away < DEMONS_SEEN && !furnished) place_models();
  if (now != floor) move_to(now);
  room.show(now >= 0 || away < 90);  // through the gate
  const bool shut = floor >= 0 && floor < FLOORS && !s.main.world.is_open("tower", size_t(floor));
  veil.show(shut), veil_light.show(shut);
  const dvec3 from = tower.local(dvec3(eye));
  for (size_t face = 0; face < runes.size(); ++face) {  // a wall between the eye and the room is open, and so is what hangs on it
    const double a = double(face) * PI / 2;
    runes[face].show(floor < FLOORS && !(floor <= 0 && face == GATE) && from.x * std::sin(a) + from.z * std::cos(a) < TowerShape::HALF);
  }
  const vec2 to_him(feet.x - eye.x, feet.z - eye.z);
  const float far = std::max(length(to_him), 0.1f);
  for (Thing column : columns) {  // one before him fades whole: near the eye it would hide whom he fights
    const vec2 to_it(column.at().x - eye.x, column.at().z - eye.z);
    const float beside = distance(to_it, to_him * (std::clamp(dot(to_it, to_him) / far, 0.f, std::max(far - 1.5f, 0.f)) / far));
    column.fade(0.85 * smoothstep(1.9, 1.2, beside));
  }
  s.view.camera.far = floor > 0 && floor < FLOORS ? 110 : s.picture->preset().far;  // nothing of the land is seen from there
}
