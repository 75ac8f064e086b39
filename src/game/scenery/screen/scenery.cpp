// Trees, rocks, village and bridge; the light of the hour.
#include "game/scenery/screen/scenery.h"
#include <glm/gtc/matrix_transform.hpp>
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/files/program.h"
#include "game/district/place.h"
#include "game/outposts/sites.h"

using namespace draw;

static mat4 placed(dvec3 at, double turn, double size) {
  mat4 m = glm::mat4_cast(glm::angleAxis(float(turn), vec3(0, 1, 0))) * float(size);
  m[3] = vec4(vec3(at), 1);
  return m;
}

/// Things of one kind, gathered by squares of land.
static std::map<std::pair<i64, i64>, std::vector<Copy>> by_square(const std::vector<mat4>& all, double side, const std::vector<Color>& colors = {}) {
  std::map<std::pair<i64, i64>, std::vector<Copy>> squares;
  for (size_t i = 0; i < all.size(); ++i) squares[{cell(all[i][3].x, side), cell(all[i][3].z, side)}].push_back(Copy(all[i], colors.empty() ? Color() : colors[i]));
  return squares;
}

Scenery::Scenery(draw::Scene& scene, const World& world) : scene(scene), world(world) {
  scene.art.worn = {{"*_twig", "leaf"}, {"*_leaf", "leaf"}, {"*_far", "leaf"}, {"night_*", "lamp"}};
  sky = Material("sky", {{"painted", scene.art.picture("assets/world/clouds.png", REPEATS)}});
  lay_ground();
  lay_water();
  plant_trees();
  plant_undergrowth();
  place_rocks();
  place_village();
  build_bridge();
  hour(10);
}

/// The trees among which one walks, and those that only clothe the mountains beyond.
void Scenery::plant_trees() {
  std::vector<Tree> all = world.wilds.trees;
  Random random(4711);
  const Ground& g = world.ground;
  for (int tries = 0; tries < 60'000; ++tries) {
    const double turn = random.real(0, TAU), r = random.real(206, 430), size = random.real(0.8, 1.7), yaw = random.real(0, TAU), shade = random.real(), thick = random.real();
    const double x = r * std::cos(turn), z = r * std::sin(turn), h = g.land_at(x, z);
    const double rise = std::max(std::abs(g.land_at(x + 2, z) - h), std::abs(g.land_at(x, z + 2) - h)) / 2;
    if (h < 12 || h > 78 || rise > 1.5 || Lands::near_pass(x, z, 14) || Ground::road_distance(x, z) < 14 || Marches::contains(x, z) || x < district::CUT_X) continue;
    if (thick < 0.25 + 0.9 * g.fine_noise(0.6 * x, 0.6 * z) + 0.3 * (1.5 - rise)) all.push_back({{x, h - 0.4 * rise, z}, size, yaw, shade});
  }
  plant_firs(all);
}

void Scenery::plant_firs(const std::vector<Tree>& all) {
  constexpr double SIZE = 0.78, SQUARE = 40;
  Random tints(31);
  for (const bool first : {true, false}) {
    const ModelPtr fir = scene.art.model(first ? "assets/world/fir_a.glb" : "assets/world/fir_b.glb");
    std::vector<mat4> places;
    std::vector<Color> colors;
    for (const Tree& t : all) {
      const double light = tints.real(0.70, 1.05), warm = tints.real(-0.09, 0.09);
      if ((t.shade < 0.5) != first) continue;
      places.push_back(placed(t.foot - dvec3(0, 0.15, 0), t.turn, t.size * SIZE));
      colors.push_back({light * (1 + warm), light, light * (1 - warm)});
    }
    for (const auto& [square, copies] : by_square(places, SQUARE, colors))
      for (const bool far : {false, true}) {
        Piece p = scene.add(fir->shape(far ? "far" : "near"));
        p.copies(copies);
        trees.push_back({std::move(p), far});
      }
  }
  plenty(amount);
}

/// Ferns and rotten stumps, which nobody runs into.
void Scenery::plant_undergrowth() {
  const Ground& g = world.ground;
  Random random(77);
  std::vector<mat4> ferns, stumps;
  for (int n = 0; n < 26'000; ++n) {
    const double x = random.real(-EDGE, EDGE), z = random.real(-EDGE, EDGE), size = random.real(0.8, 1.7), yaw = random.real(0, TAU), kind = random.real();
    if (g.wooded(x, z) < 0.55 || Ground::road_distance(x, z) < 3.5 || g.crypt.near(x, z, 3) || g.tower.near(x, z, 3) || outposts::near(x, z, 1)) continue;
    const double h = g.height_at(x, z);
    if (std::abs(g.height_at(x + 1, z) - h) > 0.8) continue;
    if (kind < 0.93) ferns.push_back(placed({x, h - 0.03, z}, yaw, 1.5 * size));
    else stumps.push_back(placed({x, h - 0.05, z}, yaw, 1.1 * size));
  }
  for (const auto& [places, name] : {std::pair(&ferns, "fern"), {&stumps, "stump"}}) {
    const ShapePtr shape = scene.art.model(fill("assets/world/%s.glb", name))->shape(name);
    for (const auto& [square, copies] : by_square(*places, 40)) {
      pieces.push_back(scene.add(shape));
      pieces.back().copies(copies), pieces.back().range(0, 70, 10);
      if (places == &ferns) pieces.back().shadow(Shadow::NONE);
    }
  }
  say("SCENERY ferns %d stumps %d", ferns.size(), stumps.size());
}

Plenty Plenty::of(int quality, bool light) {
  constexpr Plenty DESKTOP[] = {{2, 320}, {3, 540}, {4, 760}}, LIGHT[] = {{1, 140}, {2, 240}, {2, 380}};
  return (light ? LIGHT : DESKTOP)[std::clamp(quality, 0, 2)];
}

void Scenery::plenty(const Plenty& p) {
  amount = p;
  for (auto& [piece, far] : trees) far ? piece.range(p.near_trees, 1e9, 10) : piece.range(0, p.near_trees, 10);
  const vec2 fade(10 * (p.reach - 1.2), 10 * (p.reach - 0.1));
  blades = Material("grass", {{"fade", fade}}), petals = Material("grass", {{"fade", fade}, {"root", vec3(0.5f)}, {"tip", vec3(0.9f)}});
  cells.clear(), waiting.clear(), growing.reset();
  at_cell = {99999, 99999};
}

void Scenery::place_rocks() {
  for (const bool first : {true, false}) {
    const ModelPtr boulder = scene.art.model(first ? "assets/world/boulder_2.glb" : "assets/world/boulder_3.glb");
    const ShapePtr shape = boulder->shape("boulder");
    const double fit = 2 / std::max(shape->box.size().x, shape->box.size().z);
    std::vector<mat4> places;
    for (const Rock& r : world.wilds.rocks)
      if ((r.pick < 0.15) == first) places.push_back(glm::translate(placed(r.at, r.turn, r.size * fit), -shape->box.middle()));
    for (const auto& [square, copies] : by_square(places, 80)) {
      pieces.push_back(scene.add(shape));
      pieces.back().copies(copies), pieces.back().range(0, 260, 20);
    }
  }
  for (const Crag& c : world.village.crags) {
    pieces.push_back(scene.add(scene.art.model(fill("assets/world/crag_%d.glb", c.kind))->shape()));
    pieces.back().place(placed(c.at, c.yaw, c.size));
  }
}

void Scenery::place_village() {
  for (const VillagePiece& v : world.village.pieces) {
    const std::string file = std::string("assets/village/") + v.model + ".glb";
    if (!scene.art.files.exists(file)) continue;  // Not built yet: some pieces wait for the workshop
    pieces.push_back(scene.add(scene.art.model(file)));
    pieces.back().place(placed(v.foot, v.yaw, 1));
    if (v.model == std::string_view("v_lantern")) lamps.push_back(scene.lamp(vec3(v.foot) + vec3(0, 1.55f, 0), {}, 9));
  }
}

void Scenery::build_bridge() {
  Art& art = scene.art;
  const std::string planks = "assets/world/textures/old_planks_02";
  const Material wood("plain", {{"color", art.picture(planks + "_diff.jpg")}, {"bumps", art.picture(planks + "_nor.jpg", REPEATS)}, {"matter_map", art.picture(planks + "_arm.jpg", REPEATS)},
                                {"tint", Color(0.62, 0.56, 0.5)}, {"matter", vec4(1, 0, 0.5f, 0)}, {"spread", vec4(0, 0, 2.2f, 0)}});
  Mesh m;
  const auto add = [&](vec3 size, vec3 at) { m.join(draw::box(size), glm::translate(mat4(1), at)); };
  Random random(3);
  for (int n = 0; n < 40; ++n) {
    const double wider = random.real(-0.12, 0.12), aside = random.real(-0.04, 0.04);
    add({4.3 + wider, 0.09, 0.46}, {aside, -0.045, -9.75 + 0.5 * n});
  }
  for (const double x : {-1.7, 0.0, 1.7}) add({0.28, 0.32, 20}, {x, -0.25, 0});
  for (const double z : {-6.0, 0.0, 6.0}) {
    add({4.6, 0.3, 0.3}, {0, -0.55, z});
    for (const double x : {-1.9, 1.9}) add({0.3, 3.2, 0.3}, {x, -1.9, z});
  }
  for (const double x : {-2.12, 2.12}) {
    for (int n = 0; n < 9; ++n) add({0.16, 1.15, 0.16}, {x, 0.55, -9.6 + 2.4 * n});
    add({0.12, 0.14, 19.6}, {x, 1.08, 0}), add({0.1, 0.12, 19.6}, {x, 0.6, 0});
  }
  pieces.push_back(scene.add(art.shape(std::move(m), wood, "bridge")));
  pieces.back().place(placed(world.village.bridge.middle, world.village.bridge.yaw, 1));
}

void Scenery::hour(double hour) {
  struct Moment { double hour; Air air; double lamps; };
  static const Moment DAY[] = {{0, night(), 1}, {4.5, night(), 1}, {7, morning(), 0.15}, {9, morning(), 0}, {12, noon(), 0}, {16, noon(), 0}, {19, evening(), 0.6}, {20, evening(), 0.8}, {22, night(), 1}, {24, night(), 1}};
  hour = modulo(hour, 24);
  size_t i = 0;
  while (DAY[i + 1].hour < hour) ++i;
  const Moment &a = DAY[i], &b = DAY[i + 1];
  const double t = smoothstep(a.hour, b.hour, hour), lit = mix(a.lamps, b.lamps, t);
  scene.air = a.air.toward(b.air, t);
  scene.air.sky = sky, scene.air.mist_foot = WATER_Y;
  scene.art.looks.share("hour", vec4(float(lit)));
  for (Piece& l : lamps) l.light(Color(1.0, 0.55, 0.2) * (4.5 * lit), 11), l.show(lit > 0.05);
}
