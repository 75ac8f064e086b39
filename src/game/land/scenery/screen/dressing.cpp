#include "game/land/scenery/screen/dressing.h"
#include <cstring>
#include "engine/base/contains.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/land/scenery/screen/paving.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {

// Places are metres from a piece of the village, as it looks: x to its own side, z out of its front. Without a piece they lie in
// the square itself. Whatever looks solid stands where the piece's solid box already bars the way, or leans on it.
struct Place { const char* on; int which; const char* what; double x, y, z, degrees = 0, size = 1; };  // which of several equal pieces, or all: -1
constexpr int ALL = -1;
constexpr Place PLACES[] = {
    // the houses
    {"v_house_a", 0, "flowers_a", -2.4, 0, 3.25},          {"v_house_a", 0, "flowers_b", 2.5, 0, 3.25},           {"v_house_a", 0, "vine", -3.62, 0, 0.9, -90},
    {"v_house_a", 0, "window_box", -3.62, 1.2, -1.1, -90}, {"v_house_a", 0, "window_box", 3.62, 1.2, -1.1, 90},   {"v_house_a", 0, "tools", 3.62, 0, 0.5, 90},
    {"v_house_a", 0, "skeps", -2.4, 0, -2.85, 180},        {"v_house_a", 0, "strings", 1.9, 2.85, 2.45},          {"v_house_a", 0, "strings", -2.2, 2.85, 2.45},
    {"v_house_a", 0, "wall_lamp", 0.95, 2.15, 1.52},       {"v_house_a", 0, "cat_a", -1.6, 0.5, 2.35, 20},        {"v_house_a", 0, "hollyhocks", 3.75, 0, -2.2, 90},
    {"v_house_b", 0, "flowers_b", 0.3, 0, 3.3},            {"v_house_b", 0, "flowers_a", 2.3, 0, 3.3},            {"v_house_b", 0, "vine", 3.55, 0, 0.9, 90},
    {"v_house_b", 0, "window_box", -3.55, 1.2, -1.1, -90}, {"v_house_b", 0, "window_box", 3.55, 1.2, -1.1, 90},   {"v_house_b", 0, "tools", -3.55, 0, 0.6, -90},
    {"v_house_b", 0, "strings", 1.0, 2.75, 2.5},           {"v_house_b", 0, "wall_lamp", -0.85, 2.15, 1.6},       {"v_house_b", 0, "nest", 0.2, 6.25, 0.05, 30, 0.85},
    {"v_house_b", 0, "hollyhocks", -3.7, 0, -2.2, -90},    {"v_house_b", 0, "skeps", -2.3, 0, -2.9, 180},
    {"v_inn", 0, "vine", 4.62, 0, 1.6, 90, 1.15},          {"v_inn", 0, "vine", -4.62, 0, -1.0, -90, 1.2},        {"v_inn", 0, "hollyhocks", 1.9, 0, 3.4},
    {"v_inn", 0, "wall_lamp", -1.35, 2.05, 3.1},           {"v_inn", 0, "wall_lamp", 1.35, 2.05, 3.1},            {"v_inn", 0, "strings", -1.6, 4.6, 3.1},
    {"v_inn", 0, "strings", 2.9, 4.6, 3.1},                {"v_inn", 0, "window_box", -0.9, 3.32, 3.42},          {"v_inn", 0, "window_box", 3.2, 3.32, 3.42},
    {"v_inn", 0, "tools", -4.62, 0, 1.4, -90},             {"v_inn", 0, "cat_b", -3.2, 0.47, 3.5, 30},
    {"v_store", 0, "vine", -3.6, 0, 2.1, -90, 0.9},        {"v_store", 0, "window_box", 3.6, 1.25, 0.6, 90},      {"v_store", 0, "window_box", 3.6, 1.25, -1.5, 90},
    {"v_store", 0, "hollyhocks", -3.7, 0, -1.8, -90},      {"v_store", 0, "wall_lamp", 1.5, 2.2, 2.8},            {"v_store", 0, "flowers_a", -1.0, 0, 3.0},
    {"v_smithy", 0, "tools", 3.6, 0, 0.9, 90},             {"v_smithy", 0, "hollyhocks", -3.75, 0, -1.6, -90},    {"v_smithy", 0, "bucket", 1.9, 0.06, 1.3},
    {"v_smithy", 0, "straw", 1.2, 0.07, 1.9},

    // stalls, well, statue, lanterns
    {"v_stall_a", ALL, "basket_a", -0.7, 0, 0.2},           {"v_stall_a", ALL, "basket_b", 0.1, 0, 0.1},            {"v_stall_a", ALL, "basket_a", 0.8, 0, 0.25},
    {"v_stall_a", ALL, "strings", -0.85, 2.15, 0.6},        {"v_stall_a", ALL, "strings", 0.85, 2.15, 0.6},         {"v_stall_b", 0, "basket_b", 0.5, 0, 0.1},
    {"v_stall_b", 0, "basket_a", -0.4, 0, 0.2},             {"v_well", 0, "bucket", 1.05, 0, 0.75, 40},             {"v_statue", 0, "flowers_a", 0, 0.05, 1.72, 0, 1.1},
    {"v_statue", 0, "flowers_b", 1.72, 0.05, 0, 90, 1.1},   {"v_statue", 0, "flowers_b", -1.72, 0.05, 0, -90, 1.1}, {"v_statue", 0, "flowers_a", 0, 0.05, -1.72, 180, 1.1},

    // on, above and behind the fences; trees are as thick as the fence they stand in
    {"v_fence", 0, "apple_tree", 1.0, 0, 0, 20},        {"v_fence", 0, "pots", -0.8, 0, 0},                 {"v_fence", 1, "plum_tree", -1.2, 0, 0},
    {"v_fence", 1, "rug", 0.6, 1.0, 0},                 {"v_fence", 2, "washing", 0, 2.05, 0},              {"v_fence", 3, "apple_tree", 1.1, 0, 0, 70, 1.1},
    {"v_fence", 3, "pots", -0.5, 0, 0},                 {"v_fence", 4, "troita", -1.3, 0, 0},               {"v_fence", 4, "pots", 0.5, 0, 0},
    {"v_fence", 5, "plum_tree", -1.1, 0, 0, 60, 1.1},   {"v_fence", 5, "rug", 0.7, 1.0, 0},                 {"v_fence", 6, "apple_tree", 0, 0, 0, 130, 1.15},
    {"v_fence", 7, "plum_tree", 1.2, 0, 0, 200, 1.1},   {"v_fence", 8, "washing", 0, 2.05, 0},              {"v_fence", 9, "apple_tree", -1.2, 0, 0, 260, 1.1},
    {"v_fence", 10, "plum_tree", 0.9, 0, 0, 300},       {"v_fence", 10, "pots", -0.7, 0, 0},                {"v_fence", 11, "sunflowers", 0.2, 0, -0.35, 180},
    {"v_fence", 0, "sunflowers", 0.2, 0, -0.35, 180},   {"v_fence", 5, "sunflowers", 0.2, 0, -0.35, 180},   {"v_fence", 2, "hollyhocks", -0.9, 0, -0.3, 180},
    {"v_fence", 2, "pumpkins", 0.9, 0, -0.32, 180},     {"v_fence", 9, "pumpkins", 0.5, 0, -0.32, 180},     {"v_fence", 7, "sunflowers", -0.6, 0, -0.35, 180},

    // kitchen gardens
    {"", 0, "gate", -24.93, 0, -1.83, -94.2}, {"", 0, "cabbages", -21.6, 0, 1.6, 100},  {"", 0, "onions", -20.5, 0, 1.4, 100},
    {"", 0, "cabbages", 21.4, 0, -1.6, 80},   {"", 0, "onions", 20.2, 0, -1.9, 80},     {"", 0, "cabbages", 10.6, 0, -19.4, 25},
    {"", 0, "onions", 11.2, 0, -18.3, 25},

    // those who have the square to themselves
    {"", 0, "hen_a", -8.1, 0, -9.4, 40},   {"", 0, "hen_b", -7.2, 0, -10.3, 160}, {"", 0, "hen_c", -7.5, 0, -8.6, 250},
    {"", 0, "hen_d", -6.5, 0, -9.3, 310},  {"", 0, "cock", -8.7, 0, -8.4, 95},    {"", 0, "hen_b", 7.4, 0, 6.4, 30},
    {"", 0, "hen_c", 8.2, 0, 5.6, 200},    {"", 0, "hen_d", 7.9, 0, 7.3, 120},    {"", 0, "hen_a", -9.2, 0, 7.4, 300},
    {"", 0, "hen_c", -8.4, 0, 8.1, 20},    {"", 0, "straw", -9.0, 0, -9.7},       {"", 0, "straw", -7.6, 0, -10.6, 70},
    {"", 0, "straw", 9.2, 0, 5.2, 30},     {"", 0, "straw", 11.8, 0, 8.6, 130},   {"", 0, "straw", 9.6, 0, 8.4, 210},
};

// Where grass grows at the foot of walls, from one corner to the next.
struct Wall { const char* on; dvec2 from, to; };
constexpr Wall WALLS[] = {
    {"v_house_a", {3.66, -2.9}, {3.66, 2.7}}, {"v_house_a", {-3.66, 2.7}, {-3.66, -2.9}}, {"v_house_a", {-3.5, -2.9}, {0.4, -2.9}}, {"v_house_a", {-3.6, 2.9}, {-1.3, 2.9}}, {"v_house_a", {1.3, 2.9}, {3.6, 2.9}},
    {"v_house_b", {3.6, -3.0}, {3.6, 2.8}}, {"v_house_b", {-3.6, 2.8}, {-3.6, -3.0}}, {"v_house_b", {-3.5, -3.0}, {0.4, -3.0}}, {"v_house_b", {-0.4, 3.0}, {3.5, 3.0}},
    {"v_inn", {4.64, -3.6}, {4.64, 3.0}}, {"v_inn", {-4.64, 3.0}, {-4.64, -3.6}}, {"v_inn", {-4.5, -3.7}, {4.5, -3.7}}, {"v_inn", {-4.5, 3.1}, {-1.3, 3.1}}, {"v_inn", {1.3, 3.1}, {4.5, 3.1}},
    {"v_store", {3.58, -2.7}, {3.58, 2.7}}, {"v_store", {-3.58, 2.7}, {-3.58, -2.7}}, {"v_store", {-3.5, -2.8}, {3.5, -2.8}}, {"v_store", {-3.4, 2.8}, {1.4, 2.8}},
    {"v_smithy", {3.64, -2.9}, {3.64, 3.4}}, {"v_smithy", {-3.7, 3.4}, {-3.7, -2.9}}, {"v_smithy", {-3.6, -2.95}, {3.6, -2.95}},
    {"v_fence", {-1.8, 0.1}, {1.8, 0.1}}, {"v_fence", {1.8, -0.1}, {-1.8, -0.1}},
    {"v_lantern", {-0.2, 0.12}, {0.2, 0.12}}, {"v_lantern", {0.2, -0.12}, {-0.2, -0.12}},
};

// Ropes with little flags, well above everybody's head.
struct Rope { vec3 from, to; double sag; };
constexpr Rope ROPES[] = {
    {{-4.6f, 4.5f, -14.4f}, {-14.6f, 3.1f, -7.6f}, 0.55}, {{4.6f, 4.5f, -14.4f}, {13.6f, 3.1f, -9.6f}, 0.55}, {{-4.6f, 4.5f, -14.4f}, {-0.4f, 3.9f, -3.2f}, 0.6}, {{4.6f, 4.5f, -14.4f}, {0.4f, 3.9f, -2.9f}, 0.6},
};

struct Light { const char* on; vec3 at; Color light; double reach, by_day; };
constexpr Light LIGHTS[] = {
    {"v_house_a", {0.95f, 1.95f, 2.1f}, {2.6, 1.35, 0.5}, 6, 0},  {"v_house_b", {-0.85f, 1.95f, 2.2f}, {2.6, 1.35, 0.5}, 6, 0}, {"v_inn", {-1.35f, 1.9f, 3.8f}, {3.2, 1.6, 0.6}, 7, 0},
    {"v_inn", {1.35f, 1.9f, 3.8f}, {3.2, 1.6, 0.6}, 7, 0},        {"v_inn", {0, 4.2f, 2.6f}, {2.4, 1.2, 0.45}, 6, 0},           {"v_store", {-0.8f, 1.9f, 2.6f}, {2.8, 1.4, 0.5}, 6, 0},
    {"v_store", {1.5f, 2.0f, 3.4f}, {2.2, 1.15, 0.42}, 6, 0},
    {"v_smithy", {-1.43f, 1.5f, 1.7f}, {4.2, 1.35, 0.3}, 7, 0.35}, {"v_statue", {0.2f, 1.0f, 1.9f}, {1.0, 0.55, 0.22}, 3.5, 0},
};

struct Chimney { const char* on; vec3 top; double thick; };
constexpr Chimney CHIMNEYS[] = {
    {"v_house_a", {1.5f, 7.2f, -1.1f}, 0.8}, {"v_house_b", {1.5f, 6.9f, -1.1f}, 0.7}, {"v_inn", {-2.3f, 9.0f, -1.3f}, 1},
    {"v_store", {-1.7f, 6.9f, -1.5f}, 0.6}, {"v_smithy", {-1.4f, 6.8f, -0.6f}, 1.2}};

template <class F> void each_piece(const World& world, const char* name, int which, F f) {
  if (!*name) return f(mat4(1));
  int number = 0;
  for (const VillagePiece& v : world.village.pieces)
    if (!std::strcmp(v.model, name) && (which == ALL || which == number++)) f(placed(v.foot, v.yaw, 1));
}

mat4 turned(vec3 at, double degrees, double size = 1) { return placed(at, degrees * (PI / 180), size); }

/// One of the things that the workshop made for the village.
ShapePtr thing(Art& art, const std::string& name) {
  for (const char* file : {"yard", "garden", "orchard"})
    if (ShapePtr s = art.model(std::string("assets/village/") + file + ".glb")->shape(name)) return s;
  return {};
}

Mesh flags(const Rope& r) {
  constexpr Color COLOURS[] = {{0.27, 0.015, 0.015}, {0.50, 0.42, 0.30}, {0.27, 0.015, 0.015}, {0.50, 0.42, 0.30}, {0.035, 0.026, 0.022}};
  Mesh m;
  const vec3 way = r.to - r.from, along = normal(way), side(-along.z, 0, along.x);
  const int count = int(length(way) / 0.42f);
  const auto at = [&](double t) { return way * float(t) - vec3(0, float(r.sag * 4 * t * (1 - t)), 0); };
  for (int i = 0; i < count; ++i) {
    const vec3 a = at(double(i) / count), b = at(double(i + 1) / count), thick(0, 0.012f, 0), mid = (a + b) * 0.5f, half = (b - a) * 0.36f;
    const Color c = COLOURS[i % 5];
    const u32 rope = m.add(a, side, {}, {0.5, 0.42, 0.3});
    m.add(b, side, {}, {0.5, 0.42, 0.3});
    m.add(b + thick, side, {}, {0.5, 0.42, 0.3});
    m.add(a + thick, side, {}, {0.5, 0.42, 0.3});
    m.quad(rope, rope + 1, rope + 2, rope + 3);
    const u32 flag = m.add(mid - half, side, {}, c);
    m.add(mid + vec3(0, -0.36f, 0), side, {}, c * 0.8);
    m.add(mid + half, side, {}, c);
    m.triangle(flag, flag + 1, flag + 2);
  }
  return m;
}

}  // namespace

Dressing::Dressing(Scene& scene, const World& world) : scene(scene) {
  set_out(world);
  strew(world);
  for (const Rope& r : ROPES) {
    pieces.push_back(scene.add(scene.art.shape(flags(r), Material("hung"), "flags"), {}, r.from));
    pieces.back().set({"over", r.to - r.from});
  }
  for (const Light& l : LIGHTS)
    each_piece(world, l.on, ALL, [&](const mat4& piece) {
      lamps.push_back({scene.lamp(vec3(piece * vec4(l.at, 1)), {}, l.reach), l.light, l.reach, l.by_day});
    });
  pieces.push_back(lay_cobbles(scene));
  let_out_smoke(world);
  step();
}

void Dressing::set_out(const World& world) {
  Art& art = scene.art;
  constexpr const char* BLOOM[] = {"window_box", "flowers_a", "flowers_b", "hollyhocks", "sunflowers"};
  std::vector<Art::Placed> small, large, blooming;  // drawn as one each
  for (const Place& p : PLACES)
    each_piece(world, p.on, p.which, [&](const mat4& piece) {
      const mat4 at = piece * turned(vec3(p.x, p.y, p.z), p.degrees, p.size);
      const ShapePtr s = thing(art, p.what);
      if (!s) return;
      const double within = std::strstr(p.what, "_tree") ? 3.4 : std::strcmp(p.what, "gate") ? 0 : 4.5;  // an eye so near sees through it
      if (contains(BLOOM, std::string_view(p.what))) return blooming.push_back({s, at, {}});
      if (!within && std::strcmp(p.what, "washing")) return (length(s->box.size()) < 1.2f ? small : large).push_back({s, at, {}});
      pieces.push_back(scene.add(s));
      pieces.back().place(at);  // the wind needs to know where the washing's rope is
      if (within) pieces.back().range(within, 400, 1);
      if (std::strstr(p.what, "_tree")) pieces.back().set({"gold", 1});
    });
  std::vector<Copy> hay;  // heaped over the larger rocks of the near meadows, where the ground is level enough
  for (const Rock& r : world.wilds.rocks) {
    if (r.size <= 0.85 || length(dvec2(r.at.x, r.at.z)) >= 85 || world.ground.wooded(r.at.x, r.at.z) >= 0.2) continue;
    double low = INFINITY, high = -INFINITY;
    for (double a = 0; a < TAU; a += TAU / 8) {
      const double h = world.ground.land_at(r.at.x + 1.3 * r.size * std::cos(a), r.at.z + 1.3 * r.size * std::sin(a));
      low = std::min(low, h), high = std::max(high, h);
    }
    if (high - low < 0.8 * r.size && low > WATER_Y + 0.6) hay.push_back(Copy(turned({r.at.x, low - 0.08, r.at.z}, r.turn * 60, 0.8 * r.size)));
  }
  pieces.push_back(scene.add(thing(art, "haystack")));
  pieces.back().copies(hay);
  pieces.back().range(0, 400, 20);
  kept.push_back(scene.add(art.joined(small, "yard")));
  summer = scene.add(art.joined(blooming, "flowers"));
  summer.range(0, 400, 20);
  pieces.push_back(scene.add(art.joined(large, "gardens")));
  pieces.back().range(0, 400, 20);
  for (auto* all : {&pieces, &kept}) for (Piece& p : *all) p.set({"open", 1});
}

void Dressing::strew(const World& world) {
  std::map<std::string, std::vector<Copy>> thrown;
  Random random(41);
  const auto shade = [&] { const double s = random.real(0.85, 1.1); return Color(s, s, s); };
  for (const Wall& w : WALLS)
    each_piece(world, w.on, ALL, [&](const mat4& piece) {
      const dvec2 way = w.to - w.from;
      const int count = std::max(1, int(length(way) / 0.62));
      for (int i = 0; i < count; ++i) {
        const double t = (i + random.real(0.2, 0.8)) / count, size = random.real(0.65, 1.25), kind = random.real(), gap = random.real();
        if (gap < 0.2) continue;
        const dvec2 at = w.from + way * t;
        const mat4 grows = piece * turned(vec3(at.x, 0, at.y), std::atan2(-way.y, way.x) * (180 / PI) + 180, size);
        thrown[kind < 0.5 ? "weeds_a" : "weeds_b"].push_back(Copy(grows, shade()));
      }
    });
  for (int i = 0; i < 700; ++i) {  // grass comes back where fewer feet go
    const double a = random.real(0, TAU), r = random.real(9, 26), turn = random.real(0, 360), size = random.real(0.7, 1.35), luck = random.real();
    const dvec2 at(r * std::cos(a), r * std::sin(a));
    if (luck > smoothstep(10, 25, r) * (0.55 + world.ground.fine_noise(3 * at.x, 3 * at.y)) || Ground::road_distance(at.x, at.y) < 2.2) continue;
    if (paved(at) > -0.1) continue;
    thrown["turf"].push_back(Copy(turned(vec3(at.x, 0, at.y), turn, size), shade()));
  }
  for (int i = 0; i < 26; ++i) {
    const double a = random.real(0, TAU), r = 24 * std::sqrt(random.real(0.05, 1)), turn = random.real(0, 360), size = random.real(0.7, 1.3);
    thrown[i % 3 ? "fallen" : "straw"].push_back(Copy(turned(vec3(r * std::cos(a), 0, r * std::sin(a)), turn, size), shade()));
  }

  for (const auto& [name, copies] : thrown) {
    strewn.push_back(scene.add(thing(scene.art, name)));
    strewn.back().copies(copies);
    strewn.back().shadow(Shadow::NONE);
    strewn.back().set({"open", 1});
  }
}

void Dressing::let_out_smoke(const World& world) {
  const auto stream = [&](const Spray& spray, const char* on, vec3 at, std::vector<Piece>& to) {
    each_piece(world, on, ALL, [&](const mat4& piece) { to.push_back(Piece(scene.let_out(spray, vec3(piece * vec4(at, 1))))); });
  };
  for (const Chimney& c : CHIMNEYS)
    stream({.material = Material("puff"), .count = 18, .life = 9, .vary = 0.3, .stream = true, .settled = true,
            .spread = 9, .speed = {0.5, 0.75}, .pull = {0.045f, 0, 0.02f}, .swirl = 0.10,
            .size = {0.5 * c.thick, 0.8 * c.thick}, .sizes = {0.5, 1.6, 2.8, 4},
            .color = {0.62, 0.60, 0.58, 0.34}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0.6}, {1, 1, 1, 0.25}, {1, 1, 1, 0}},
            .angle = {0, 360}, .spin = {-14, 14}},
           c.on, c.top, pieces);
  stream({.count = 14, .life = 1.6, .vary = 0.5, .stream = true, .settled = true,
          .from = Spray::BOX, .extent = {0.4f, 0.02f, 0.25f}, .spread = 22, .speed = {0.4, 1.1}, .swirl = 0.3,
          .size = {0.015, 0.04}, .sizes = {1, 0.4},
          .color = {2.4, 0.8, 0.18}, .colors = {{1, 1, 1, 1}, {1, 0.7, 0.5, 0.8}, {0.6, 0.3, 0.2, 0}}},
         "v_smithy", {-1.43f, 1.05f, 1.1f}, pieces);
  stream({.count = 5, .life = 5, .vary = 0.4, .stream = true, .settled = true,
          .from = Spray::BALL, .extent = vec3(0.34f), .spread = 180, .speed = {0.05, 0.2}, .orbit = 0.45, .swirl = 0.9,
          .size = {0.025, 0.045},
          .color = {1.3, 0.95, 0.55}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 1}, {1, 1, 1, 0}}},
         "v_lantern", {0, 1.75f, 0}, moths);
}

void Dressing::set(const Preset& p) {
  const double share = std::clamp(p.tufts / 700.0, 0.25, 1.0), far = VILLAGE_R + 60 * share;
  for (Piece& s : strewn) {
    s.copies_shown(size_t(double(s.copies()) * share));
    s.range(0, far, 8);
  }
  for (Piece& k : kept) k.range(0, far, 8);
}

void Dressing::step() {
  summer.show(scene.art.looks.shared("season").x < 0.5);
  const double now = scene.art.looks.shared("hour").x;
  if (now == lit) return;
  lit = now;
  for (Lamp& l : lamps) {
    const double strength = std::max(l.by_day, lit);
    l.piece.light(l.light * strength, l.reach);
    l.piece.show(strength > 0.05);
  }
  for (Piece& m : moths) m.show(lit > 0.5);
}
