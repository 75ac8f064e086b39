#include "game/trials/expeditions/screen/rooms/interior.h"
#include "engine/draw/model.h"
#include "game/land/places/expeditions/props.h"
#include "game/land/scenery/screen/scenery.h"

using namespace draw;
using forms::at, forms::block;

namespace {
constexpr double SEEN = 80;                       // metres from the eye, of models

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
      m.add(corner + a * x[size_t(i)] + b * y[size_t(j)], out, from + turned * vec2(x[size_t(i)], y[size_t(j)]), Color(1, 1, 1) * (at_rim ? 0.75 : 1), at_rim ? shade : 1);
    }
  for (u32 j = 0; j < 3; ++j)
    for (u32 i = 0; i < 3; ++i) m.quad(first + 4 * j + i, first + 4 * j + i + 1, first + 4 * j + i + 5, first + 4 * j + i + 4);
  const u32 outer = u32(m.corners.size());
  for (const vec2 p : {vec2(-grown.x, -grown.z), {-grown.x, tall + grown.w}, {wide + grown.y, tall + grown.w}, {wide + grown.y, -grown.z}}) m.add(corner + a * p.x + b * p.y - out * 0.9f, -out, p);
  m.quad(outer, outer + 1, outer + 2, outer + 3);
}

std::string file_of(const std::string& model) {
  if (model.find('/') != std::string::npos) return "assets/" + model + ".glb";
  return (model.starts_with("sn_") ? "assets/subnet/" : "assets/expeditions/") + model + ".glb";
}
}  // namespace

Interior::Interior(Screen& screen, int expedition) : s(screen), art(screen.art), expedition(expedition), rooms(EXPEDITIONS[expedition].rooms), all(screen.scene.add()) {
  constexpr void (*THEMES[])(Interior&) = {furnish_subnet, furnish_factory, furnish_citadel, furnish_sanctuary, furnish_school, furnish_temple};
  for (const Prop& p : props(expedition)) if (p.form) put(p.form, vec3(p.at) + vec3(0, p.hangs ? p.block.y : 0, 0), p.turn, vec3(p.scale), p.hangs);
  THEMES[expedition](*this);
  join();
}

void Interior::stand_in(int to) {
  if (std::exchange(slot, to) != to) all.place(vec3(subnet::origin(to)));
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
  auto& m = heaps[i].meshes;
  side(m[w.floor], {x0, 0, z}, {wide, 0, 0}, {0, 0, -2 * z}, vec4(0), 2.2f, 0.5);
  if (w.ceiling) {
    const vec4 hole = w.hole + vec4(r.x, 0, r.x, 0);
    const auto ceil = [&](float from_x, float from_z, float to_x, float to_z, vec4 grown) { side(m[w.ceiling], {from_x, HIGH, from_z}, {to_x - from_x, 0, 0}, {0, 0, to_z - from_z}, grown, w.hole == vec4(0) ? 1.6f : 0.1f); };
    if (w.hole == vec4(0)) ceil(x0, -z, x1, z, vec4(1));
    else ceil(x0, -z, hole.x, z, {1, 0, 1, 1}), ceil(hole.z, -z, x1, z, {0, 1, 1, 1}), ceil(hole.x, -z, hole.z, hole.y, {0, 0, 1, 0}), ceil(hole.x, hole.w, hole.z, z, {0, 0, 0, 1});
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

void Interior::dig(const Walls& w) {
  for (int i = 0; i < 2; ++i) {
    const float x0 = float(rooms[i].east()), x1 = float(rooms[i + 1].west()), wide = x1 - x0;
    auto& m = heaps[i + 1].meshes;
    side(m[w.floor], {x0, 0, DOOR}, {wide, 0, 0}, {0, 0, -2 * DOOR}, vec4(0));
    side(m[w.ceiling ? w.ceiling : w.walls], {x0, LINTEL, -DOOR}, {wide, 0, 0}, {0, 0, 2 * DOOR}, {0, 0, 1, 1});
    side(m[w.walls], {x0, 0, -DOOR}, {wide, 0, 0}, {0, LINTEL, 0}, {0, 0, 1, 1});
    side(m[w.walls], {x1, 0, DOOR}, {-wide, 0, 0}, {0, LINTEL, 0}, {0, 0, 1, 1});
  }
}

void Interior::put(const char* model, vec3 foot, double turn, vec3 scale, bool upside_down) {
  mat4 where = at(foot, turn);
  if (upside_down) where = where * glm::mat4_cast(glm::angleAxis(float(PI), vec3(1, 0, 0)));
  const bool shadow = model != std::string_view("ie_tree") && model != std::string_view("ie_cliff");  // the lime throws none, and cliffs stand before walls
  put(model, {Copy(where * at(vec3(0), 0, scale), {}, vec4(float(turn), 0, 0, 0))}, shadow ? Shadow::CASTS : Shadow::NONE);
}

void Interior::put(const std::string& model, std::vector<Copy> copies, Shadow shadow) {
  auto& all_of_it = waiting[{file_of(model), shadow}];
  all_of_it.insert(all_of_it.end(), copies.begin(), copies.end());
}

Thing Interior::one(const char* model, const mat4& where, const char* part) {
  singles.push_back({all.add(), file_of(model), part});
  singles.back().place.place(where);
  return singles.back().place;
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

void Interior::join() {
  for (forms::Heap& h : heaps)
    if (!h.meshes.empty()) all.add(h.shape(art, looks, "expedition's room"));
}

void Interior::step(double dt) {
  for (auto w = waiting.begin(); w != waiting.end();) {
    const ModelPtr model = art.soon(w->first.first);
    if (!model) { ++w; continue; }
    for (const Model::Part& part : model->parts) {
      if (part.name == "middle" || part.name == "far" || part.name == "ram") continue;
      Thing t = all.add(part.shape);
      t.copies(w->second);
      t.shadow(w->first.second);
      t.range(0, SEEN, 6);
    }
    w = waiting.erase(w);
  }
  std::erase_if(singles, [this](Single& one) {
    const ModelPtr model = art.soon(one.file);
    if (model) one.place.add(model->shape(one.part));
    return bool(model);
  });
  for (int i = 0; i < 2; ++i) doors[i].show(slot < 0 || !s.main.world.is_open("expedition", subnet::gate(slot, i)));
  for (const auto& move : moves) move(s.scene.time, dt);
}

Material Interior::masonry(Color tint, vec2 stone, double rough) const {
  return Material("masonry", {{"rock", art.picture("assets/world/textures/rock_face_03_diff.jpg")}, {"tint", tint}, {"stone", vec4(stone, float(rough), 0)}});
}

Material Interior::worn(const char* texture, Color tint, double metres, double rough, double metal) const {
  const std::string name = std::string("assets/world/textures/") + texture;
  return Material("plain", {{"color", art.picture(name + "_diff.jpg")}, {"bumps", art.picture(name + "_nor.jpg", REPEATS)}, {"tint", tint}, {"matter", vec4(float(rough), float(metal), 0.5f, 0)}, {"spread", vec4(0, 0, 1 / float(metres), 1 / float(metres))}});
}
