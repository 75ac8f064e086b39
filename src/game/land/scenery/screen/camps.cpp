#include "game/land/scenery/screen/camps.h"
#include "engine/draw/model.h"
#include "engine/draw/particles.h"
#include "game/land/ground/zones.h"
#include "game/land/places/outposts/towers.h"
#include "game/land/scenery/screen/footpaths.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {

/// A thing round the middle of a camp: which way from it, 0 pointing on along the road; metres; how it turns away from looking at it.
struct Relic { const char* what; double way, far, turn = 0, size = 1; };

/// A camp lies beside the end of its road. In the order of ZONES.
struct Camp {
  double on, aside;  // metres from the ground's middle, along the road from the village and to its right
  Relic things[12];
};
constexpr Camp CAMPS[std::size(ZONES)] = {
    // the village's meadows: a fold that boars have broken
    {6, 13, {{"hurdle", 0, 2.6, 180}, {"hurdle", 60, 2.5, 175}, {"hurdle", 120, 2.8, 190}, {"hurdle", 245, 2.6, 180}, {"scarecrow", 300, 5.5}, {"scarecrow", 150, 8.5, 30},
             {"logs", 205, 5.2, 90, 0.8}, {"jaws", 350, 5.6, 40}, {"shrine", 262, 8.2, 0, 0.9}, {"bones", 100, 0.6, 20, 0.7}}},
    // wolves
    {10, 12, {{"den", 0, 5.0}, {"den", 70, 6.5, 10, 0.8}, {"bones", 20, 1.4, 60}, {"bones", 200, 4.5, 10, 0.8}, {"bones", 120, 5.0, 130, 0.6}, {"skulls", 310, 3.0, 0, 0.8},
              {"jaws", 255, 6.0, 20}, {"jaws", 165, 7.5, 80}, {"cage", 225, 7.5, 30}, {"hurdle", 285, 7.5, 160}}},
    // robbers
    {5, 13, {{"fire", 0, 0}, {"kettle", 0, 0}, {"tent_red", 10, 5.2}, {"tent", 75, 5.4, 8}, {"tent_torn", 310, 5.0, -10}, {"loot", 42, 3.6}, {"stakes", 350, 8.6, 180}, {"stakes", 30, 8.8, 180},
             {"stakes", 95, 8.8, 180}, {"spikes", 215, 7.6, 180}, {"spikes", 175, 8.0, 180}, {"rack", 125, 5.6}}},
    // the southern wood, whose trees somebody fells
    {8, 12, {{"felled", 0, 5.5, 70}, {"felled", 65, 7.5, 100, 1.1}, {"felled", 230, 7.0, 40, 0.9}, {"kiln", 130, 7.0}, {"logs", 30, 2.8, 80}, {"logs", 180, 4.6, 100, 0.9}, {"fire", 0, 0},
             {"tent_torn", 305, 4.8}, {"totem", 262, 6.5}, {"spit", 0, 0}, {"jaws", 205, 9.5}}},
    // the marsh
    {8, -13, {{"hut", 0, 5.5}, {"hut", 110, 8.5, 25, 0.85}, {"boat", 45, 5.0, 70}, {"boat", 200, 6.5, 20, 0.9}, {"nets", 310, 4.5}, {"nets", 150, 4.6, 20}, {"totem", 250, 6.0}, {"shrine", 80, 3.2, 0, 0.9},
             {"grave_a", 225, 9.5}, {"skulls", 275, 3.5}}},
    // the western ruins: those who were buried here, and those who wake them
    {7, 13, {{"shrine", 0, 3.6, 0, 1.3}, {"fire", 0, 0}, {"skulls", 22, 2.6}, {"grave_a", 60, 6.0, 170}, {"grave_b", 80, 7.2, 185}, {"grave_a", 100, 5.6, 175}, {"grave_b", 122, 7.4, 190}, {"grave_a", 300, 6.5, 180},
             {"grave_b", 325, 7.6, 170}, {"bones", 215, 4.5, 40, 0.8}, {"totem", 180, 7.2}}},
    // the northern ridge: orcs
    {5, -13, {{"fire", 0, 0}, {"spit", 0, 0}, {"yurt", 10, 5.6, 0, 1.2}, {"yurt", 80, 6.0, 0, 1.05}, {"yurt", 300, 5.8}, {"totem", 225, 7.0, 0, 1.2}, {"totem", 180, 7.2, 0, 1.1}, {"stakes", 45, 9.2, 180}, {"stakes", 345, 9.0, 180},
             {"skulls", 150, 4.0, 0, 1.2}, {"rack", 120, 6.2}}},
    // the frozen mountains, where travellers ended
    {7, 13, {{"cairn", 230, 7.5, 0, 1.2}, {"cairn", 140, 9.0}, {"sledge", 60, 4.2, 60}, {"tent_torn", 0, 4.8, 15}, {"tent_torn", 320, 5.4, -30, 0.9}, {"fire", 0, 0}, {"bones", 190, 4.0, 30, 1.3}, {"bones", 100, 7.0, 100, 1.1},
             {"totem", 275, 7.0, 0, 1.3}, {"spikes", 170, 7.0, 180}}},
};

/// Neither in a tree nor on a rock or a road, and level enough. Returns how high it lies there.
std::optional<double> room(const World& world, dvec2 at, double reach, bool wet) {
  const Ground& g = world.ground;
  if (Ground::road_distance(at.x, at.y) < 2 + reach) return {};
  for (const Tree& t : world.wilds.trees) if (length(dvec2(t.foot.x, t.foot.z) - at) < reach + 0.9) return {};
  for (const Rock& r : world.wilds.rocks) if (length(dvec2(r.at.x, r.at.z) - at) < reach + r.size) return {};
  for (const Crag& c : world.village.crags) if (length(dvec2(c.at.x, c.at.z) - at) < reach + 0.5 * c.size) return {};
  double low = INFINITY, high = -INFINITY;
  for (double a = 0; a < TAU; a += TAU / 6) {
    const double h = g.land_at(at.x + reach * std::cos(a), at.y + reach * std::sin(a));
    low = std::min(low, h), high = std::max(high, h);
  }
  if (high - low > 0.35 + 0.4 * reach || (!wet && low < WATER_Y + 0.3)) return {};
  return wet ? std::max(low, WATER_Y - 0.6) : mix(low, high, 0.25);
}

}  // namespace

const std::array<dvec2, std::size(ZONES)> HEARTHS = [] {
  std::array<dvec2, std::size(ZONES)> all;
  for (size_t i = 0; i < all.size(); ++i) {
    const dvec2 on = normalize(ZONES[i].centre), right(-on.y, on.x);
    all[i] = ZONES[i].centre + on * CAMPS[i].on + right * CAMPS[i].aside;
  }
  return all;
}();

double trodden_distance(double x, double z) {
  double least = std::min(Ground::road_distance(x, z), Footpath::distance({x, z}) + 0.4);
  for (const dvec2& h : HEARTHS) least = std::min(least, length(h - dvec2(x, z)) - HEARTH_R);
  return least;
}

Camps::Camps(Work& work, Scene& scene, const World& world) : scene(scene) {
  for (size_t i = 0; i < std::size(ZONES); ++i) work.then([this, &world, i] { pitch(world, i); });
  work.then([this, &world] {
    const ModelPtr model = this->scene.art.model("assets/world/camp.glb");
    std::vector<Art::Placed> all;
    for (const dvec2& at : outposts::hearths(world.ground)) {
      const dvec3 place(at.x, world.ground.height_at(at.x, at.y), at.y);
      for (const char* what : {"fire", "kettle"}) all.push_back({model->shape(what), placed(place, 0, 1), {}});
      light_fire(vec3(place));
    }
    things.push_back(this->scene.add(this->scene.art.joined(all, "hearths")));
  });
  work.then([this] { step(); });
}

void Camps::pitch(const World& world, size_t number) {
  const ModelPtr model = scene.art.model("assets/world/camp.glb");
  const Camp& camp = CAMPS[number];
  const dvec2 on = normalize(ZONES[number].centre), right(-on.y, on.x);
  const dvec2 hearth = HEARTHS[number];
  std::vector<Art::Placed> all, warm;  // no snow stays where it burns
  for (const Relic& t : camp.things) {
    if (!t.what) break;
    const ShapePtr shape = model->shape(t.what);
    const vec3 size = shape->box.size() * float(t.size);
    const double reach = 0.4 * std::max(size.x, size.z);
    const bool wet = std::string_view(t.what) == "hut" || std::string_view(t.what) == "boat";
    for (int tries = 0; tries < 20; ++tries) {  // farther and farther to both sides of where it should stand
      const double way = (t.way + (tries % 2 ? 9 : -9) * ((tries + 1) / 2)) * (PI / 180), far = t.far + 0.25 * tries;
      const dvec2 at = hearth + (on * std::cos(way) + right * std::sin(way)) * far;
      const std::optional<double> high = room(world, at, reach, wet);
      if (!high) continue;
      const dvec2 back = hearth - at;
      const double looks = t.far > 0 ? std::atan2(back.x, back.y) : 0;
      (t.far > 0 ? all : warm).push_back({shape, placed({at.x, *high, at.y}, looks + t.turn * (PI / 180), t.size), {}});
      if (t.what == std::string_view("fire")) light_fire({at.x, *high, at.y});
      break;
    }
  }
  for (const auto* part : {&warm, &all}) {
    if (part->empty()) continue;
    things.push_back(scene.add(scene.art.joined(*part, "camp")));
    things.back().range(0, 120, 12);  // each is a dozen calls
  }
  things.back().set({"open", 1});
}

std::array<Thing, 2> burn(Scene& scene, vec3 at, Thing on) {
  return {scene.let_out({.material = Material("puff"), .count = 16, .life = 8, .vary = 0.3, .stream = true, .settled = true,
                         .spread = 9, .speed = {0.5, 0.8}, .pull = {0.04f, 0, 0.02f}, .swirl = 0.12,
                         .size = {0.3, 0.5}, .sizes = {0.5, 1.6, 2.8, 4},
                         .color = {0.50, 0.48, 0.46, 0.30}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 1, 1, 0.6}, {1, 1, 1, 0.25}, {1, 1, 1, 0}},
                         .angle = {0, 360}, .spin = {-14, 14}}, at + vec3(0, 0.6f, 0), on),
          scene.let_out({.count = 46, .life = 0.8, .vary = 0.4, .stream = true, .settled = true,
                         .from = Spray::BALL, .extent = vec3(0.16f), .spread = 12, .speed = {0.5, 1.1}, .swirl = 0.25,
                         .size = {0.12, 0.26}, .sizes = {1, 0.3},
                         .color = {1.1, 0.4, 0.09}, .colors = {{1, 1, 1, 0}, {1, 1, 1, 1}, {1, 0.5, 0.3, 0.5}, {0.6, 0.2, 0.1, 0}}},
                        at + vec3(0, 0.2f, 0), on)};
}

void Camps::light_fire(vec3 at) {
  for (const Thing part : burn(scene, at)) smoke.push_back(Piece(part));
  fires.push_back(scene.lamp(at + vec3(0, 0.8f, 0), {}, 9));
}

void Camps::step() {
  const double now = scene.art.looks.shared("hour").x;
  if (now == lit) return;
  lit = now;
  for (Piece& f : fires) f.light(Color(4.6, 1.75, 0.5) * std::max(0.25, lit), 10);
}
