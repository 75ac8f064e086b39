#include "game/land/scenery/screen/crypt_halls.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/land/places/crypt/cave.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/masonry.h"

using namespace draw;
using forms::at, forms::block;

namespace {
constexpr float H = CryptShape::H, DOOR = CryptShape::DOOR, MOUTH = CryptShape::MOUTH_Z;
constexpr Color COLD{0.22, 0.50, 1.0};
constexpr double FIRE = 14;
constexpr auto TUNNEL = std::size(CryptShape::FLOORS) - 1;

/// Flat ground, or a vault seen from below.
void lay(Mesh& m, const CryptShape::Floor& f, float y) {
  const float x0 = float(f.x0), x1 = float(f.x1), z0 = float(f.z0), z1 = float(f.z1);
  const vec3 up(0, y > 0 ? -1 : 1, 0);
  const auto corner = [&](float x, float z) { return m.add({x, y, z}, up, {x, z}); };
  const u32 a = corner(x0, z0), b = corner(x0, z1), c = corner(x1, z1), d = corner(x1, z0);
  if (y > 0) m.quad(a, d, c, b);
  else m.quad(a, b, c, d);
}

/// From floor to vault; whoever goes from a to b has the room on his right. Its foot and head lie in shade.
void wall(Mesh& m, vec2 a, vec2 b) {
  const vec2 way = b - a;
  const float far = length(way);
  if (far < 0.01f) return;
  const vec3 out(-way.y / far, 0, way.x / far);
  constexpr struct { float y, lit; } ROWS[] = {{0, 0.35f}, {0.7f, 1}, {H - 1.6f, 1}, {H, 0.45f}};
  const float from = std::abs(way.x) > std::abs(way.y) ? a.x : a.y, to = std::abs(way.x) > std::abs(way.y) ? b.x : b.y;
  u32 below[2] = {};
  for (const auto& [y, lit] : ROWS) {
    const Color shade = Color(1, 1, 1) * (0.6 + 0.4 * lit);
    const u32 here[] = {m.add({a.x, y, a.y}, out, {from, y}, shade, lit), m.add({b.x, y, b.y}, out, {to, y}, shade, lit)};
    if (y > 0) m.quad(below[0], below[1], here[1], here[0]);
    std::copy_n(here, 2, below);
  }
}

/// The four sides of a room, open to the rooms beside it.
void walls(Mesh& m, const CryptShape::Floor& room) {
  const auto side = [&](bool along_x, double place, double from, double to, bool turned) {
    double low = to, high = to;  // of the opening
    for (const CryptShape::Floor& f : CryptShape::FLOORS) {
      const auto [near, far, a, b] = along_x ? std::tuple(f.z0, f.z1, f.x0, f.x1) : std::tuple(f.x0, f.x1, f.z0, f.z1);
      if (&f != &room && (near == place || far == place) && a < to && b > from) low = std::max(from, a), high = std::min(to, b);
    }
    if (place == MOUTH) return;
    for (const auto& [p, q] : {std::pair(from, low), std::pair(high, to)}) {
      const vec2 a = along_x ? vec2(p, place) : vec2(place, p), b = along_x ? vec2(q, place) : vec2(place, q);
      turned ? wall(m, b, a) : wall(m, a, b);
    }
  };
  side(true, room.z0, room.x0, room.x1, false);
  side(true, room.z1, room.x0, room.x1, true);
  side(false, room.x0, room.z0, room.z1, true);
  side(false, room.x1, room.z0, room.z1, false);
}

Air within() {
  Air a = indoors({0.020f, 0.026f, 0.046f}, {0.008f, 0.014f, 0.030f});
  a.fog_thick = 0.010f, a.fog_height = 30, a.fog_clear = 4, a.fog_sun = 0;
  a.mist = 0.030f, a.mist_height = 0.9f;
  a.exposure = 1.55f, a.glow = 0.16f, a.contrast = 1.2f, a.saturation = 1.08f;
  a.dark_tint = {0.92f, 0.98f, 1.14f}, a.light_tint = {1.04f, 1, 0.97f};
  return a;
}
}  // namespace

CryptHalls::CryptHalls(Scene& scene, const World& world, Daylight& light)
    : scene(scene), world(world),
      frame(vec4(0, 0, 1, 0), vec4(0, 1, 0, 0), vec4(-1, 0, 0, 0), vec4(vec3(world.ground.crypt.world(0, 0, 0)), 1)), air(within()) {
  air.mist_foot = air.fog_foot = float(world.ground.crypt.floor);
  light.rooms.add([this](const vec3& p) {
    const CryptShape& crypt = this->world.ground.crypt;
    const bool within = crypt.in_cave(p.x, p.z) && crypt.local(dvec3(p)).z > MOUTH + 2;  // it is day until one is in the tunnel
    return within && p.y < crypt.floor + H + 1 ? &air : nullptr;
  });
  halls = scene.add();
  halls.place(frame);
  dig_tunnel();
  raise_walls();
  carve();
  bury();
  light_fires();
  hang_veils();
  step(vec3(0));
}

void CryptHalls::dig_tunnel() {
  const std::string rock = "assets/world/textures/rock_face_03";
  const CryptShape::Floor& f = CryptShape::FLOORS[TUNNEL];
  Mesh m;
  walls(m, f);
  lay(m, f, 0), lay(m, f, H);
  for (Corner& c : m.corners) {
    c.uv = c.uv / 2.6f;
    if (c.place.z < MOUTH + 0.1f) c.place.z -= 0.4f;  // its rim lies behind the door's stones
    c.place.x *= 1.006f, c.place.y *= 1.004f;
  }
  // Its own x leads into the mountain, so that the day comes in at one end.
  const mat4 into = at({0, 0, (MOUTH - 12) / 2}, -PI / 2);
  Mesh turned;
  turned.join(m, glm::inverse(into));
  const PicturePtr color = scene.art.picture(rock + "_diff.jpg"), bumps = scene.art.picture(rock + "_nor.jpg", REPEATS);
  tunnel = scene.add(scene.art.shape(std::move(turned), Material("hewn", {{"color", color}, {"bumps", bumps}}), "crypt tunnel"));
  tunnel.place(frame * into);
  tunnel.set({"day", vec2(0.22f, 0.0f)});
  const Material night("plain unlit two_sided shadowless", {{"tint", Color(0.0003, 0.0006, 0.0015)}});
  dark = scene.add(scene.art.shape(quad({2 * DOOR + 0.4f, H + 0.4f}), night, "dark"));
  dark.place(frame * at({0, H / 2, -12.02f}));
}

void CryptHalls::raise_walls() {
  Mesh sides, floor, vault;
  for (size_t i = 0; i < TUNNEL; ++i) walls(sides, CryptShape::FLOORS[i]), lay(floor, CryptShape::FLOORS[i], 0), lay(vault, CryptShape::FLOORS[i], H);
  Art& art = scene.art;
  // Without a shadow: only what throws one opens before the character, and behind the walls lies nothing.
  halls.add(art.shape(std::move(sides), masonry(art, {0.50, 0.52, 0.58}, {1.5, 0.72, 0.85, 0}, "masonry shadowless"), "crypt walls"));
  halls.add(art.shape(std::move(floor), masonry(art, {0.42, 0.44, 0.50}, {1.3, 1.3, 0.22, 0}), "crypt floor"));
  halls.add(art.shape(std::move(vault), Material("fresco", {{"rock", art.picture("assets/world/textures/rock_face_03_diff.jpg")}}), "crypt vault"));
}

void CryptHalls::carve() {
  Art& art = scene.art;
  forms::Heap heap;
  // Ribs of twelve stones spring from column to column and carry the vault. One has lost some.
  const auto rib = [&](vec3 a, vec3 b, bool broken = false) {
    const vec3 way = b - a;
    const double turn = facing(way);
    for (int k = 0; k < 12; ++k) {
      if (broken && k > 3 && k < 8) continue;
      const auto p = [&](int i) {
        const double t = i / 12.0;
        return a + way * float(t) + vec3(0, 5.35 + 1.55 * std::pow(std::sin(PI * t), 0.55), 0);
      };
      const vec3 from = p(k), to = p(k + 1), step = to - from;
      const Color stone = k % 2 ? Color(0.95, 0.55, 0.30) : Color(0.85, 0.80, 0.66);
      const mat4 lies = glm::rotate(at((from + to) * 0.5f, turn), -std::asin(normal(step).y), vec3(1, 0, 0));
      heap.add("carved", block({0.60f, 0.42f, length(step) + 0.06f}, 0.05, stone), lies);
    }
  };
  for (const CryptShape::Hall& hall : CryptShape::HALLS) {
    const float x = float(hall.centre), l = float(hall.half_length), w = float(hall.half_width), r = w > 12 ? 9.5f : 6;
    for (const float side : {-r, r})
      for (const auto& [a, b] : {std::pair(-1.f, -r / l), {-r / l, r / l}, {r / l, 1.f}}) {
        rib({x + a * l, 0, side}, {x + b * l, 0, side});
        rib({x + side, 0, a * w}, {x + side, 0, b * w}, x == 0 && side > 0 && a > -1 && b < 1);
      }
  }
  // What it lost broke into the floor: nobody stumbles over five centimetres.
  const Color pale(0.85, 0.80, 0.66), red(0.95, 0.55, 0.30);
  const Mesh crack = forms::turned({{0.66f, 0.008f}, {0.01f, 0.008f}}, 7, Color(0.07, 0.07, 0.09));
  int stones = 0;
  for (const auto& [x, z, turn, tilt] : {std::tuple(5.9, -2.3, 0.35, 1.6), {6.6, -1.0, -0.6, -1.4}, {5.6, 0.1, 1.2, 1.5}, {6.3, 1.7, 0.1, -1.6}}) {
    heap.add("carved", crack, at({x, 0, z}, turn + 0.2 * stones, {0.85f, 1, 1.15f}));
    const mat4 lies = glm::rotate(at({x, -0.18, z}, turn), float(tilt * PI / 180), vec3(1, 0, 0.6f));
    heap.add("carved", block({0.60f, 0.42f, 1.05f}, 0.05, stones++ % 2 ? red : pale), lies);
  }
  for (int i = 0; i < 40; ++i) {
    const double a = 2.4 * i, far = 0.5 + 0.05 * i, size = 0.07 + 0.06 * (i * 5 % 4);
    const mat4 lies = at({6 + 0.6 * far * std::cos(a), 0.015, -0.3 + 1.4 * far * std::sin(a)}, a);
    heap.add("carved", block({float(size), 0.05f, float(0.7 * size)}, 0.012, i % 3 ? pale : red), lies);
  }
  // A runner leads to the throne, and a ring of light lies round the warden's post.
  const float middle = float(CryptShape::HALLS[2].centre);
  heap.add("weave", block({27, 0.02f, 2.6f}, 0.005), at({middle - 2, 0, 0}));
  for (const float z : {-1.24f, 1.24f}) heap.add("gold", block({27, 0.022f, 0.06f}, 0.002), at({middle - 2, 0, z}));
  const Material carved = masonry(art, {0.78, 0.78, 0.82}, {30, 30, 0.8, 0});
  const Material gold("plain", {{"tint", forms::light(0xc99b52)}, {"matter", vec4(0.5f, 0.6f, 0.5f, 0)}});
  const Material weave("plain", {{"color", art.picture("assets/world/textures/weave_diff.jpg")},
                                 {"tint", forms::light(0x8c1f24, 1.6)},
                                 {"matter", vec4(0.95f, 0, 0.5f, 0)},
                                 {"spread", vec4(0, 0, 0.8f, 0.8f)}});
  halls.add(heap.shape(art, {{"carved", carved}, {"gold", gold}, {"weave", weave}}, "crypt ribs"));
  Mesh lines = forms::turned({{7.0f, 0.03f}, {6.6f, 0.03f}}, 72, {}, false);
  for (int i = 0; i < 24; ++i) {
    const double way = i * TAU / 24;
    const vec3 foot(std::cos(way) * 6.05, 0.03, std::sin(way) * 6.05);
    lines.join(block({0.07f, 0.01f, 0.62f}, 0.002), at(foot, -way + PI / 2 + (i % 2 ? 0.7 : -0.7)));
  }
  const Material blue("plain added unlit shadowless two_sided", {{"tint", Color(0.06, 0.22, 0.95)}});
  ring = halls.add(art.shape(std::move(lines), blue, "warden's ring"), {}, {middle, 0, 0});
}

void CryptHalls::bury() {
  Art& art = scene.art;
  std::map<std::string_view, std::vector<Copy>> copies;
  const mat4 home = glm::inverse(frame);
  std::vector<Copy> candles;
  for (const auto& rows : {crypt_things(world.ground), crypt_columns(world.ground)})
    for (const Built& b : rows) {
      const vec3 foot(b.foot.x, world.ground.crypt.floor, b.foot.z), size = b.body == Built::ROUND ? vec3(1.4f, H / 4.8f, 1.4f) : vec3(float(b.scale));
      const mat4 there = home * at(foot, b.turn, size);
      copies[b.form].push_back(Copy(there));
      if (std::string_view(b.form) != "cr_tomb") continue;
      for (const vec3& wick : {vec3(-0.72f, 1.10f, 0.50f), {-0.60f, 1.01f, 0.56f}, {-0.50f, 1.05f, 0.48f}, {0.70f, 1.13f, 0.46f}})
        candles.push_back(Copy(at(vec3(there * vec4(wick, 1)), 0, {0.07f, 0.15f, 0.07f}), {}, vec4(float(candles.size()), 0, 0, 0)));
      halls.lamp(vec3(there * vec4(0, 1.3f, 1.2f, 1)), Color(1.0, 0.50, 0.18) * 2.6, 4.5);
    }
  for (const double z : {-7.5, 7.5})  // in the second hall, beside its doors
    for (const auto& [wall, turn] : {std::pair(18.02, PI / 2), {41.98, -PI / 2}}) copies["cr_shields"].push_back(Copy(at({wall, 2.5, z}, turn, vec3(1.3f))));
  for (const auto& [form, all] : copies) halls.add(art.model("assets/crypt/" + std::string(form) + ".glb")->shape(std::string(form))).copies(all);
  halls.add(art.quad(), Material("fire")).copies(candles);

  std::vector<Copy> bones;
  for (const CryptShape::Hall& hall : CryptShape::HALLS)
    for (const double side : {-1.0, 1.0})
      for (const double f : hall.half_width > 12 ? std::vector<double>{-0.55, 0, 0.55} : std::vector<double>{-0.38, 0.38})
        bones.push_back(Copy(at(vec3(hall.centre + f * hall.half_length, 2.6, side * (hall.half_width - 0.03)), side < 0 ? 0 : PI)));
  const Material ossuary("plain", {{"color", art.picture("assets/crypt/ossuary_diff.jpg")},
                                   {"bumps", art.picture("assets/crypt/ossuary_nor.jpg", 0)},
                                   {"tint", Color(0.5, 0.5, 0.52)},
                                   {"matter", vec4(0.9f, 0, 0.5f, 0)}});
  halls.add(art.shape(quad({3.2f, 4.6f}), ossuary, "ossuary")).copies(bones);
}

void CryptHalls::light_fires() {
  std::vector<Copy> flames;
  const mat4 home = glm::inverse(frame);
  for (const Built& b : crypt_things(world.ground)) {
    if (std::string_view(b.form) != "cr_brazier") continue;
    const vec3 p = vec3(home * vec4(vec3(b.foot.x, world.ground.crypt.floor, b.foot.z), 1));
    const float seed = float(flames.size());
    flames.push_back(Copy(at(p + vec3(0, 2.45f, 0), 0, {1.3f, 2.1f, 1}), {}, vec4(seed, 0, 0, 0)));
    flames.push_back(Copy(at(p + vec3(0.18f, 2.20f, 0.1f), 0, {0.9f, 1.5f, 1}), {}, vec4(seed * 1.7f, 0, 0, 0)));
    scene.let_out({.count = 26, .life = 0.9, .stream = true, .settled = true,
                   .from = Spray::BALL, .extent = vec3(0.22f), .spread = 12, .speed = {0.3, 0.8}, .pull = {0, 1.2f, 0},
                   .size = {0.05, 0.09}, .sizes = {1, 0},
                   .color = {0.9, 1.6, 3.0}, .colors = {{1, 1, 1, 1}, {0.3, 0.5, 1.4, 0}}}, p + vec3(0, 1.9f, 0), halls);
    fires.push_back(halls.lamp(p + vec3(0, 2.5f, p.z > 0 ? -1.5f : 1.5f), COLD * FIRE, 14));
  }
  halls.add(scene.art.quad(), Material("cold_fire")).copies(flames);
  for (const float x : {15.f, 45.f}) halls.lamp({x, H - 1.2f, 0}, COLD * 9, 9);
  for (const int i : {0, 1}) halls.lamp({float(CryptShape::HALLS[i].centre), 5.4f, 0}, Color(0.5, 0.7, 1.0) * 26, 13);  // where one fights, far from all fires
  halls.lamp({float(CryptShape::HALLS[2].centre), 0.7f, 0}, Color(0.3, 0.6, 1.0) * 12, 9);
  halls.lamp({77, 5.2f, 0}, Color(0.35, 0.62, 1.0) * 20, 11);
}

void CryptHalls::hang_veils() {
  const ShapePtr veil = scene.art.shape(quad({2 * DOOR, H}), Material("gate_veil", {{"tint", vec4(0.10f, 0.26f, 1.0f, 0.55f)}}), "veil");
  for (const auto& [place, turn] : {std::pair(vec3(12.5f, H / 2, 0), PI / 2), {vec3(42.5f, H / 2, 0), PI / 2}, {vec3(0, H / 2, -12.5f), 0.0}}) {
    veils.push_back(scene.add(veil));
    veils.back().place(frame * at(place, turn));
    veils.back().lamp(vec3(0), COLD * 8, 8);
  }
}

void CryptHalls::step(vec3 middle) {
  const CryptShape& cave = world.ground.crypt;
  const dvec3 p = cave.local(dvec3(middle));
  const bool in = cave.level_here(middle.x, middle.z) && p.y < H + 1;
  const double deep = !in ? 0 : std::abs(p.x) > DOOR + 1 ? 1 : smoothstep(MOUTH - 1, -14, p.z);
  halls.show(deep > 0);
  dark.show(deep < 1);
  dark.fade(deep);
  for (size_t i = 0; i < veils.size(); ++i) veils[i].show(!world.is_open("crypt", i) && (i == 2 || in));
  if (deep <= 0) return;
  ring.turn(scene.time * 0.05);
  for (size_t i = 0; i < fires.size(); ++i) {  // they breathe, each in its own time
    const double t = scene.time + 7.3 * double(i);
    fires[i].light(COLD * (FIRE * (1 + 0.14 * std::sin(2.3 * t) * std::sin(1.1 * t + 1) + 0.06 * std::sin(9.7 * t))), 14);
  }
}
