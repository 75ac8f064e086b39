#include "game/land/scenery/screen/mountains.h"
#include <cstring>
#include <set>
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "engine/draw/thinner.h"
#include "game/land/district/place.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

static constexpr int GRID = Ground::GRID;
static constexpr double GULLY = 2.2, DEEPEST = 9, LEDGE = 15;  // metres for each doubling of the water; at most; from ledge to ledge

/// 0 where something is built into the mountain or another land begins.
static double untouched(const Ground& ground, double x, double z) {
  if (x < district::CUT_X + 20 || ground.crypt.near(x, z, 14) || ground.tower.near(x, z, 14)) return 0;
  const dvec2 past = max(abs(dvec2(x, z) - Marches::CENTER) - Marches::HALF, dvec2(0));
  return smoothstep(4, 30, length(past)) * smoothstep(14, 24, on_segment({x, z}, Lands::TUNNEL_A, Lands::TUNNEL_B).distance);
}

// The ring has three forms, each in its own part of the sky; shaders/terrain.glsl knows the same. Beds of limestone in the west,
// columns in the north-east, and slopes of scree and woods about the passes.
static constexpr dvec2 COLUMNS{0.78, -0.63}, PASSES[] = {{-0.83, -0.56}, {-0.16, 0.99}};

/// How much of a pass is there, 0 to 1. Its sides come down in spurs.
static double pass(double x, double z) {
  static const Noise spurs(45, 0.009, 3);
  const dvec2 way = normalize(dvec2(x, z) + dvec2(1e-3, 0));
  double most = 0;
  for (const dvec2& p : PASSES) most = std::max(most, smoothstep(0.74, 0.985, dot(way, p) + 0.10 * spurs(x, z)));
  return most;
}

/// Where the ground ends the mountains come down to it: from the Marches one sees their backs.
static double backs(double x, double z) {
  static const Noise ridges(46, 0.012, 3);
  const double edge = Ground::HALF - std::max(std::abs(x), std::abs(z));
  return edge > 220 || x < district::CUT_X ? INFINITY : 8 + edge * (0.85 + 0.45 * ridges(x, z));
}

double seen_height(double x, double z, double height) {
  if (height > 8) height = std::min(height, backs(x, z));
  const double r = std::hypot(x, z);
  if (r < 200 || height < 20) return height;
  const double sky = 5 + 0.115 * std::min(r, 330.0) - 0.05 * std::max(0.0, r - 330);  // the line over which one shall see it
  if (height < sky) return height;
  return mix(height, sky + 0.16 * (height - sky), pass(x, z));
}

namespace {
struct Rain {
  std::vector<float> before, astray, water{};  // astray: it doesn't run quite straight; water: how many points' rain runs through each
  std::vector<u64> order{};  // of the points, from the highest down: above, the height as a number that sorts so; below, the point
  Noise bumps{41, 0.07, 3}, patches{42, 0.012, 2}, rough{43, 0.05, 3}, ribs{44, 0.11, 2};

  void begin() {
    order.resize(astray.size());
    for (size_t n = 0; n < order.size(); ++n) {
      const float depth = 0.f - astray[n];
      u32 bits;
      std::memcpy(&bits, &depth, 4);
      order[n] = u64(bits & 1u << 31 ? ~bits : bits | 1u << 31) << 32 | n;
    }
    std::sort(order.begin(), order.end());
    water.assign(astray.size(), 1);
  }
  /// Down the steepest way.
  void run(size_t from, size_t to) {
    for (size_t at = from; at < to; ++at) {
      const u32 n = u32(order[at]);
      const int i = int(n) % GRID, j = int(n) / GRID;
      if (i == 0 || j == 0 || i == GRID - 1 || j == GRID - 1) continue;
      u32 lowest = n;
      float steepest = 0;
      for (int dj = -1; dj <= 1; ++dj)
        for (int di = -1; di <= 1; ++di) {
          const u32 m = u32((j + dj) * GRID + i + di);
          if (const float fall = (astray[n] - astray[m]) / (di && dj ? 1.414f : 1.f); fall > steepest) steepest = fall, lowest = m;
        }
      if (lowest != n) water[lowest] += water[n];
    }
  }
};
}  // namespace

void weather(Work& work, std::vector<float>& heights, const Ground& ground) {
  const auto rain = std::make_shared<Rain>();
  work.rows(GRID, [&heights](i64 j) {
    for (i64 i = 0; i < GRID; ++i) {
      float& h = heights[size_t(j * GRID + i)];
      h = float(seen_height(double(i) * Ground::CELL - Ground::HALF, double(j) * Ground::CELL - Ground::HALF, h));
    }
  });
  work.then([rain, &heights] { rain->before = rain->astray = heights; });
  work.rows(GRID, [rain](i64 j) {
    for (i64 i = 0; i < GRID; ++i) rain->astray[size_t(j * GRID + i)] += float(5 * rain->bumps(double(i) * 2, double(j) * 2));
  });
  work.then([rain] { rain->begin(); });
  constexpr size_t PARTS = 4;
  for (size_t part = 0; part < PARTS; ++part)
    work.then([rain, part] {
      const size_t all = rain->order.size();
      rain->run(all * part / PARTS, all * (part + 1) / PARTS);
    });
  work.rows(GRID, [rain, &heights, &ground](i64 j) {
    const auto& [before, astray, water, order, bumps, patches, rough, ribs] = *rain;
    const auto at = [](const std::vector<float>& of, i64 i, i64 j) {
      const i64 row = std::clamp<i64>(j, 0, GRID - 1), column = std::clamp<i64>(i, 0, GRID - 1);
      return double(of[size_t(row * GRID + column)]);
    };
    for (i64 i = 0; i < GRID; ++i) {
      const double x = double(i) * Ground::CELL - Ground::HALF, z = double(j) * Ground::CELL - Ground::HALF, h = at(before, i, j);
      const double slope = std::hypot(at(before, i + 1, j) - at(before, i - 1, j), at(before, i, j + 1) - at(before, i, j - 1)) / (2 * Ground::CELL);
      if (slope < 1.2) continue;  // feet hold on it
      double lowest = h;  // round here: the foot of a wall stays as it was
      for (const i64 far : {-6, -3, 3, 6}) lowest = std::min({lowest, at(before, i + far, j), at(before, i, j + far)});
      const double steep = smoothstep(1.2, 1.8, slope) * smoothstep(4, 16, h - lowest) * untouched(ground, x, z);
      double run = 0, share = 0;  // of the water round here: a gully is wider than its stream
      for (i64 dj = -2; dj <= 2; ++dj)
        for (i64 di = -2; di <= 2; ++di) {
          const double near = 1 / (1.0 + double(di * di + dj * dj));
          run += near * std::log2(at(water, i + di, j + dj));
          share += near;
        }
      const double patch = patches(x, z), phase = (h + 9 * patch + 2 * rough(x, z)) / LEDGE, rise = phase - std::floor(phase);
      const dvec2 way = normalize(dvec2(x, z) + dvec2(1e-3, 0));
      const double columns = smoothstep(-0.1, 0.35, dot(way, COLUMNS) + 0.3 * patch), wooded = pass(x, z);
      const double ledge = LEDGE * (rise - rise * rise * rise) * clamp(0.75 + patch, 0.2, 1) * (1 - 0.8 * columns) * (1 - 0.6 * wooded);
      const double flute = 9 * columns * std::abs(ribs(x, z));
      heights[size_t(j * GRID + i)] = float(h - steep * (std::min(GULLY * run / share, DEEPEST) + ledge + flute));
    }
  });
}

/// A simpler form with flat faces.
static Mesh hewn(const Mesh& mesh, double error) {
  Thinner thinner({&mesh}, true);
  thinner.go(error);
  const std::vector<u32> left = thinner.triangles();
  Mesh flat;
  for (size_t t = 0; t < left.size(); t += 3) {
    const Corner *a = &mesh.corners[left[t]], *b = &mesh.corners[left[t + 1]], *c = &mesh.corners[left[t + 2]];
    const vec3 face = glm::cross(b->place - a->place, c->place - a->place);
    for (const Corner* corner : {a, b, c}) flat.triangles.push_back(flat.add(corner->place, normal(face), corner->uv));
  }
  return flat;
}

/// A model as the ground wants it: light on it, and no road near.
static ShapePtr as_ground(Art& art, const std::string& file, const Material& look) {
  Mesh all;
  for (const Shape::Part& part : art.model(file)->shape()->levels[0].parts) all.join(part.mesh);
  for (Corner& c : all.corners) {
    c.uv = {12, 0.3 + 0.7 * std::pow(c.color[1] / 255.0, 2)};
    std::fill_n(c.color, 4, u8(255));
  }
  std::vector<Shape::Level> levels;
  for (const double stray : {0.0, 0.025, 0.07}) {
    const double error = stray * all.box().size().y;
    levels.push_back({.error = error / 2, .parts = {{error > 0 ? hewn(all, error) : all, look}}});
  }
  return art.shape(std::move(levels), file, false);
}

/// Where rocks stand: three kinds in the slopes, two on the ridges.
struct Rocks { std::vector<Copy> faces[3], tors[2]; };

static Rocks scatter_rocks(const Ground& ground, const std::vector<float>& heights) {
  const auto height = [&](double x, double z) { return Ground::on_grid(heights, x, z); };
  Rocks rocks;
  std::set<Square> taken;
  Random random(613);
  for (int n = 0; n < 40'000; ++n) {
    const double x = random.real(-380, 330), z = random.real(-330, 330);
    const double size = random.real(0.6, 1.7), aside = random.real(-0.35, 0.35);
    const double kind = random.real();
    const double far = 5 * size, h = height(x, z);
    const Square square(cell(x, 14), cell(z, 14));
    if (h < WATER_Y + 3 || std::hypot(x, z) < 190 || taken.contains(square)) continue;
    if (untouched(ground, x, z) < 1 || Lands::near_pass(x, z, 30)) continue;  // the gorge is too steep for them
    const dvec2 fall = dvec2(height(x - far, z) - height(x + far, z), height(x, z - far) - height(x, z + far)) / (2 * far);
    const double slope = length(fall);
    // The ground's look reads from its colour which land a rock belongs to.
    const Color land(ground.region(MARSH, x, z), 0.6 * ground.region(FROST, x, z), ground.wooded(x, z));
    if (slope > 1.25 && slope < 3.2) {
      const dvec2 down = fall / slope, foot = dvec2(x, z) + down * (2 * far);
      if (h - height(foot.x, foot.y) < 1.8 * far) continue;  // one could walk up to it
      const dvec2 along(-down.y, down.x);  // its sides and its foot must end in the mountain, not in the air
      const auto buried = [&](double aside, double out, double low) {
        const dvec2 p = dvec2(x, z) + along * (aside * size) + down * (out * size);
        return height(p.x, p.y) > h + low * size;
      };
      if (!buried(8, 0, -3) || !buried(-8, 0, -3) || !buried(0, 3.2, -7.5) || !buried(5, 3.2, -7.5) || !buried(-5, 3.2, -7.5)) continue;
      const vec3 out = glm::angleAxis(float(aside), vec3(0, 1, 0)) * vec3(float(down.x), 0, float(down.y));
      const vec3 across = glm::cross(vec3(0, 1, 0), out);
      const float run = float(size * clamp(1.7 / slope, 0.25, 1.4)), tall = float(size);  // it leans back as the slope does
      const vec3 at = vec3(dvec3(x, h, z)) - out * (0.8f * run);
      rocks.faces[size_t(kind * 2.999)].push_back(Copy(mat4(vec4(across * tall, 0), vec4(0, tall, 0, 0), vec4(out * run, 0), vec4(at, 1)), land));
    } else if (slope < 0.8 && h > 46 && kind < 0.12 && h > std::max({height(x + 16, z), height(x - 16, z), height(x, z + 16), height(x, z - 16)})) {
      rocks.tors[n % 2].push_back(Copy(placed({x, h - 1.5 * size, z}, TAU * kind * 8, 9 * size), land));
    } else continue;
    taken.insert(square);
  }
  // The gorge's walls are steeper than any slope: there they stand in rows, one over the other.
  const dvec2 from = Lands::GORGE_A, way = glm::normalize(Lands::GORGE_B - from), aside(-way.y, way.x);
  for (double along = 3; along < length(Lands::GORGE_B - from) - 3; along += 9)
    for (const double side : {-1.0, 1.0})
      for (int row = 0; row < 4; ++row) {
        const double size = random.real(0.9, 1.5), kind = random.real(), turn = random.real(-0.3, 0.3), on = along + (row % 2) * 4.5;
        const dvec2 middle = from + way * on;
        const double low = height(middle.x, middle.y), over = low + 4 + 10.0 * row;
        double off = 8;
        while (off < 40 && height(middle.x + aside.x * side * off, middle.y + aside.y * side * off) < over) off += 0.25;
        if (off >= 40) continue;
        const dvec2 at = middle + aside * (side * off);
        const vec3 out = glm::angleAxis(float(turn), vec3(0, 1, 0)) * vec3(float(-side * aside.x), 0, float(-side * aside.y));
        const vec3 across = glm::cross(vec3(0, 1, 0), out);
        const float run = float(0.45 * size), tall = float(size);
        const vec3 foot = vec3(dvec3(at.x, over, at.y)) - out * (0.8f * run);
        const mat4 stands(vec4(across * tall, 0), vec4(0, tall, 0, 0), vec4(out * run, 0), vec4(foot, 1));
        rocks.faces[size_t(kind * 2.999)].push_back(Copy(stands, Color(0, 0, ground.wooded(at.x, at.y))));
      }
  return rocks;
}

void place_cliffs(Work& work, Scene& scene, const Ground& ground, const std::vector<float>& heights, const Material& look, Pieces& to) {
  const auto rocks = std::make_shared<const Rocks>(scatter_rocks(ground, heights));
  const auto place = [&](const std::string& file, const std::vector<Copy>& all) {
    work.then([rocks, &scene, look, &to, file, &all] {
      const ShapePtr shape = as_ground(scene.art, file, look);
      for (Piece& p : by_square(scene, shape, all, 110)) to.push_back(std::move(p));
    });
  };
  for (int k = 0; k < 3; ++k) place(phrase("assets/world/cliff_%d.glb", k + 1), rocks->faces[k]);
  for (int k = 0; k < 2; ++k) place(phrase("assets/world/crag_%d.glb", k + 1), rocks->tors[k]);
}
