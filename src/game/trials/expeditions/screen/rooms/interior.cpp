#include "game/trials/expeditions/screen/rooms/interior.h"
#include "engine/base/clock.h"
#include "game/land/scenery/screen/masonry.h"
#include "game/trials/expeditions/screen/run_seen.h"

using namespace draw;
using forms::about, forms::at, forms::block;

namespace {
/// A flat side of a room, from one of its corners; its rims lie in shade. `way` and `up` lead to its other corners, its front is where
/// their cross product looks. uv are metres. Behind it is its outer side, which keeps the sun out: `grown` tells by how much it reaches
/// past the corner, past the end of its way, under its foot and over its head, to meet the next one.
void side(Mesh& m, vec3 corner, vec3 way, vec3 up, vec4 grown = vec4(1), float rim = 1.6f, double shade = 0.45) {
  const float wide = length(way), tall = length(up);
  if (wide < 0.01f || tall < 0.01f) return;
  const vec3 out = normal(cross(way, up)), a = way / wide, b = up / tall;
  const vec2 from(dot(corner, glm::abs(a)), dot(corner, glm::abs(b))), turned(dot(a, glm::abs(a)), dot(b, glm::abs(b)));
  const auto steps = [rim](float whole) { return std::array{0.f, std::min(rim, whole * 0.4f), whole - std::min(rim, whole * 0.4f), whole}; };
  const auto x = steps(wide), y = steps(tall);
  const u32 first = u32(m.corners.size());
  for (int j = 0; j < 4; ++j)
    for (int i = 0; i < 4; ++i) {
      const bool at_rim = i == 0 || i == 3 || j == 0 || j == 3;
      const vec2 p(x[size_t(i)], y[size_t(j)]);
      m.add(corner + a * p.x + b * p.y, out, from + turned * p, Color(1, 1, 1) * (at_rim ? 0.75 : 1), at_rim ? shade : 1);
    }
  for (u32 j = 0; j < 3; ++j)
    for (u32 i = 0; i < 3; ++i) m.quad(first + 4 * j + i, first + 4 * j + i + 1, first + 4 * j + i + 5, first + 4 * j + i + 4);
  const u32 outer = u32(m.corners.size());
  for (const vec2 p : {vec2(-grown.x, -grown.z), {-grown.x, tall + grown.w}, {wide + grown.y, tall + grown.w}, {wide + grown.y, -grown.z}})
    m.add(corner + a * p.x + b * p.y - out * 0.9f, -out, p);
  m.quad(outer, outer + 1, outer + 2, outer + 3);
}

struct Theme {
  void (*furnish)(Interior&);
  std::vector<const char*> textures;  // that it wears
};
const Theme THEMES[] = {  // in the order of EXPEDITIONS
    {furnish_subnet, {"concrete", "plaster"}}, {furnish_factory, {"plaster", "concrete"}}, {furnish_citadel, {"weave"}},
    {furnish_sanctuary, {"leafy_grass", "rocky_trail"}}, {furnish_school, {}}, {furnish_temple, {"bark", "leafy_grass"}}};
std::string texture(const char* name, const char* what) { return phrase("assets/world/textures/%s_%s.jpg", name, what); }
}  // namespace

Interior::Interior(Screen& screen, int expedition)
    : s(screen), art(screen.art), expedition(expedition), rooms(EXPEDITIONS[expedition].rooms), all(screen.scene.add()), models(art, all, screen.ui.light()) {
  for (Air& a : airs) a = indoors(vec3(0.01f), vec3(0));
  for (const char* name : THEMES[expedition].textures) for (const char* what : {"diff", "nor"}) pictures.push_back(texture(name, what));
}

void Interior::furnish() {
  furnished = true;
  for (const Prop& p : props(expedition)) {
    const std::string_view name = p.form ? p.form : "";
    models.put(p, name == "ie_tree" || name == "ie_cliff" ? Shadow::NONE : Shadow::CASTS);  // the lime throws none, and cliffs stand before walls
  }
  THEMES[expedition].furnish(*this);
  for (forms::Heap& h : heaps)
    if (!h.meshes.empty()) all.add(h.shape(art, looks, "expedition's room"));
  for (forms::Heap& h : walls) all.add(h.shape(art, looks, "expedition's walls")).keep_shut();
  for (int i = 0; i < 3; ++i) devices[i] = lamp({rooms[i].x - 8, 3, 9.3}, {}, 14);
  chest = lamp({rooms[2].x + 14, 2.4, 0}, {}, 10);
  for (int i = 0; i < 3; ++i) suns[i] = airs[i].sun_light;
  held.clear();
}

void Interior::stand_in(int to) {
  if (std::exchange(slot, to) != to) all.place(vec3(expeditions::origin(to)));
}

int Interior::room_at(double x) const {
  int room = 0;
  while (room < 2 && x > corridor(room)) ++room;
  return room;
}

void Interior::add(const std::string& look, const Mesh& mesh, const mat4& where, Color tint) { heaps[room_at(where[3].x)].add(look, mesh, where, tint); }

void Interior::raise(int i, const Walls& w) {
  const auto& r = rooms[i];
  const float x0 = float(r.west()), x1 = float(r.east()), z = float(r.half_depth), wide = x1 - x0, h = float(w.height);
  auto& m = walls[i].meshes;
  side(m[w.floor], {x0, 0, z}, {wide, 0, 0}, {0, 0, -2 * z}, vec4(0), 2.2f, 0.5);
  if (w.ceiling) {
    const vec4 hole = w.hole + vec4(r.x, 0, r.x, 0);
    const auto ceil = [&](float from_x, float from_z, float to_x, float to_z, vec4 grown) {
      side(m[w.ceiling], {from_x, HIGH, from_z}, {to_x - from_x, 0, 0}, {0, 0, to_z - from_z}, grown, w.hole == vec4(0) ? 1.6f : 0.1f);
    };
    if (w.hole == vec4(0)) {
      ceil(x0, -z, x1, z, vec4(1));
    } else {
      ceil(x0, -z, hole.x, z, {1, 0, 1, 1});
      ceil(hole.z, -z, x1, z, {0, 1, 1, 1});
      ceil(hole.x, -z, hole.z, hole.y, {0, 0, 1, 0});
      ceil(hole.x, hole.w, hole.z, z, {0, 0, 0, 1});
    }
  }
  side(m[w.walls], {x0, 0, -z}, {wide, 0, 0}, {0, h, 0});
  side(m[w.walls], {x1, 0, z}, {-wide, 0, 0}, {0, h, 0});
  for (const bool east : {false, true}) {
    const auto piece = [&](float from, float to, float foot) {
      const float before = std::abs(from) > DOOR, after = std::abs(to) > DOOR;
      if (east) side(m[w.walls], {x1, foot, from}, {0, 0, to - from}, {0, HIGH - foot, 0}, {before, after, foot == 0, 1});
      else side(m[w.walls], {x0, foot, to}, {0, 0, from - to}, {0, HIGH - foot, 0}, {after, before, foot == 0, 1});
    };
    if (east ? i == 2 : i == 0) piece(-z, z, 0);
    else piece(-z, -DOOR, 0), piece(DOOR, z, 0), piece(-DOOR, DOOR, LINTEL);
  }
}

void Interior::beam(int i, vec4 hole, Color light) {
  const vec3 up = normal(airs[i].sun_way), top(float(rooms[i].x) + (hole.x + hole.z) / 2, HIGH, (hole.y + hole.w) / 2), side = normal(cross(up, vec3(0, 0, 1)));
  const float wide = std::min(hole.z - hole.x, hole.w - hole.y) / 2, far = (HIGH + 3 * wide) / up.y;  // its ends lie behind ceiling and floor
  Thing shaft = stand(cone(wide, wide * 1.1, far, 20, false), Material("light_beam"),
                      mat4(vec4(side, 0), vec4(up, 0), vec4(cross(side, up), 0), vec4(top - up * (HIGH / up.y / 2), 1)));
  shaft.tint(light);
  shaft.set({"height", double(far)});
  shaft.set({"rest_of", 1.0});
  skylights.push_back({lamp(top - vec3(0, 0.5f, 0), {}, 26), light});
}

void Interior::dig(const Walls& w) {
  for (int i = 0; i < 2; ++i) {
    const float x0 = float(rooms[i].east()), x1 = float(rooms[i + 1].west()), wide = x1 - x0;
    auto& m = walls[i + 1].meshes;
    side(m[w.floor], {x0, 0, DOOR}, {wide, 0, 0}, {0, 0, -2 * DOOR}, vec4(0));
    side(m[w.ceiling ? w.ceiling : w.walls], {x0, LINTEL, -DOOR}, {wide, 0, 0}, {0, 0, 2 * DOOR}, {0, 0, 1, 1});
    side(m[w.walls], {x0, 0, -DOOR}, {wide, 0, 0}, {0, LINTEL, 0}, {0, 0, 1, 1});
    side(m[w.walls], {x1, 0, DOOR}, {-wide, 0, 0}, {0, LINTEL, 0}, {0, 0, 1, 1});
  }
}

const mat4 Interior::LYING = about({1, 0, 0}, -PI / 2);

Mesh Interior::hem(float run, float high) {
  Mesh m;
  const auto face = [&](std::array<vec2, 4> at, double light) {
    const u32 first = u32(m.corners.size());
    for (const vec2& p : at) m.add({p, 0}, {0, 0, 1}, p, Color(1, 1, 1) * light);
    m.quad(first, first + 1, first + 2, first + 3);
  };
  const float line = 0.035f * high, size = 0.34f * high, step = 0.92f * high;
  for (const float y : {-high / 2, high / 2 - line}) face({vec2(-run / 2, y), {run / 2, y}, {run / 2, y + line}, {-run / 2, y + line}}, 0.5);
  const int count = int(run / step);
  for (int i = 0; i < count; ++i) {
    const vec2 middle((float(i) - float(count - 1) / 2) * step, 0), corners[] = {{-size, 0}, {0, -size}, {size, 0}, {0, size}};
    for (int k = 0; k < 4; ++k) {
      const vec2 from = corners[k], to = corners[(k + 1) % 4];
      face({middle + from, middle + to, middle + to * 0.78f, middle + from * 0.78f}, 0.5);
    }
    face({middle + corners[0] * 0.38f, middle + corners[1] * 0.38f, middle + corners[2] * 0.38f, middle + corners[3] * 0.38f}, 1);
  }
  return m;
}

Thing Interior::stand(Mesh mesh, const Material& look, const mat4& where) {
  Thing t = all.add(art.shape(std::move(mesh), look, "expedition", false));
  t.place(where);
  return t;
}

void Interior::veil(const Material& look, Color light) {
  for (int i = 0; i < 2; ++i) {
    doors[i] = stand(quad({2 * DOOR, LINTEL}), look, at({corridor(i), LINTEL / 2, 0}, -PI / 2));
    doors[i].lamp(vec3(0), light, 13);
  }
}

Thing Interior::orb(vec3 place, double radius, Color light) { return stand(sphere(radius, 2 * radius, 12, 8), shining(light), at(place)); }

const s_expedition* Interior::run() const { return s.features.need<RunSeen>().of(slot); }

/// A sun shines into a room with a ceiling only where shadows keep it out of the rest.
static bool shaded(const Quality& q) { return q.shadow_steps > 0 && q.shadow_reach > 60; }

void Interior::step(double dt) {
  for (const double until = seconds_now() + 0.02; !pictures.empty();) {
    held.push_back(art.picture(pictures.back(), pictures.back().ends_with("nor.jpg") ? REPEATS : COLOUR | REPEATS));
    pictures.pop_back();
    if (seconds_now() > until) return;
  }
  if (!furnished) furnish();
  models.step();
  for (int i = 0; i < 2; ++i) doors[i].show(slot < 0 || !s.main.world.is_open("expedition", expeditions::gate(slot, i)));
  const bool shades = shaded(s.view.quality());
  for (int i = 0; i < 3; ++i) airs[i].sun_light = rooms[i].open || shades ? suns[i] : vec3(0);
  for (Skylight& l : skylights) l.lamp.light(l.light * (shades ? 260 : 1300), 26);
  const s_expedition* now = run();
  for (int i = 0; i < 3; ++i) devices[i].light(device * (now && now->device && now->room == i ? 34 : 6), 14);
  chest.light(Color(1, 0.74, 0.32) * (now && now->done ? 40 : 5), 10);
  for (const auto& move : moves) move(s.scene.time, dt);
}

Material Interior::masonry(Color tint, vec2 stone, double rough) const {
  return ::masonry(art, tint, vec4(stone, float(rough), 0));
}

Material Interior::worn(const char* name, Color tint, double metres, double rough, double metal) const {
  return Material("plain", {{"color", art.picture(texture(name, "diff"))},
                            {"bumps", art.picture(texture(name, "nor"), REPEATS)},
                            {"tint", tint},
                            {"matter", vec4(float(rough), float(metal), 0.5f, 0)},
                            {"spread", vec4(0, 0, 1 / float(metres), 1 / float(metres))}});
}
