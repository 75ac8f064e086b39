// Water: wherever the ground lies under its level. It flows along its rivers' beds and foams round what stands in it.
#include "game/land/district/place.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

namespace {

/// A river's middle line with its corners rounded.
class Stream {
 public:
  explicit Stream(std::span<const dvec2> corners) : line(corners.begin(), corners.end()) {
    for (int round = 0; round < 3; ++round) {
      std::vector<dvec2> finer{line.front()};
      for (size_t i = 0; i + 1 < line.size(); ++i) {
        finer.push_back(mix(line[i], line[i + 1], 0.25));
        finer.push_back(mix(line[i], line[i + 1], 0.75));
      }
      finer.push_back(line.back());
      line = std::move(finer);
    }
  }

  struct Spot { double along, aside; dvec2 way; };  // metres from the spring, and to the left of the middle; where it flows
  Spot at(dvec2 p) const {
    Spot nearest{0, 1e9, {0, 1}};
    double walked = 0;
    for (size_t i = 0; i + 1 < line.size(); ++i) {
      const dvec2 way = line[i + 1] - line[i];
      const auto [away, t] = on_segment(p, line[i], line[i + 1]);
      const dvec2 to = p - line[i];
      const bool right = way.x * to.y < way.y * to.x;
      if (away < std::abs(nearest.aside)) nearest = {walked + t * length(way), right ? -away : away, normalize(way)};
      walked += length(way);
    }
    return nearest;
  }

 private:
  std::vector<dvec2> line;
};

const Stream& stream(dvec2 p) {
  static const Stream VALLEY{RIVER}, JUNGLE{Lands::RIVER};
  return p.y > 262 ? JUNGLE : VALLEY;
}

double out_of_lake(dvec2 p) { return length(p - LAKE) - LAKE_R; }
double rapids(const Ground& g, double along) { return smoothstep(0.15, 0.5, g.fine_noise(along * 0.55, 900)); }

struct Wave { double river = 0, open = 0, wild = 0; vec2 run{0}; };  // as shaders/water.glsl takes it

Wave wave(const Ground& g, dvec2 p) {
  const Stream::Spot s = stream(p).at(p);
  const double river = smoothstep(1, 14, out_of_lake(p)) * smoothstep(12, 7, std::abs(s.aside));
  const double open = std::max(4.3 - std::abs(s.aside), 4.3 - out_of_lake(p));
  return {river, clamp(open / 16, 0, 1), river * rapids(g, s.along), {s.along, s.aside}};
}

/// Water over a square grid of heights: adds a shape for each 64 m of it, where `wet` says so.
void flood(Work& work, Thing on, const Material& look, const std::vector<float>& heights, int side, dvec2 north_west,
           std::function<Wave(dvec2)> waves, std::function<bool(dvec2)> wet) {
  constexpr int CHUNK = 64;
  for (int j0 = 0; j0 < side - 1; j0 += CHUNK) work.then([=, &heights]() mutable {
    const auto depth = [&](int i, int j) { return WATER_Y - heights[size_t(j * side + i)]; };
    const auto place = [&](int i, int j) { return north_west + dvec2(i, j) * Ground::CELL; };
    for (int i0 = 0; i0 < side - 1; i0 += CHUNK) {
      Mesh m;
      std::vector<u32> numbers((CHUNK + 1) * (CHUNK + 1), ~0u);
      const auto corner = [&](int i, int j) {
        u32& n = numbers[size_t((j - j0) * (CHUNK + 1) + i - i0)];
        if (n != ~0u) return n;
        const dvec2 p = place(i, j);
        const Wave w = waves(p);
        return n = m.add({p.x, WATER_Y, p.y}, {0, 1, 0}, w.run, {w.river, w.open, w.wild}, clamp((depth(i, j) + 1) / 5, 0, 1));
      };
      for (int j = j0; j < std::min(j0 + CHUNK, side - 1); ++j)
        for (int i = i0; i < std::min(i0 + CHUNK, side - 1); ++i) {
          const double deepest = std::max({depth(i, j), depth(i + 1, j), depth(i, j + 1), depth(i + 1, j + 1)});
          if (deepest <= 0 || !wet(place(i, j))) continue;
          m.quad(corner(i, j), corner(i, j + 1), corner(i + 1, j + 1), corner(i + 1, j));
        }
      if (!m.triangles.empty()) on.add(on.scene()->art.shape(std::move(m), look, "water", false));
    }
  });
}

/// Rings and wakes round rocks and piers that stand in the water.
Piece lay_foam(Scene& scene, const World& world) {
  std::vector<Copy> rings;
  const auto ring = [&](dvec2 p, double radius) {
    if (world.ground.land_at(p.x, p.y) > WATER_Y - 0.05) return;
    const Stream::Spot s = stream(p).at(p);
    const double flow = smoothstep(1, 12, out_of_lake(p)) * smoothstep(9, 5, std::abs(s.aside));
    const mat4 lies = placed({p.x, WATER_Y + 0.015, p.y}, std::atan2(s.way.x, s.way.y), radius);
    rings.push_back(Copy(lies, {}, vec4(float(flow), float(radius), float(rings.size()) * 0.37f, 0)));
  };
  for (const Rock& r : world.wilds.rocks) ring({r.at.x, r.at.z}, r.size * 0.9);
  for (const Crag& c : world.village.crags) ring({c.at.x, c.at.z}, c.size * 0.45);
  const auto& bridge = world.village.bridge;
  for (const double z : {-6.0, 0.0, 6.0})
    for (const double x : {-1.9, 1.9}) {
      const vec4 p = placed(bridge.middle, bridge.yaw, 1) * vec4(float(x), 0, float(z), 1);
      ring({p.x, p.z}, 0.25);
    }
  if (rings.empty()) return {};
  Piece foam = scene.add(scene.art.shape(plane(vec2(7, 7)), Material("foam", {}, 1), "foam"));
  foam.copies(rings);
  foam.range(0, 120, 30);
  return foam;
}

}  // namespace

void lay_water(Work& work, Scene& scene, const World& world, Pieces& to) {
  const Ground& g = world.ground;
  to.push_back(scene.add());
  const auto waves = [&g](dvec2 p) { return wave(g, p); };
  for (const bool marsh : {false, true}) {
    const auto wet = [&g, marsh](dvec2 p) {
      if ((g.region(MARSH, p.x, p.y) > 0.05) != marsh || Marches::contains(p.x, p.y)) return false;
      return !(p.x <= district::CUT_X && district::in_band(p.y));
    };
    const Material look = marsh ? Material("water", {{"deep", vec4(0.016f, 0.019f, 0.008f, 2.2f)}}) : Material("water");
    flood(work, to.back(), look, g.heights, Ground::GRID, dvec2(-Ground::HALF), waves, wet);
  }
  work.then([&] { to.push_back(lay_foam(scene, world)); });
}

/// No wind reaches the Sea of Glass, and it goes on to where the sky begins.
void flood_marches(Work& work, Thing marches, const World& world) {
  const std::vector<float>& heights = world.ground.marches.heights;
  if (!marches || heights.empty()) return;
  const Material glass("water", {{"deep", vec4(0.014f, 0.078f, 0.094f, 0.30f)}, {"land", vec4(0.10f, 0.12f, 0.10f, 0.03f)}, {"glass", vec4(1)},
                                 {"painted", marches.scene()->art.picture("assets/world/clouds.png", REPEATS)}});
  flood(work, marches, glass, heights, Marches::SIDE, Marches::CENTER - dvec2(Marches::HALF), [](dvec2) { return Wave{}; }, [](dvec2) { return true; });
  work.then([marches, glass]() mutable {
    constexpr double FAR = 4000, COAST = 330, BED = -9;  // metres; where the southern rim meets the sea
    const dvec2 end = Marches::CENTER + Marches::HALF, out = end + FAR;
    const auto sheets = [&](double y, Color c) {
      Mesh m;
      const std::pair<dvec2, dvec2> parts[] = {{{end.x, Marches::CENTER.y - Marches::HALF}, out}, {{Marches::CENTER.x + COAST, end.y}, {end.x, out.y}}};
      for (const auto& [from, to] : parts) {
        const u32 first = u32(m.corners.size());
        for (const dvec2 p : {from, dvec2(from.x, to.y), to, dvec2(to.x, from.y)}) m.add({p.x, y, p.y}, {0, 1, 0}, {}, c, 1);
        m.quad(first, first + 1, first + 2, first + 3);
      }
      return m;
    };
    Art& art = marches.scene()->art;
    marches.add(art.shape(sheets(BED, {0.02, 0.04, 0.04}), Material("plain shadowless"), "ground", false));  // mist ends on what is solid
    marches.add(art.shape(sheets(WATER_Y, {0, 0, 0}), glass, "water", false));
  });
}
