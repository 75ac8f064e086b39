#include "game/camps/camp/screen/camp_art.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/files/program.h"
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/place.h"
#include "game/land/scenery/screen/plants.h"

using draw::Material;

namespace {
constexpr float BORDER = float(raid::SIDE / 2);
constexpr const char* DECOR[] = {  // by ::Piece::sort
    "village/v_lantern", "cyber/cp_lamp", "expeditions/sg_brazier", "world/boulder_2",
    "world/stump", "subnet/sn_crate", "mioritic/mi_hotarnic", "world/fern"};
constexpr const char* GROUND[] = {"rocky_trail_diff", "rocky_trail_nor", "leafy_grass_diff", "leafy_grass_nor"};
std::string picture_file(const char* name) { return phrase("assets/world/textures/%s.jpg", name); }
constexpr i64 NEON_LAMP = 1, BRAZIER = 2, STONE = 6;
constexpr double STONE_SIZE = 0.6;

std::map<std::string, Material> neon_matter() {
  return {
      {"metal", Material("plain", {{"tint", Color(0.012, 0.014, 0.02)}, {"matter", vec4(0.38f, 0.85f, 0.5f, 0)}})},
      {"trim", Material("plain unlit shadowless", {{"tint", Color(0.13, 0.9, 1.0) * 1.6}})},
  };
}
/// A part by its size and the middle of its side view, as the neon world's plans give them.
void part(forms::Heap& heap, const char* matter, vec3 size, double x, double y) {
  heap.add(matter, forms::block(size, 0.02), forms::at({float(x), float(y) - size.y / 2, 0}));
}

draw::ShapePtr barrier(draw::Art& art) {
  return art.once("camp barrier", [](draw::Art& art) {
    forms::Heap h;
    part(h, "metal", {4.0f, 0.42f, 0.62f}, 0, 0.21);
    part(h, "trim", {3.9f, 0.06f, 0.66f}, 0, 0.45);
    part(h, "metal", {3.2f, 0.1f, 0.18f}, 0, 2.72);
    for (const double side : {-1.0, 1.0}) {
      part(h, "metal", {0.42f, 2.85f, 0.56f}, 1.78 * side, 1.42);
      part(h, "metal", {0.5f, 0.16f, 0.64f}, 1.78 * side, 2.9);
      part(h, "trim", {0.06f, 2.2f, 0.58f}, 1.58 * side, 1.6);
      part(h, "trim", {0.44f, 0.05f, 0.58f}, 1.78 * side, 2.4);
    }
    return h.shape(art, neon_matter(), "camp barrier");
  });
}
draw::ShapePtr neon_gate(draw::Art& art) {
  return art.once("camp neon gate", [](draw::Art& art) {
    forms::Heap h;
    for (const double side : {-1.0, 1.0}) {
      part(h, "metal", {0.6f, 4.4f, 0.7f}, 3 * side, 2.2);
      part(h, "trim", {0.08f, 3.6f, 0.72f}, 2.7 * side, 2.2);
    }
    part(h, "metal", {6.9f, 0.55f, 0.8f}, 0, 4.5);
    part(h, "trim", {6.0f, 0.07f, 0.84f}, 0, 4.2);
    return h.shape(art, neon_matter(), "camp neon gate");
  });
}
/// What one sees between the last trunks.
draw::ShapePtr wood_behind(draw::Art& art) {
  constexpr int STEPS = 90;
  constexpr float FAR = 74;
  Random dice(7714);
  draw::Mesh m;
  for (int i = 0; i <= STEPS; ++i) {
    const double way = i * TAU / STEPS;
    const vec3 out(float(std::sin(way)), 0, float(std::cos(way)));
    const double high = dice.real(5, 10);
    m.add(out * FAR, -out, {}, Color(0.050, 0.078, 0.034));
    m.add(out * FAR + vec3(0, float(high), 0), -out, {}, Color(0.090, 0.140, 0.061));
    if (const u32 n = u32(i) * 2; i > 0) m.quad(n - 2, n - 1, n + 1, n);
  }
  return art.shape(std::move(m), Material("plain unlit two_sided shadowless"));
}
/// A band of light that lies on the ground.
draw::ShapePtr band(draw::Art& art, const char* name, double inner, double outer) {
  return art.once(name, [=](draw::Art& art) { return art.shape(forms::turned({{float(outer), 0}, {float(inner), 0}}, 48)); });
}
}  // namespace

draw::Air CampArt::air() {
  draw::Air a = draw::noon();
  a.sun_way = {-0.38f, 0.79f, -0.49f};
  a.sun_light = vec3(1, 0.86f, 0.66f) * 5.4f;
  a.fog_thick = 0.0008f;
  a.shafts = a.corners = 0;
  return a;
}

CampArt::CampArt(draw::Scene& scene, const Layout& layout, vec3 origin, bool light)
    : scene(scene), plot(scene.add(origin)), arrivals(scene.art, plot, light, 400) {
  i64 edge = 0;
  for (const ::Piece& p : layout) if (p.what == "w") edge += p.style == 1 ? 1 : -1;
  for (const char* name : GROUND) scene.art.files.bring(picture_file(name));
  step();
  mark_edge(edge > 0, light);
  pitch_tents(light);
  grow_wood(light);
  raise_walls(layout);
  for (const ::Piece& p : layout) {
    if (p.what == "d") dress(p);
    if (p.what != "c") continue;
    const vec3 at(float(p.x), 0.06f, float(p.z));
    snares.push_back({plot.add(band(scene.art, "camp snare", 1.05, 1.2),
                               scene.art.alike("plain added unlit shadowless", {{"tint", Color(0.57, 0.2, 1.0) * 0.8}}), at),
                      origin + at});
  }
  plot.add(band(scene.art, "camp heart ring", 2.6, 2.8),
           scene.art.alike("plain unlit shadowless", {{"tint", Color(2.2, 0.4, 0.16)}}),
           {float(raid::HEART.x), 0.05f, float(raid::HEART.y)});
  plot.lamp({float(raid::HEART.x), 3, float(raid::HEART.y)}, Color(1, 0.45, 0.28) * 16, 10);
}

bool CampArt::step() {
  const auto here = [&](const char* name) { return scene.art.files.here(picture_file(name)); };
  const bool lays = !laid && std::all_of(std::begin(GROUND), std::end(GROUND), here);
  if (lays) {
    lay_ground();
    laid = true;
  }
  return arrivals.step() || lays;
}

void CampArt::lay_ground() {
  constexpr float ALL = 900;
  const auto picture = [&](const char* name, int kind) { return scene.art.picture(picture_file(name), kind); };
  const draw::ShapePtr& plain = scene.art.once("camp ground", [](draw::Art& art) { return art.shape(draw::plane(vec2(ALL))); });
  const Material& trodden = scene.art.alike("trodden", {
      {"earth", picture(GROUND[0], draw::COLOUR | draw::REPEATS)},
      {"earth_bumps", picture(GROUND[1], draw::REPEATS)},
      {"grass", picture(GROUND[2], draw::COLOUR | draw::REPEATS)},
      {"grass_bumps", picture(GROUND[3], draw::REPEATS)},
      {"plot", vec4(float(raid::SIDE / 2), ALL / 2, 1.9f, float(raid::HEART.y))},
  });
  plot.add(plain, trodden, {0, 0.02f, 0}).shadow(draw::Shadow::NONE);
}

void CampArt::raise_walls(const Layout& layout) {
  std::vector<draw::Copy> barriers, fields, palisades;
  for (const Built& wall : camps::walls(layout)) {
    const mat4 at = forms::at(vec3(wall.foot), wall.turn);
    if (wall.form == std::string_view("barrier")) {
      barriers.push_back(draw::Copy(at));
      fields.push_back(draw::Copy(at * forms::at({0, 1.58f, 0})));
    } else {
      const double turn = palisades.size() % 2 ? PI : 0;  // no two neighbours alike
      palisades.push_back(draw::Copy(forms::at(vec3(wall.foot), wall.turn + turn)));
    }
  }
  if (!palisades.empty()) arrivals.put("camps/camp_palisade", std::move(palisades));
  if (barriers.empty()) return;
  plot.add(barrier(scene.art)).copies(barriers);
  const auto& field = scene.art.once("camp field", [](draw::Art& art) { return art.shape(draw::quad({3.16f, 2.22f})); });
  plot.add(field, scene.art.alike("force_field", {})).copies(fields);
}

void CampArt::mark_edge(bool neon, bool light) {
  const float out = BORDER + 0.6f;
  for (const float f : {-1.f, 0.f, 1.f}) {
    if (f != 0) put("mioritic/mi_hotarnic", {f * BORDER, 0, -out}, 0, STONE_SIZE);  // the middle is the way in
    put("mioritic/mi_hotarnic", {f * BORDER, 0, out}, 0, STONE_SIZE);
    for (const float side : {-out, out}) put("mioritic/mi_hotarnic", {side, 0, f * BORDER}, PI / 2, STONE_SIZE);
  }

  constexpr int TREES = 46;
  Random dice(7711);
  for (int i = 0; i < TREES; ++i) {
    const double way = i * TAU / TREES + dice.real(-0.05, 0.05), far = dice.real(31, 44);
    const vec3 at(float(std::cos(way) * far), 0, float(std::sin(way) * far));
    if (at.z < -20 && std::abs(at.x) < 9) continue;  // before the way in
    const double turn = dice.real(0, TAU), size = dice.real(0.7, 1.1);
    put(std::string(i % 3 ? "marches/ex_oak" : "marches/ex_pine") + (light ? "_far" : ""), at, turn, size);
  }

  const vec3 gate(0, 0, -BORDER - 0.5f);
  if (neon) plot.add(neon_gate(scene.art), {}, gate);
  else put("mioritic/mi_poarta", gate, 0, 0.8);
  for (const float x : {-4.2f, 4.2f}) {
    put(neon ? "cyber/cp_lamp" : "village/v_lantern", {x, 0, -18.8f}, 0, neon ? 1 : 0.75);
    lamp({x, neon ? 2.f : 1.4f, -18.8f}, neon, 9);
  }
}

/// Behind the clearing's first trees the wood goes on, with bushes between the trunks.
void CampArt::grow_wood(bool light) {
  Random dice(7712);
  const auto ring = [&](int count, double from, double to, double least, double most, auto stand) {
    for (int i = 0; i < count; ++i) {
      const double way = (i + dice.real(-0.4, 0.4)) * TAU / count, far = dice.real(from, to), turn = dice.real(0, TAU), size = dice.real(least, most);
      stand(i, draw::Copy(forms::at({float(std::cos(way) * far), 0, float(std::sin(way) * far)}, turn, vec3(float(size))), {}, vec4(float(turn), 0, 0, 0)));
    }
  };
  ring(light ? 24 : 64, 48, 66, 0.8, 1.25, [&](int i, draw::Copy c) {
    arrivals.put(i % 3 == 1 ? "marches/ex_oak_far" : "marches/ex_pine_far", {c}, draw::Shadow::NONE);
  });
  wood.push_back(scene.add(scene.art.once("camp wood", wood_behind), {}));
  wood.back().hang_on(plot);
  if (light) return;
  ring(110, 42, 64, 1.8, 3.4, [&](int, draw::Copy c) { arrivals.put("world/under", {c}, draw::Shadow::NONE, "hazel"); });
  sow_grass();
}

void CampArt::sow_grass() {
  Random dice(7713);
  constexpr int TUFTS = 2600;
  constexpr double REACH = 33;
  std::vector<draw::Copy> tufts;
  for (int i = 0; i < TUFTS; ++i) {
    const double x = dice.real(-REACH, REACH), z = dice.real(-REACH, REACH), chance = dice.real();
    const double turn = dice.real(0, TAU), size = dice.real(0.7, 1.3), shade = dice.real(0.8, 1.1);
    const double out = std::max(std::abs(x), std::abs(z)) - BORDER;
    const bool trodden = std::abs(x) < 4 || length(dvec2(x, z) - raid::HEART) < 8 || std::abs(out - 2.6) < 1.9;
    if (trodden || (out < 0 && chance > 0.3)) continue;
    const mat4 at = forms::at({float(x), 0.01f, float(z)}, turn, vec3(1, out < 0 ? 0.5f : 1, 1) * float(size));
    tufts.push_back(draw::Copy(at, Color(0.125, 0.150, 0.042) * shade, vec4(0.060f, 0.078f, 0.020f, 0)));
  }
  const draw::ShapePtr& blades = scene.art.once("camp grass", [](draw::Art& art) { return meadow::shape_of(art, meadow::BLADES); });
  for (draw::Piece& p : by_square(scene, blades, tufts, 22, scene.art.alike("grass", {{"fade", vec2(34, 46)}}))) {
    p.shadow(draw::Shadow::NONE);
    p.hang_on(plot);
    wood.push_back(std::move(p));
  }
}

void CampArt::pitch_tents(bool light) {
  for (const Built& b : raid::tents(dvec3(0))) {
    const bool tall = b.size.y > 1.5;  // low things lie in the wood's shade
    if (light && b.form == std::string_view("kettle")) continue;
    const draw::Copy copy(forms::at(vec3(b.foot), b.turn, vec3(float(b.scale))));
    arrivals.put("world/camp", {copy}, tall ? draw::Shadow::CASTS : draw::Shadow::NONE, b.form);
    if (b.form != std::string_view("fire")) continue;
    plot.lamp(vec3(b.foot) + vec3(0, 0.8f, 0), Color(4.6, 1.75, 0.5), 9);
    if (!light) burn(scene, vec3(b.foot), plot);
  }
}

void CampArt::dress(const ::Piece& p) {
  const i64 sort = std::clamp<i64>(p.sort, 0, std::ssize(DECOR) - 1);
  const vec3 at(float(p.x), 0, float(p.z));
  put(DECOR[sort], at, double(p.turn) * PI / 2, sort == STONE ? STONE_SIZE : 1);
  if (sort <= BRAZIER) lamp(at + vec3(0, 1.7f, 0), sort == NEON_LAMP, 7);
}

void CampArt::lamp(vec3 at, bool neon, double reach) { plot.lamp(at, (neon ? Color(0.17, 0.79, 1.0) : Color(1.0, 0.42, 0.1)) * 8, reach); }
