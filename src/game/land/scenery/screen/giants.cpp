// The jungle's giant trees as one sees them: fluted trunks under crowns of fern, boards held by boughs, ropes, blue lamps that show the
// way up by night. What is solid there is drawn from the same boards.
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/random.h"
#include "engine/draw/model.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {
constexpr double SECTOR = TAU / Giants::SECTORS, RIM = 6.05, WAIST = 1;      // the rim's posts; how high ropes hang
constexpr double NEAR = 55, SEEN = 420;                                      // metres: boards in detail; at all
const Color ROPE = forms::light(0x8c734d), VINE = forms::light(0x294d1a), WAY_LIGHT = forms::light(0x73b8ff);
const Color CLOTHS[] = {{1.5, 1.3, 1.2}, {1.7, 0.5, 0.4}, {0.5, 0.75, 1.5}, {1.7, 1.15, 0.35}, {0.6, 1.3, 0.6}};  // each giant that has one is known by it

vec3 way(double angle) { return {float(std::cos(angle)), 0, float(std::sin(angle))}; }
vec3 up(double metres) { return {0, float(metres), 0}; }

/// One giant, with the bridges that begin there.
class Grown {
 public:
  Grown(const Giants& giants, size_t i, bool fine) : giants(giants), tree(giants.trees[i]), number(i), fine(fine), dice(900 + i) {
    trunk();
    roots();
    for (const Giants::Board& b : giants.boards(i)) board(b);
    under_floor();
    rim();
    vines();
    const vec3 post(tree.on_ramp(0) + dvec3(way(tree.start)) * 1.25);
    heap.add("planks", forms::block({0.18f, 2.6f, 0.18f}, 0.03), forms::at(post - up(0.4)));
    for (size_t k = 0; k < std::size(Giants::BRIDGES); ++k) if (size_t(Giants::BRIDGES[k][0]) == i) bridge(k);
    for (auto& [look, mesh] : heap.meshes) for (auto& corner : mesh.corners) corner.place -= middle(tree);
  }
  /// Its shapes lie about this place: how near one is counts from there.
  static vec3 middle(const Giants::Tree& t) { return {t.at.x, t.top, t.at.y}; }
  forms::Heap heap;

 private:
  /// It looks grown, and is never wider than what bars the way by more than a hand.
  void trunk() {
    const int around = fine ? 36 : 14, high = fine ? 14 : 5;
    const double from = tree.low - 1, tall = tree.top + 9 - from;
    Mesh m;
    for (int y = 0; y <= high; ++y)
      for (int k = 0; k <= around; ++k) {
        const double a = TAU * k / around, t = double(y) / high;
        const double flutes = 0.07 * std::sin(a * 9 + t * 5) * (1 - 0.5 * t) + 0.04 * std::sin(a * 4 - t * 9);
        const double radius = mix(2.05, 1.66, std::pow(t, 0.7)) + flutes;
        m.add(way(a) * float(radius) + up(tall * t), way(a - 0.35 * std::cos(a * 9 + t * 5)), {float(a * 2), float(tall * t)});
      }
    const u32 row = u32(around) + 1;
    for (u32 y = 0; y < u32(high); ++y) for (u32 k = 0; k < u32(around); ++k) m.quad(y * row + k, (y + 1) * row + k, (y + 1) * row + k + 1, y * row + k + 1);
    heap.add("bark", m, forms::at({float(tree.at.x), float(from), float(tree.at.y)}));
  }
  void roots() {
    const vec3 foot(tree.at.x, tree.low, tree.at.y);
    for (int k = 0; k < 7; ++k) {
      const double a = k * TAU / 7 + dice.real(-0.2, 0.2);
      if (modulo(a - tree.start + 0.9, TAU) < 2) continue;  // the ramp's foot stays free
      const vec3 out = way(a);
      bough({foot + out * 1.2f + up(3.4), foot + out * 2.2f + up(1.5), foot + out * 3.4f + up(0.4), foot + out * 4.6f - up(0.6)}, {0.35, 0.6, 0.46, 0.16}, 7);
    }
  }
  void bough(const std::vector<vec3>& path, const std::vector<double>& radius, int sides) { heap.add("bark", forms::tube(path, radius, fine ? sides : 4)); }

  /// Planks side by side along its x axis or across it.
  void slats(const Giants::Board& b, int count, bool across, double thick) {
    const mat4 at = glm::translate(mat4(1), vec3(b.middle)) * glm::mat4_cast(quat(b.way)) * glm::translate(mat4(1), up(b.size.y / 2 - thick));
    if (!fine) count = 1;
    const vec3 size(float(across ? b.size.x / count : b.size.x), float(thick), float(across ? b.size.z : b.size.z / count));
    for (int k = 0; k < count; ++k) {
      const float aside = (float(k) + 0.5f - float(count) / 2) * (across ? size.x : size.z);
      const double light = dice.real(0.68, 1.1), askew = fine ? dice.real(-0.015, 0.015) : 0;
      const mat4 here = at * forms::at(across ? vec3(aside, 0, 0) : vec3(0, 0, aside), askew);
      const vec3 gap = !fine ? vec3(0) : across ? vec3(0.035f, 0, 0) : vec3(0, 0, 0.035f);
      heap.add("planks", fine ? forms::block(size - gap, 0.02) : plain(size), here, Color(light, light, light));
    }
  }
  static Mesh plain(vec3 size) {
    Mesh m = box(size);
    for (auto& c : m.corners) c.place.y += size.y / 2;
    return m;
  }
  void board(const Giants::Board& b) {
    const vec3 middle(b.middle), trunk(tree.at.x, b.middle.y, tree.at.y), out = normal(middle - trunk);
    if (b.kind == Giants::Board::STEP) {
      slats(b, 3, true, 0.1);
      if (fine) bough({trunk + out * 1.75f - up(0.95), middle + out * 0.6f - up(0.02)}, {0.13, 0.08}, 5);
    }
    if (b.kind == Giants::Board::FLOOR) slats(b, 3, true, 0.14);
    if (b.kind == Giants::Board::RAIL) {
      const mat4 at = glm::translate(mat4(1), middle) * glm::mat4_cast(quat(b.way));
      heap.add("planks", forms::block({float(b.size.x), 0.1f, 0.14f}, 0.02), at * forms::at(up(0.4)));
      heap.add("planks", forms::block({0.14f, 0.92f, 0.14f}, 0.02), at * forms::at(-up(0.5)));
    }
  }
  void under_floor() {
    for (int k = 0; k < Giants::SECTORS; k += 2) {
      const double a = tree.end + (k + 0.5) * SECTOR;
      bough({vec3(tree.on_floor(a, 1.7)) - up(3.2), vec3(tree.on_floor(a, 3.6)) - up(1.5), vec3(tree.on_floor(a, 5.7)) - up(0.16)}, {0.24, 0.17, 0.1}, 6);
    }
  }

  void rope(vec3 from, vec3 to, double sag) {
    std::vector<vec3> line;
    const int parts = sag > 0 ? 6 : 1;
    for (int k = 0; k <= parts; ++k) {
      const double t = double(k) / parts;
      line.push_back(from + (to - from) * float(t) - up(sag * 4 * t * (1 - t)));
    }
    heap.add("thin", forms::tube(line, {0.035}, fine ? 5 : 3, ROPE));
  }
  bool bridge_at(double angle) const {
    for (const auto& b : Giants::BRIDGES) {
      if (size_t(b[0]) != number && size_t(b[1]) != number) continue;
      const dvec2 to = giants.trees[size_t(size_t(b[0]) == number ? b[1] : b[0])].at - tree.at;
      if (std::abs(std::remainder(std::atan2(to.y, to.x) - angle, TAU)) < 0.24) return true;
    }
    return false;
  }
  void rim() {
    for (int k = 0; k < Giants::SECTORS; ++k) {
      const double a = (k + 0.5) * SECTOR, next = a + SECTOR;
      if (bridge_at(a)) continue;
      const vec3 post(tree.on_floor(a, RIM));
      heap.add("planks", forms::block({0.16f, 1.1f, 0.16f}, 0.02), forms::at(post, -a));
      if (!bridge_at(next)) rope(post + up(WAIST), vec3(tree.on_floor(next, RIM)) + up(WAIST), 0);
    }
  }
  void vines() {
    for (int k = 0; k < 9; ++k) {
      const double a = dice.real(0, TAU), length = dice.real(5, 11);
      const vec3 top(tree.on_floor(a, 5.9)), swung = way(a + 1) * 0.25f;
      heap.add("thin", forms::tube({top, top + swung - up(length * 0.5), top - up(length)}, {0.05, 0.045, 0.035}, fine ? 5 : 3, VINE));
    }
  }

  void bridge(size_t i) {
    const Giants::Span span = giants.bridge(i);
    const vec3 from(span.from), to(span.to), along = normal(to - from), side = cross(along, vec3(0, 1, 0)) * 0.8f;
    slats(giants.deck(i), int(length(to - from) / 0.55), true, 0.1);
    for (const float s : {-1.f, 1.f}) {
      rope(from + side * s + up(WAIST), to + side * s + up(WAIST), 0.35);
      rope(from + side * s + up(0.02), to + side * s + up(0.02), 0);
      for (const vec3& end : {from, to}) heap.add("planks", forms::block({0.18f, 1.2f, 0.18f}, 0.03), forms::at(end + side * s));
      if (fine) for (int k = 1; k < 8; ++k) {
        const double t = k / 8.0;
        const vec3 low = mix(from, to, float(t)) + side * s;
        rope(low, low + up(WAIST - 0.35 * 4 * t * (1 - t)), 0);
      }
    }
  }

  const Giants& giants;
  const Giants::Tree& tree;
  const size_t number;
  const bool fine;
  Random dice;
};

struct Crowns { std::vector<Copy> fronds, shades; };
/// Two rings of giant fern. The sun sees simple stars in their place, so that light still falls through.
Crowns crowns(const Giants& giants) {
  Crowns all;
  for (size_t i = 0; i < giants.trees.size(); ++i) {
    Random dice(950 + i);
    for (int k = 0; k < 22; ++k) {
      const bool low = k < 11;
      const double a = k * TAU / 11 + dice.real(-0.25, 0.25);
      const double high = low ? dice.real(6.5, 8) : dice.real(9.5, 12);
      const double size = low ? dice.real(13, 18) : dice.real(10, 14);
      const double tilt = dice.real(-0.25, 0.15), light = dice.real(0.75, 1.05);
      const mat4 foot = forms::at(vec3(giants.trees[i].on_floor(a, 1.5)) + up(high), -a + PI / 2);
      const mat4 at = glm::scale(glm::rotate(foot, float(tilt), vec3(1, 0, 0)), vec3(float(size)));
      all.fronds.push_back(Copy(at, Color(0.62, 0.86, 0.5) * light, vec4(float(a), 0, 0, 0)));
      if (k % 2 == 0) all.shades.push_back(Copy(at));
    }
  }
  return all;
}
Mesh star() {
  Mesh m;
  for (int k = 0; k < 9; ++k) {
    const double a = k * TAU / 9;
    const u32 first = m.add(way(a) * 0.05f, {0, 1, 0});
    m.add(way(a + 0.16) * 0.3f + up(0.16), {0, 1, 0}), m.add(way(a) * 0.52f + up(0.08), {0, 1, 0}), m.add(way(a - 0.16) * 0.3f + up(0.16), {0, 1, 0});
    m.quad(first, first + 1, first + 2, first + 3);
  }
  return m;
}
}  // namespace

Pieces grow_giants(Scene& scene, const Giants& giants) {
  Art& art = scene.art;
  const auto picture = [&](const char* name, int kind) { return art.picture(std::string("assets/world/textures/") + name + ".jpg", kind | REPEATS); };
  const std::map<std::string, Material> looks = {
      {"bark", Material("barked", {{"color", picture("bark_diff", COLOUR)}, {"bumps", picture("bark_nor", 0)},
                                   {"tint", Color(0.5, 0.36, 0.24)}, {"lie", vec4(3.2f, 0.5f, 0.9f, 0.75f)}})},
      {"planks", Material("barked", {{"color", picture("wood_diff", COLOUR)}, {"bumps", picture("wood_nor", 0)},
                                     {"tint", Color(0.74, 0.6, 0.44)}, {"lie", vec4(1.6f, 1, 0.9f, 0.45f)}})},
      {"thin", Material("plain shadowless", {{"matter", vec4(1, 0, 0.5f, 0.2f)}})},
  };
  const Material shade("plain two_sided");
  Pieces pieces;
  const auto stand = [&](const ShapePtr& shape, vec3 at, Shadow shadow) {
    pieces.push_back(scene.add(shape, {}, at));
    pieces.back().range(0, SEEN, 20);
    pieces.back().shadow(shadow);
  };
  for (size_t i = 0; i < giants.trees.size(); ++i) {
    const vec3 at = Grown::middle(giants.trees[i]);
    forms::Heap afar = Grown(giants, i, false).heap;
    stand(art.levels({{Grown(giants, i, true).heap.shape(art, looks), NEAR}, {afar.shape(art, looks), 1e9}}, "giant"), at, Shadow::NONE);
    afar.meshes["bark"].join(afar.meshes["planks"], mat4(1), {});
    stand(art.shape(std::move(afar.meshes["bark"]), shade), at, Shadow::ONLY);
  }

  const Crowns all = crowns(giants);
  const ShapePtr fern = art.model("assets/world/fern.glb")->shape("fern");
  const Material leaf = fern->levels[0].parts[0].material.twin().set({"wind", vec4(0.05f, 0.8f, 0.05f, 0)});
  for (Piece& p : by_square(scene, fern, all.fronds, 60, leaf)) {
    p.shadow(Shadow::NONE);
    pieces.push_back(std::move(p));
  }
  for (Piece& p : by_square(scene, art.shape(star(), shade), all.shades, 60)) {
    p.shadow(Shadow::ONLY);
    pieces.push_back(std::move(p));
  }

  std::vector<Copy> lamps, cloths;
  for (size_t i = 0; i < giants.trees.size(); ++i) {
    const Giants::Tree& t = giants.trees[i];
    for (const vec3& at : {vec3(t.on_floor(t.end, 2.35)) + up(2.2), vec3(t.on_ramp(0)) + way(t.start) * 1.25f + up(2.35)}) {
      lamps.push_back(Copy(at, 0.17));
      pieces.push_back(scene.lamp(at, WAY_LIGHT * 4, 5.5));
    }
    if (i % 2) continue;
    for (int k = 0; k < 4; ++k) {
      const double a = t.end + (2 + 4.5 * k) * SECTOR;
      cloths.push_back(Copy(forms::at(vec3(t.on_floor(a, RIM + 0.06)) + up(WAIST), -a + PI / 2), CLOTHS[i / 2]));
    }
  }
  pieces.push_back(scene.add(art.shape(sphere(1, 2, 12, 8), Material("plain unlit shadowless", {{"tint", WAY_LIGHT * 2.2}}))));
  pieces.back().copies(lamps);
  Mesh cloth;
  for (int k = 0; k <= 4; ++k) for (const float x : {-0.5f, 0.5f}) cloth.add({x, -0.32f * float(k), 0}, {0, 0, 1}, {x + 0.5f, 0.32f * float(k)});
  for (u32 k = 0; k < 4; ++k) cloth.quad(2 * k, 2 * k + 2, 2 * k + 3, 2 * k + 1);
  pieces.push_back(scene.add(art.shape(cloth, Material("hung", {{"color", picture("weave_diff", COLOUR)}}))));
  pieces.back().copies(cloths);
  return pieces;
}
