#include "game/land/scenery/screen/houses.h"
#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/contains.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/places/closed.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

Houses::Houses(Scene& scene, const World& world) : scene(scene) {
  for (const VillagePiece& v : world.village.pieces) add(*scene.art.model(phrase("assets/village/%s.glb", v.model)), placed(v.foot, v.yaw, 1));
  world.solids.each(WORLD, [&](const Part& p) {
    if (length(dvec2(p.centre.x, p.centre.z)) > FENCE_R && !closed_at(world.ground, p.centre)) add(p);
  });
}

/// Elsewhere: what is as large as a house. Thinner round ones are trees, whose boughs part.
void Houses::add(const Part& p) {
  constexpr double HIGH = 1.5, WIDE = 0.8, THICK = 1.6, WIDEST = 30, EAVES = 0.8, ROOF = 1.25;  // metres, half of each size
  const bool round = p.kind == Part::CYLINDER;
  const dvec3 half = round ? dvec3(p.half.x, p.half.y, p.half.x) : p.half;
  if ((!round && p.kind != Part::BOX) || half.y < HIGH || std::min(half.x, half.z) < (round ? THICK : WIDE) || std::max(half.x, half.z) > WIDEST) return;
  const glm::dmat3 turn = round ? glm::dmat3(1) : glm::dmat3(p.axis[0], p.axis[1], p.axis[2]);
  const mat4 at = glm::translate(mat4(1), vec3(p.centre) + vec3(0, ROOF, 0)) * mat4(glm::mat3(turn));
  const Solid skin = round ? skins.add_cylinder(p.centre, half.x, 2 * half.y) : skins.add_box(p.centre, glm::quat_cast(turn), 2.0 * half);
  houses[skin] = {glm::scale(at, vec3(half + dvec3(EAVES, ROOF, EAVES)))};
}

static void put(std::vector<dvec3>& skin, const Shape& shape, const mat4& at) {
  for (const Shape::Part& p : shape.levels.back().parts)
    for (const u32 corner : p.mesh.triangles) skin.push_back(dvec3(at * vec4(p.mesh.corners[corner].place, 1)));
}

void Houses::add(const Model& model, const mat4& at) {
  std::vector<dvec3> skin;
  for (const Model::Part& part : model.parts) put(skin, *part.shape, at * part.at);
  add(skin, model.box(), at);
}

Solid Houses::add(std::initializer_list<ShapePtr> shapes, const mat4& at) {
  std::vector<dvec3> skin;
  Box box;
  for (const ShapePtr& s : shapes) put(skin, *s, at), box.add(s->box);
  return add(skin, box, at);
}

Solid Houses::add(const std::vector<dvec3>& skin, const Box& box, const mat4& at) {
  constexpr vec3 MARGIN(0.6f, 0.5f, 0.6f);  // metres: lamps, ivy, flowers at its foot, what sits on the roof
  const bool light = skin.empty();  // a browser has the mesh on the chip alone
  const Solid solid = light ? skins.add_box(dvec3(at * vec4(box.middle(), 1)), glm::quat_cast(glm::dmat3(at)), dvec3(box.size())) : skins.add_mesh(skin);
  houses[solid] = {glm::scale(glm::translate(at, box.middle()), box.size() * 0.5f + MARGIN)};
  return solid;
}

void Houses::remove(Solid one) {
  skins.remove(one);
  houses.erase(one);
}

/// What stands between the eye and him, and what fills the picture because it is so near.
std::vector<Solid> Houses::before(const dvec3& eye, const dvec3& him, double more) const {
  constexpr double NEAR = 1.1, BESIDE = 0.35, HALFWAY = 1.1;  // metres
  const dvec3 way = him - eye;
  const double far = length(way);
  std::vector<Solid> all;
  if (far < 1 || Lands::in_tunnel(him.x, him.z)) return all;
  all = skins.overlap(eye, NEAR + more);
  const auto sweep = [&](double share, double radius) {
    while (const Hit h = skins.sweep(eye, eye + way * share, radius, 1, all)) all.push_back(h.thing);
  };
  sweep(1 - (BESIDE + more + 0.4) / far, BESIDE + more);
  sweep(0.5, HALFWAY + more);
  return all;
}

void Houses::step(vec3 eye, double dt) {
  constexpr double SECONDS = 0.15, HOLDS = 0.3, AROUND = 7;  // metres more, so that none flickers; what may lie near the line of sight
  const dvec3 from(eye), him(scene.followed);
  const std::vector<Solid> near = before(from, him, HOLDS), hiding = near.empty() ? near : before(from, him, 0);
  scene.wholes.clear();
  for (auto& [solid, h] : houses) {
    h.hides = contains(hiding, solid) || (h.hides && contains(near, solid));
    h.open = clamp(h.open + (h.hides ? dt : -dt) / SECONDS, 0, 1);
    const Scene::Whole w{h.cube, float(h.open)};
    if (h.open > 0 || glm::distance(vec3(h.cube[3]), (eye + scene.followed) * 0.5f) < w.reach() + AROUND) scene.wholes.push_back(w);
  }
  const vec3 before = glm::mix(eye, scene.followed, 0.35f);  // there most would open by halves
  const auto away = [before](const Scene::Whole& w) { return glm::distance(vec3(w.cube[3]), before) - w.reach(); };
  std::sort(scene.wholes.begin(), scene.wholes.end(), [&](const auto& a, const auto& b) { return a.open != b.open ? a.open > b.open : away(a) < away(b); });
}
