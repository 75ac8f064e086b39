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
  enum { STANDS, TALL, GONE } winter = STANDS;  // what is tall throws a shadow on snow; what withers or lies under it is gone
};
constexpr Kind KINDS[] = {
    {"rose", 0.8, 1.3, 130, 0.25, [](const Spot& s) { return (1 - s.wood) * 0.5 + 0.5 * s.edge; }, true, Kind::TALL},
    {"bramble", 0.8, 1.4, 70, 0.2, [](const Spot& s) { return s.edge; }, true},
    {"hazel", 0.8, 1.2, 130, 0.2, [](const Spot& s) { return 0.9 * s.edge + 0.3 * (1 - s.wood); }, true, Kind::TALL},
    {"juniper", 0.7, 1.2, 110, 0.3, [](const Spot& s) { return (1 - s.wood) * (0.25 + 0.75 * s.high) * (1 - s.moist); }, false, Kind::TALL},
    {"fireweed", 0.7, 1.1, 80, 0.45, [](const Spot& s) { return s.edge + 0.3 * (1 - s.wood); }, true, Kind::GONE},
    {"hogweed", 0.7, 1.1, 80, 0.3, [](const Spot& s) { return (1 - s.wood) * s.moist; }, true, Kind::GONE},
    {"young_fir", 0.5, 1.0, 60, 0.1, [](const Spot& s) { return 0.8 * s.edge + 0.3 * s.wood; }, false},
    {"agaric", 0.8, 1.5, 28, 0.2, [](const Spot& s) { return 0.6 * s.wood; }, false, Kind::GONE},
    {"boletus", 0.8, 1.4, 28, 0.2, [](const Spot& s) { return 0.5 * s.wood + 0.3 * s.edge; }, false, Kind::GONE},
    {"fallen", 0.7, 1.5, 45, 0.0, [](const Spot& s) { return 0.7 * s.wood; }, false, Kind::GONE},
};
constexpr size_t MANY = std::size(KINDS);
}  // namespace

struct Undergrowth::Planting {
  Random random{79};
  std::vector<Copy> all[MANY]{};  // of each kind
};

/// Three boughs across each other: all that the sun needs to see of a bush.
static Mesh crossed_boughs() {
  Mesh m;
  for (const double turn : {0.0, TAU / 6, TAU / 3}) {
    const vec3 side(0.6 * std::cos(turn), 0, 0.6 * std::sin(turn));
    const u32 first = m.add(-side);
    m.add(side, {0, 1, 0}, {1, 0});
    m.add(side + vec3(0, 1, 0), {0, 1, 0}, {1, 1});
    m.add(vec3(0, 1, 0) - side, {0, 1, 0}, {0, 1});
    m.quad(first, first + 1, first + 2, first + 3);
  }
  return m;
}

/// Each kind where it likes to grow, and in company.
void Undergrowth::plant_shrubs(Work& work) {
  const auto planting = std::make_shared<Planting>();
  for (int part = 0; part < 10; ++part) work.then([this, planting] { for (int n = 0; n < 889; ++n) plant_group(*planting); });
  work.then([this, planting] {
    const ModelPtr model = scene.art.model("assets/world/under.glb");
    const auto leaves = [&](const char* name) { return model->shape(name)->levels[0].parts[0].material; };  // of all that share its picture
    leaves("rose").set({"wind", LOW_WIND}).set({"twigs", scene.art.picture("assets/world/shrub_bare.png")});
    leaves("hazel").set({"twigs", scene.art.picture("assets/world/beech_bare.png")});
    boughs = scene.art.shape(crossed_boughs(), leaves("hazel"), "crossed boughs");
    for (size_t i = 0; i < MANY; ++i)
      for (Piece& p : by_square(scene, model->shape(KINDS[i].name), planting->all[i], SQUARE)) {
        p.range(0, KINDS[i].until, 10);
        p.shadow(Shadow::NONE);
        if (KINDS[i].winter == Kind::TALL) shade(p);
        if (KINDS[i].winter == Kind::GONE) buried.push_back(p);
        shrubs.push_back(std::move(p));
      }
    plant_hedges(model->shape("hazel"));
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

/// Bushes on both sides of two of the village's roads.
void Undergrowth::plant_hedges(const ShapePtr& hazel) {
  const Ground& g = world.ground;
  std::vector<Copy> bushes;
  Random random(92);
  for (const int zone : {2, 6}) {
    const dvec2 way = normalize(ZONES[zone].centre), side(-way.y, way.x);
    for (const double aside : {-4.6, 4.6})
      for (double along = 31; along < 76; along += 0.95) {
        const double size = random.real(0.85, 1.2), turn = random.real(0, TAU), light = random.real(0.85, 1.1), off = random.real(-0.25, 0.25);
        const bool gap = std::sin(along * 0.33 + aside) > 0.86;
        const dvec2 p = way * along + side * (aside + off);
        if (gap || Field::at(p) || Ground::water_distance(p.x, p.y) < 6 || Ground::road_distance(p.x, p.y) < 3.6) continue;
        bushes.push_back(Copy(placed({p.x, g.land_at(p.x, p.y) - 0.06, p.y}, turn, size), Color(light, light, light), vec4(float(turn), 0, 0, 1)));
      }
  }
  hedges = by_square(scene, hazel, bushes, 120);
  for (Piece& p : hedges) {
    p.range(0, 70, 10);
    p.shadow(Shadow::NONE);
    shade(p);
  }
}

void Undergrowth::shade(const Piece& bushes) {
  Piece& p = shades.emplace_back(scene.add(boughs));
  p.copies_of(bushes);
  p.range(0, 70);
  p.shadow(Shadow::ONLY);
  p.show(false);
}

void Undergrowth::snow(bool lies) {
  for (Piece& p : shades) p.show(lies);
  for (Thing& t : buried) t.show(!lies);
}

void Undergrowth::set(const Preset& p) {
  for (Piece& s : shrubs) s.copies_shown(std::max<size_t>(1, s.copies() * size_t(std::min(p.reach, 4)) / 4));
}
