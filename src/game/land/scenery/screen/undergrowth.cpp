#include "game/land/scenery/screen/undergrowth.h"
#include "engine/base/log.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/ground/zones.h"
#include "game/land/places/outposts/sites.h"
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/fields.h"
#include "game/land/scenery/screen/mountains.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

static constexpr double SQUARE = 40;
static const vec4 LOW_WIND(0.05f, 0.8f, 0.05f, 0);  // as the look `leaf` takes it

Undergrowth::Undergrowth(Work& work, Scene& scene, const World& world) : scene(scene), world(world) {
  work.then([this] { plant_ferns(); });
  plant_shrubs(work);
}

void Undergrowth::plant_ferns() {
  const Ground& g = world.ground;
  Random random(77);
  std::vector<Copy> all[2];
  for (int n = 0; n < 26'000; ++n) {
    const double x = random.real(-EDGE, EDGE), z = random.real(-EDGE, EDGE), size = random.real(0.8, 1.7), yaw = random.real(0, TAU), kind = random.real();
    if (g.wooded(x, z) < 0.55 || trodden_distance(x, z) < 3.5) continue;
    if (g.crypt.near(x, z, 3) || g.tower.near(x, z, 3) || outposts::near(x, z, 1) || Lands::in_tunnel(x, z)) continue;
    const double h = g.height_at(x, z);
    if (std::abs(g.height_at(x + 1, z) - h) > 0.8 || seen_height(x, z, h) < h) continue;
    if (kind >= 0.93) {
      all[1].push_back(Copy(placed({x, h - 0.05, z}, yaw, 1.1 * size)));
      continue;
    }
    const vec4 own(float(yaw), 0, 0.8f * float(g.region(FROST, x, z)), 0.6f);
    all[0].push_back(Copy(placed({x, h - 0.03, z}, yaw, 1.5 * size), Color(0.72, 0.76, 0.7), own));
  }
  for (const int kind : {0, 1}) {
    const char* name = kind ? "stump" : "fern";
    const ShapePtr shape = scene.art.model(phrase("assets/world/%s.glb", name))->shape(name);
    if (!kind) shape->levels[0].parts[0].material.set({"wind", LOW_WIND});
    for (Piece& p : by_square(scene, shape, all[kind], SQUARE)) {
      p.range(0, 70, 10);
      if (!kind) p.shadow(Shadow::NONE);
      ferns.push_back(std::move(p));
    }
  }
  say("SCENERY ferns %d stumps %d", all[0].size(), all[1].size());
}

namespace {
struct Spot { double wood, edge, high, moist; };  // 0 to 1
struct Kind {
  const char* name;
  double least, most, until;  // sizes; metres to which it shows
  double company;             // how closely its groups keep together
  double (*likes)(const Spot&);
  bool gold;                  // turns colour in autumn
};
constexpr Kind KINDS[] = {
    {"rose", 0.8, 1.3, 130, 0.25, [](const Spot& s) { return (1 - s.wood) * 0.5 + 0.5 * s.edge; }, true},
    {"bramble", 0.8, 1.4, 70, 0.2, [](const Spot& s) { return s.edge; }, true},
    {"hazel", 0.8, 1.2, 130, 0.2, [](const Spot& s) { return 0.9 * s.edge + 0.3 * (1 - s.wood); }, true},
    {"juniper", 0.7, 1.2, 110, 0.3, [](const Spot& s) { return (1 - s.wood) * (0.25 + 0.75 * s.high) * (1 - s.moist); }, false},
    {"fireweed", 0.7, 1.1, 80, 0.45, [](const Spot& s) { return s.edge + 0.3 * (1 - s.wood); }, true},
    {"hogweed", 0.7, 1.1, 80, 0.3, [](const Spot& s) { return (1 - s.wood) * s.moist; }, true},
    {"young_fir", 0.5, 1.0, 60, 0.1, [](const Spot& s) { return 0.8 * s.edge + 0.3 * s.wood; }, false},
    {"agaric", 0.8, 1.5, 28, 0.2, [](const Spot& s) { return 0.6 * s.wood; }, false},
    {"boletus", 0.8, 1.4, 28, 0.2, [](const Spot& s) { return 0.5 * s.wood + 0.3 * s.edge; }, false},
    {"fallen", 0.7, 1.5, 45, 0.0, [](const Spot& s) { return 0.7 * s.wood; }, false},
};
constexpr size_t MANY = std::size(KINDS);
}  // namespace

struct Undergrowth::Planting {
  Random random{79};
  std::vector<Copy> all[MANY]{};  // of each kind
};

/// Each kind where it likes to grow, and in company.
void Undergrowth::plant_shrubs(Work& work) {
  const auto planting = std::make_shared<Planting>();
  for (int part = 0; part < 10; ++part) work.then([this, planting] { for (int n = 0; n < 889; ++n) plant_group(*planting); });
  work.then([this, planting] {
    const ModelPtr model = scene.art.model("assets/world/under.glb");
    model->shape("rose")->levels[0].parts[0].material.set({"wind", LOW_WIND});  // of all that share its picture
    for (size_t i = 0; i < MANY; ++i)
      for (Piece& p : by_square(scene, model->shape(KINDS[i].name), planting->all[i], SQUARE)) {
        p.range(0, KINDS[i].until, 10);
        p.shadow(Shadow::NONE);
        shrubs.push_back(std::move(p));
      }
  });
}

/// Some of a kind as neighbours: a meadow with single ones all over looks buttoned.
void Undergrowth::plant_group(Planting& planting) const {
  constexpr int BUSHES = 9;
  const Ground& g = world.ground;
  Random& random = planting.random;
  const dvec2 middle{random.real(-EDGE, EDGE), random.real(-EDGE, EDGE)};
  const size_t number = size_t(random.whole(0, MANY - 1));
  const double room = random.real(2, 7);
  for (int n = 0; n < BUSHES; ++n) {
    const double round = random.real(0, TAU), off = room * std::sqrt(random.real());
    const double thrown = random.real(), yaw = random.real(0, TAU);
    const double light = random.real(0.85, 1.15), chance = random.real();
    const double x = middle.x + off * std::cos(round), z = middle.y + off * std::sin(round);
    if (Field::at({x, z})) continue;
    const Kind& kind = KINDS[number];
    const double r = std::hypot(x, z), wood = g.wooded(x, z), water = Ground::water_distance(x, z);
    if (r < VILLAGE_R + 7 || r > EDGE || g.region(BLIGHT, x, z) > 0.4) continue;
    const double h = g.height_at(x, z), company = g.fine_noise(2.1 * x + 137.0 * double(number), 2.1 * z);
    const Spot spot{wood, 1 - std::min(1.0, std::abs(wood - 0.4) / 0.35), smoothstep(4, 16, h), smoothstep(24, 9, water)};
    if (chance > kind.likes(spot) * smoothstep(kind.company - 0.1, kind.company + 0.15, company)) continue;
    if (h < WATER_Y + 0.7 || seen_height(x, z, h) < h || trodden_distance(x, z) < 3.5) continue;
    if (g.crypt.near(x, z, 3) || g.tower.near(x, z, 3) || outposts::near(x, z, 1) || Lands::near_pass(x, z, 7)) continue;
    if (std::abs(g.height_at(x + 1, z) - h) > 0.7 || std::abs(g.height_at(x, z + 1) - h) > 0.7) continue;
    if (std::any_of(std::begin(ZONES), std::end(ZONES), [&](const Zone& zone) { return distance(dvec2(x, z), zone.centre) < 12; })) continue;
    const double frost = g.region(FROST, x, z);
    if (frost > 0.4 && kind.gold) continue;  // no leaves in the eternal snow
    const mat4 stands = placed({x, h - 0.04, z}, yaw, mix(kind.least, kind.most, thrown));
    planting.all[number].push_back(Copy(stands, Color(1, 1, 1) * light, vec4(float(yaw), 0, 0.9f * float(frost), kind.gold)));
  }
}

void Undergrowth::set(const Preset& p) {
  for (Piece& s : shrubs) s.copies_shown(std::max<size_t>(1, s.copies() * size_t(std::min(p.reach, 4)) / 4));
}
