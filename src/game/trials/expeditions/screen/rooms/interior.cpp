#include "game/trials/expeditions/screen/rooms/interior.h"
#include "engine/draw/model.h"
#include "game/land/places/expeditions/props.h"
#include "game/land/scenery/screen/scenery.h"

using namespace draw;
using forms::at, forms::block;

namespace {
constexpr float HIGH = 10, DOOR = 4, LINTEL = 8;  // metres: walls; half a doorway, and its height
constexpr double SEEN = 80;                       // metres from the eye, of models

/// A flat side of a room, from one of its corners; its rims lie in shade. `way` and `up` lead to its other corners, its front is where
/// their cross product looks. uv are metres.
void side(Mesh& m, vec3 corner, vec3 way, vec3 up, float rim = 1.6f, double shade = 0.45) {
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
  while (room < 2 && x > (rooms[room].east() + rooms[room + 1].west()) / 2) ++room;
  return room;
}

void Interior::add(const std::string& look, const Mesh& mesh, const mat4& where, Color tint) { heaps[room_at(where[3].x)].add(look, mesh, where, tint); }

void Interior::raise(int i, const Walls& w) {
  const auto& r = rooms[i];
  const float x0 = float(r.west()), x1 = float(r.east()), z = float(r.half_depth), wide = x1 - x0, h = float(w.height);
  auto& m = heaps[i].meshes;
  side(m[w.floor], {x0, 0, z}, {wide, 0, 0}, {0, 0, -2 * z}, 2.2f, 0.5);
  if (w.ceiling) side(m[w.ceiling], {x0, HIGH, -z}, {wide, 0, 0}, {0, 0, 2 * z});
  side(m[w.walls], {x0, 0, -z}, {wide, 0, 0}, {0, h, 0});
  side(m[w.walls], {x1, 0, z}, {-wide, 0, 0}, {0, h, 0});
  for (const bool east : {false, true}) {
    const bool shut = east ? i == 2 : i == 0;
    const auto piece = [&](float from, float to, float foot) { east ? side(m[w.walls], {x1, foot, from}, {0, 0, to - from}, {0, HIGH - foot, 0}) : side(m[w.walls], {x0, foot, to}, {0, 0, from - to}, {0, HIGH - foot, 0}); };
    if (shut) { piece(-z, z, 0); continue; }
    piece(-z, -DOOR, 0), piece(DOOR, z, 0), piece(-DOOR, DOOR, LINTEL);
  }
}

void Interior::dig(const Walls& w) {
  for (int i = 0; i < 2; ++i) {
    const float x0 = float(rooms[i].east()), x1 = float(rooms[i + 1].west()), wide = x1 - x0;
    auto& m = heaps[i + 1].meshes;
    side(m[w.floor], {x0, 0, DOOR}, {wide, 0, 0}, {0, 0, -2 * DOOR});
    side(m[w.ceiling ? w.ceiling : w.walls], {x0, LINTEL, -DOOR}, {wide, 0, 0}, {0, 0, 2 * DOOR});
    side(m[w.walls], {x0, 0, -DOOR}, {wide, 0, 0}, {0, LINTEL, 0});
    side(m[w.walls], {x1, 0, DOOR}, {-wide, 0, 0}, {0, LINTEL, 0});
  }
}

void Interior::put(const char* model, vec3 foot, double turn, vec3 scale, bool upside_down) {
  mat4 where = at(foot, turn);
  if (upside_down) where = where * glm::mat4_cast(glm::angleAxis(float(PI), vec3(1, 0, 0)));
  waiting[file_of(model)].copies.push_back(Copy(where * at(vec3(0), 0, scale), {}, vec4(float(turn), 0, 0, 0)));
}

Thing Interior::stand(Mesh mesh, const Material& look, const mat4& where) {
  Thing t = all.add(art.shape(std::move(mesh), look, "expedition", false));
  t.place(where);
  return t;
}

void Interior::join() {
  for (forms::Heap& h : heaps)
    if (!h.meshes.empty()) all.add(h.shape(art, looks, "expedition's room"));
}

void Interior::step(double dt) {
  for (auto w = waiting.begin(); w != waiting.end();) {
    const ModelPtr model = art.soon(w->first);
    if (!model) { ++w; continue; }
    for (const Model::Part& part : model->parts) {
      if (part.name == "middle" || part.name == "far" || part.name == "ram") continue;
      Thing t = all.add(part.shape);
      t.copies(w->second.copies);
      t.range(0, SEEN, 6);
    }
    w = waiting.erase(w);
  }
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
