#include "game/land/scenery/screen/shore.h"
#include <glm/gtc/matrix_transform.hpp>
#include "engine/draw/model.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {

enum Kind { REED, BULRUSH, SEDGE, LILY, STONES, BRANCH, KINDS };
struct Row { const char* name; double seen, least, most; bool soft; };  // metres; sizes; whether it moves in the wind
constexpr Row ROWS[KINDS] = {
    {"reed", 110, 0.75, 1.15, true}, {"bulrush", 90, 0.8, 1.2, true}, {"sedge", 60, 0.8, 1.7, true},
    {"lily", 90, 0.8, 1.5, false}, {"stones", 70, 0.4, 1.0, false}, {"branch", 80, 0.7, 1.2, false}};

/// What stands at a spot, if anything: `chance` and `pick` are thrown for it.
std::optional<Kind> grown(const Ground& g, double x, double z, double chance, double pick) {
  const double depth = WATER_Y - g.land_at(x, z), lake = length(dvec2(x, z) - LAKE) - LAKE_R, marsh = g.region(MARSH, x, z);
  const bool still = lake < 9 || marsh > 0.2;
  const double patch = g.fine_noise(1.9 * x + 300, 1.9 * z), other = g.fine_noise(1.3 * x, 1.3 * z - 500);
  if (still && depth > 0.45 && pick < 0.5) {
    const bool grows = chance < 0.22 * smoothstep(0.05, 0.4, other) && (marsh > 0.2 || distance_to_line({x, z}, RIVER) > 9);
    return grows ? std::optional(LILY) : std::nullopt;
  }
  if (depth > -0.10 && depth < 0.55 && chance < (still ? 0.9 : 0.35) * smoothstep(0.02, 0.30, patch)) {
    return pick < (other > 0 ? 0.8 : 0.25) ? REED : BULRUSH;
  }
  if (depth > -0.35 && depth < 0.45 && marsh < 0.2 && chance < 0.5 * smoothstep(0.0, -0.3, patch)) return pick < 0.035 ? BRANCH : STONES;
  if (depth > -0.9 && depth < 0.05 && chance < 0.25 + 0.6 * marsh) return SEDGE;
  return {};
}

struct Planting {
  Random random{613};
  std::vector<Copy> copies[KINDS]{};
};
constexpr int LAKE_SHORE = 9000, RIVER_BANKS = 30'000, MARSHES = 32'000, TRIES = LAKE_SHORE + RIVER_BANKS + MARSHES;

void plant(Planting& planting, const World& world, int from, int to) {
  const Ground& g = world.ground;
  auto& [random, copies] = planting;
  for (int n = from; n < to; ++n) {
    const double round = random.real(0, TAU), off = random.real();
    const double chance = random.real(), pick = random.real();
    const double size = random.real(), turn = random.real(0, TAU), light = random.real(0.8, 1.15);
    dvec2 p = LAKE + dvec2(std::cos(round), std::sin(round)) * (LAKE_R - 6 + 14 * off);
    if (n >= LAKE_SHORE + RIVER_BANKS) {
      p = MARSH.centre + dvec2(std::cos(round), std::sin(round)) * (1.1 * MARSH.radius * std::sqrt(off));
    } else if (n >= LAKE_SHORE) {
      const double along = round / TAU * double(std::size(RIVER) - 1);
      const dvec2 &a = RIVER[size_t(along)], &b = RIVER[size_t(along) + 1], way = normalize(b - a);
      const double aside = 1.5 + 6 * off;
      p = mix(a, b, along - std::floor(along)) + dvec2(-way.y, way.x) * (n % 2 ? aside : -aside);
    }
    const double x = p.x, z = p.y;
    const dvec3& bridge = world.village.bridge.middle;
    if (std::hypot(x, z) > EDGE || Ground::road_distance(x, z) < 3.2 || length(dvec2(x, z) - dvec2(bridge.x, bridge.z)) < 13) continue;
    const std::optional<Kind> kind = grown(g, x, z, chance, pick);
    if (!kind) continue;
    const double foot = *kind == LILY ? WATER_Y : g.land_at(x, z);
    const double warm = g.region(MARSH, x, z) * 0.35;
    const mat4 stands = placed({x, foot, z}, turn, mix(ROWS[*kind].least, ROWS[*kind].most, size));
    copies[*kind].push_back(Copy(stands, {light * (1 + warm), light, light * (1 - warm)}));
  }
}

}  // namespace

Shore::Shore(Work& work, Scene& scene, const World& world) {
  constexpr int PART = 10'000;
  const auto planting = std::make_shared<Planting>();
  for (int n = 0; n < TRIES; n += PART) work.then([planting, &world, n] { plant(*planting, world, n, std::min(n + PART, TRIES)); });
  work.then([this, planting, &scene, &world] {
    const Ground& g = world.ground;
    auto& [random, copies] = *planting;
    const ModelPtr model = scene.art.model("assets/world/shore.glb");
    const Material swaying("leaf", {{"wind", vec4(0.16f, 2, 0, 0)}, {"lift", 0.5}});
    for (int kind = 0; kind < KINDS; ++kind) {
      const Row& row = ROWS[kind];
      ShapePtr shape = model->shape(row.name);
      if (row.soft) shape = scene.art.levels({{shape, 0.5 * row.seen}, {model->shape(std::string(row.name) + "_far"), row.seen}});
      for (Piece& p : by_square(scene, shape, copies[kind], 48, row.soft ? swaying : Material())) {
        p.shadow(Shadow::NONE);
        plants.push_back({std::move(p), row.seen});
      }
    }

    std::vector<Copy> veils;
    for (int n = 0; n < 120 && veils.size() < 28; ++n) {
      const double round = random.real(0, TAU), far = 0.85 * MARSH.radius * std::sqrt(random.real()), wide = random.real(11, 18), chance = random.real(0, 9);
      const double x = MARSH.centre.x + std::cos(round) * far, z = MARSH.centre.y + std::sin(round) * far;
      if (g.land_at(x, z) < WATER_Y + 0.4) veils.push_back(Copy(glm::scale(placed({x, WATER_Y + 1.3, z}, 0, 1), vec3(wide, 2.8, 1)), {}, vec4(float(chance))));
    }
    mist = scene.add(scene.art.quad(), Material("veil", {}, 2));
    mist.copies(veils);
    mist.range(0, 170, 20);
  });
}

void Shore::set(const Preset& p) {
  const double share = clamp(p.tufts / 540.0, 0.3, 1);
  for (auto& [p, seen] : plants) {
    p.copies_shown(size_t(std::ceil(double(p.copies()) * share)));
    p.range(0, seen * (0.3 + 0.7 * share), 12);
  }
}
