#include "game/scenery/screen/woods.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/district/place.h"
#include "game/outposts/sites.h"
#include "game/scenery/screen/place.h"

using namespace draw;

static constexpr double SQUARE = 40;  // metres of land that are drawn and remade together

/// The trees among which one walks, and those that only clothe the mountains beyond.
Woods::Woods(Scene& scene, const World& world) : scene(scene), world(world) {
  std::vector<Tree> all = world.wilds.trees;
  Random random(4711);
  const Ground& g = world.ground;
  for (int tries = 0; tries < 60'000; ++tries) {
    const double turn = random.real(0, TAU), r = random.real(206, 430), size = random.real(0.8, 1.7), yaw = random.real(0, TAU), shade = random.real(), thick = random.real();
    const double x = r * std::cos(turn), z = r * std::sin(turn), h = g.land_at(x, z);
    const double rise = std::max(std::abs(g.land_at(x + 2, z) - h), std::abs(g.land_at(x, z + 2) - h)) / 2;
    if (h < 12 || h > 78 || rise > 1.5 || Lands::cyber(x, z) > 0 || Lands::near_pass(x, z, 14) || Ground::road_distance(x, z) < 14 || Marches::contains(x, z) || x < district::CUT_X) continue;
    if (thick < 0.25 + 0.9 * g.fine_noise(0.6 * x, 0.6 * z) + 0.3 * (1.5 - rise)) all.push_back({{x, h - 0.4 * rise, z}, size, yaw, shade});
  }
  plant_firs(all);
  plant_undergrowth();
}

void Woods::plant_firs(const std::vector<Tree>& all) {
  constexpr double SIZE = 0.78;
  for (const int kind : {0, 1}) {
    firs[kind] = scene.art.model(kind ? "assets/world/fir_b.glb" : "assets/world/fir_a.glb");
    for (const auto& [form, base] : {std::pair("near", Color(0.78, 0.86, 0.72)), {"far", Color(0.62, 0.7, 0.58)}})
      for (const Shape::Part& part : firs[kind]->shape(form)->levels[0].parts)
        if (scene.art.looks.knows(scene.art.looks.wear(part.material), "through")) seasonal.push_back({part.material, base});  // not the bark
  }
  season_trees(0, 0, 0, 0);
  Random tints(31);
  for (const Tree& t : all) {
    const double light = tints.real(0.70, 1.05), warm = tints.real(-0.09, 0.09);
    stands[{cell(t.foot.x, SQUARE), cell(t.foot.z, SQUARE)}].firs[t.shade < 0.5 ? 0 : 1].push_back(
        Copy(placed(t.foot - dvec3(0, 0.15, 0), t.turn, t.size * SIZE), {light * (1 + warm), light, light * (1 - warm)}));
  }
  for (auto& [square, stand] : stands) show(stand);
}

void Woods::show(Stand& stand) {
  stand.near.clear(), stand.far.clear(), stand.blocks.clear();
  for (const int kind : {0, 1}) {
    std::vector<Copy> usual, caught;
    for (const Copy& c : stand.firs[kind]) (std::hypot(c.at().x - circle.x, c.at().z - circle.y) < circle.z ? caught : usual).push_back(c);
    const auto add = [&](std::vector<Piece>& to, const ShapePtr& shape, const std::vector<Copy>& copies, const Material& worn = {}) {
      if (copies.empty()) return;
      to.push_back(scene.add(shape, worn));
      to.back().copies(copies);
    };
    add(stand.near, firs[kind]->shape("near"), usual), add(stand.far, firs[kind]->shape("far"), usual);
    if (caught.empty()) continue;
    if (!glitched[kind]) glitched[kind] = scene.art.model(kind ? "assets/fx/glitch_fir_b.glb" : "assets/fx/glitch_fir_a.glb");
    if (!blocks) blocks = Material("glitch_voxel", {{"cell", 0.45}});
    add(stand.blocks, glitched[kind]->shape("glitch_fir"), caught, blocks);
  }
  set_ranges(stand);
}

/// The far form stands there already while the near one fades.
void Woods::set_ranges(Stand& stand) const {
  constexpr double SOFT = 10;
  for (Piece& p : stand.near) p.range(0, near_end, SOFT);
  for (Piece& p : stand.far) p.range(near_end - SOFT, 1e9, SOFT);
  for (Piece& p : stand.blocks) p.range(0, 260);
}

void Woods::set(const Preset& p) {
  near_end = p.near_trees;
  for (auto& [square, stand] : stands) set_ranges(stand);
}

void Woods::glitch_trees(vec4 now) {
  if (now == circle) return;
  const vec4 before = std::exchange(circle, now);
  for (auto& [square, stand] : stands) {
    const vec2 middle((double(square.first) + 0.5) * SQUARE, (double(square.second) + 0.5) * SQUARE);
    const auto touches = [&](const vec4& c) { return c.z > 0 && distance(middle, vec2(c)) <= c.z + 30; };
    if (touches(before) || touches(now)) show(stand);
  }
}

Color Woods::season_color(const Color& base, double snow, double autumn, double spring, double summer) {
  const auto times = [&](double r, double g, double b) { return Color(r * base.r, g * base.g, b * base.b, base.a); };
  return Color(base).toward(times(0.95, 0.86, 0.7), autumn).toward(times(0.9, 1.1, 0.85), spring).toward(times(1.05, 1, 0.82), summer).toward({0.92, 0.95, 1.0}, 0.55 * snow);
}
void Woods::season_trees(double snow, double autumn, double spring, double summer) {
  for (const auto& [material, base] : seasonal) material.set({"tint", season_color(base, snow, autumn, spring, summer)});
}

/// Ferns and rotten stumps, which nobody runs into.
void Woods::plant_undergrowth() {
  const Ground& g = world.ground;
  Random random(77);
  std::vector<Copy> ferns, stumps;
  for (int n = 0; n < 26'000; ++n) {
    const double x = random.real(-EDGE, EDGE), z = random.real(-EDGE, EDGE), size = random.real(0.8, 1.7), yaw = random.real(0, TAU), kind = random.real();
    if (g.wooded(x, z) < 0.55 || Ground::road_distance(x, z) < 3.5 || g.crypt.near(x, z, 3) || g.tower.near(x, z, 3) || outposts::near(x, z, 1)) continue;
    const double h = g.height_at(x, z);
    if (std::abs(g.height_at(x + 1, z) - h) > 0.8) continue;
    if (kind < 0.93) ferns.push_back(Copy(placed({x, h - 0.03, z}, yaw, 1.5 * size)));
    else stumps.push_back(Copy(placed({x, h - 0.05, z}, yaw, 1.1 * size)));
  }
  for (const auto& [places, name] : {std::pair(&ferns, "fern"), {&stumps, "stump"}}) {
    const ShapePtr shape = scene.art.model(fill("assets/world/%s.glb", name))->shape(name);
    for (const auto& [square, copies] : by_square(*places, SQUARE)) {
      under.push_back(scene.add(shape));
      under.back().copies(copies), under.back().range(0, 70, 10);
      if (places == &ferns) under.back().shadow(Shadow::NONE);
    }
  }
  say("SCENERY ferns %d stumps %d", ferns.size(), stumps.size());
}
