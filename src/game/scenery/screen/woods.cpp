#include "game/scenery/screen/woods.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/district/place.h"
#include "game/outposts/sites.h"
#include "game/scenery/screen/place.h"

using namespace draw;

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
  constexpr double SIZE = 0.78, SQUARE = 40;
  Random tints(31);
  for (const bool first : {true, false}) {
    const ModelPtr fir = scene.art.model(first ? "assets/world/fir_a.glb" : "assets/world/fir_b.glb");
    std::vector<Copy> firs;
    for (const Tree& t : all) {
      const double light = tints.real(0.70, 1.05), warm = tints.real(-0.09, 0.09);
      if ((t.shade < 0.5) != first) continue;
      firs.push_back(Copy(placed(t.foot - dvec3(0, 0.15, 0), t.turn, t.size * SIZE), {light * (1 + warm), light, light * (1 - warm)}));
    }
    for (const auto& [square, copies] : by_square(firs, SQUARE))
      for (const bool is_far : {false, true}) {
        auto& list = is_far ? far : near;
        list.push_back(scene.add(fir->shape(is_far ? "far" : "near")));
        list.back().copies(copies);
      }
  }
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
    for (const auto& [square, copies] : by_square(*places, 40)) {
      under.push_back(scene.add(shape));
      under.back().copies(copies), under.back().range(0, 70, 10);
      if (places == &ferns) under.back().shadow(Shadow::NONE);
    }
  }
  say("SCENERY ferns %d stumps %d", ferns.size(), stumps.size());
}

void Woods::set(const Preset& p) {
  for (Piece& piece : near) piece.range(0, p.near_trees, 10);
  for (Piece& piece : far) piece.range(p.near_trees, 1e9, 10);
}
