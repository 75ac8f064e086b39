// The ground, from the grid of heights.
#include <set>
#include "engine/base/machine.h"
#include "game/land/city/city.h"
#include "game/land/district/place.h"
#include "game/land/ground/zones.h"
#include "game/land/passage/road.h"
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/fields.h"
#include "game/land/scenery/screen/footpaths.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/marches.h"
#include "game/land/scenery/screen/mountains.h"
#include "game/land/scenery/screen/tunnel.h"

using namespace draw;

namespace {

constexpr int CHUNK = 32;  // cells along a chunk's side: 64 m
constexpr double CELL = Ground::CELL;

struct Spot { float marsh = 0, frost = 0, wooded = 0, blight = 0, road = 12; };

/// A square land: its heights and what each spot is like, row by row from the north-west corner. Whatever it leaves to a `Work`
/// needs it until that is done.
struct Land {
  std::vector<float> heights;
  int side;
  dvec2 corner;
  struct Point { u32 normal; u8 color[4]; float road, shade; };  // as a corner holds them: there are many
  std::vector<Point> points{};
  std::set<std::pair<i64, i64>> open{};  // squares left out, for what leads into the mountain
  std::function<bool(double x, double z)> near{};  // whether an eye may come near that spot

  float height(i64 i, i64 j) const { return heights[size_t(std::clamp<i64>(j, 0, side - 1) * side + std::clamp<i64>(i, 0, side - 1))]; }
  size_t number(i64 i, i64 j) const { return size_t(j * side + i); }
  dvec2 at(i64 i, i64 j) const { return corner + dvec2(double(i), double(j)) * CELL; }

  /// Normals, and how much of the sky is seen from a spot: what lies lower than its neighbours is darker.
  void survey(Work& work, std::function<Spot(double x, double z)> look) {
    points.resize(heights.size());
    work.rows(side, [this, look = std::move(look)](i64 j) {
      Mesh row;
      for (i64 i = 0; i < side; ++i) {
        const size_t n = number(i, j);
        const dvec2 p = at(i, j);
        double hollow = 0;
        for (const int far : {2, 5, 12})
          hollow += std::max(0.f, (height(i - far, j) + height(i + far, j) + height(i, j - far) + height(i, j + far)) / 4 - heights[n]) / far;
        const Spot s = look(p.x, p.y);
        const vec3 up = normal(vec3(height(i - 1, j) - height(i + 1, j), 2 * CELL, height(i, j - 1) - height(i, j + 1)));
        row.add({}, up, {}, {s.marsh, s.frost, s.wooded}, 1 - s.blight);
        const Corner& c = row.corners.back();
        points[n] = {c.normal, {c.color[0], c.color[1], c.color[2], c.color[3]}, s.road, float(clamp(1 - hollow * 0.45, 0.45, 1))};
      }
    });
  }

  /// A chunk with every `step`th point. A skirt hangs from its border, so that no gap opens towards a neighbour of another level.
  Mesh chunk(int i0, int j0, int size, int step) const {
    Mesh m;
    const int squares = size / step;
    const auto corner = [&](int i, int j, double down) {
      const size_t n = number(i0 + i * step, j0 + j * step);
      const auto& [normal, color, road, shade] = points[n];
      const dvec2 p = at(i0 + i * step, j0 + j * step);
      m.corners.push_back({{p.x, heights[n] - down, p.y}, normal, {color[0], color[1], color[2], color[3]}, {road, shade}});
      return u32(m.corners.size()) - 1;
    };
    for (int j = 0; j <= squares; ++j) for (int i = 0; i <= squares; ++i) corner(i, j, 0);
    for (u32 j = 0; j < u32(squares); ++j)
      for (u32 i = 0; i < u32(squares); ++i) {
        if (step == 1 && open.contains({i0 + i, j0 + j})) continue;
        const u32 a = j * u32(squares + 1) + i, b = a + u32(squares) + 1;
        m.quad(a, b, b + 1, a + 1);
      }
    for (int edge = 0; edge < 4; ++edge)
      for (int k = 0; k < squares; ++k) {
        const auto along = [&](int n) {
          if (edge == 0) return std::pair(n, 0);
          if (edge == 1) return std::pair(squares, n);
          if (edge == 2) return std::pair(squares - n, squares);
          return std::pair(0, squares - n);
        };
        const auto [ai, aj] = along(k);
        const auto [bi, bj] = along(k + 1);
        const u32 a = u32(aj * (squares + 1) + ai), b = u32(bj * (squares + 1) + bi), c = corner(ai, aj, 1.5 * step), d = corner(bi, bj, 1.5 * step);
        m.quad(a, b, d, c);
      }
    return m;
  }

  /// How far the land strays from a chunk with every `step`th point, in metres: on the whole, not at the worst spot.
  double stray(int i0, int j0, int size, int step) const {
    double sum = 0;
    for (int j = 0; j < size; ++j)
      for (int i = 0; i < size; ++i) {
        const int a = i0 + i / step * step, b = j0 + j / step * step;
        const double u = double(i % step) / step, v = double(j % step) / step;
        const double flat = mix(mix(height(a, b), height(a + step, b), u), mix(height(a, b + step), height(a + step, b + step), u), v);
        sum += (height(i0 + i, j0 + j) - flat) * (height(i0 + i, j0 + j) - flat);
      }
    return std::sqrt(sum) / size;
  }

  /// Every chunk that `wanted` names by its middle. Beyond `far` metres from the world's middle four of them are one.
  void lay(Work& work, Art& art, const Material& look, Thing on, double far, std::function<bool(double x, double z)> wanted) const {
    for (int j = 0; j + CHUNK < side; j += 2 * CHUNK) work.then([this, &art, look, on, far, wanted, j] { lay_row(art, look, on, far, wanted, j); });
  }

 private:
  bool comes_near(int i0, int j0, int size) const {
    for (int j = -CHUNK / 2; j <= size + CHUNK / 2; j += 4)
      for (int i = -CHUNK / 2; i <= size + CHUNK / 2; i += 4) {
        const dvec2 p = at(i0 + i, j0 + j);
        if (near(p.x, p.y)) return true;
      }
    return false;
  }
  void lay_row(Art& art, const Material& look, Thing on, double far, const std::function<bool(double x, double z)>& wanted, int j) const {
    const auto shown = [&](int i, int j, int size) { const dvec2 middle = at(i + size / 2, j + size / 2); return wanted(middle.x, middle.y); };
    const auto put = [&](int i0, int j0, int size) {
      const auto here = [&](const auto& at) { return at.first / CHUNK == i0 / CHUNK && at.second / CHUNK == j0 / CHUNK; };
      const bool pierced = std::any_of(open.begin(), open.end(), here);
      std::vector<Shape::Level> levels;
      const bool distant = IN_BROWSER && near && !pierced && !comes_near(i0, j0, size);
      for (const auto& [step, least] : {std::pair(1, 0.0), {2, 0.25}, {4, 0.5}, {8, 1.1}}) {  // its colours want points too
        if (pierced && step > 1) break;
        if (distant && step == 1) continue;  // it would never be drawn, and take most of the memory
        levels.emplace_back().error = std::max(least, stray(i0, j0, size, step));
        levels.back().parts.push_back({chunk(i0, j0, size, step), look});
      }
      on.add(art.shape(std::move(levels), "ground", false));
    };
    constexpr int FOUR = 2 * CHUNK;
    for (int i = 0; i + CHUNK < side; i += FOUR) {
      int all = 0;
      const auto each = [&](auto f) {
        for (const int dj : {0, CHUNK})
          for (const int di : {0, CHUNK}) {
            const bool inside = i + di + CHUNK < side && j + dj + CHUNK < side;
            if (inside && shown(i + di, j + dj, CHUNK)) f(i + di, j + dj);
          }
      };
      each([&](int, int) { ++all; });
      if (all == 4 && length(at(i + CHUNK, j + CHUNK)) > far) put(i, j, FOUR);
      else each([&](int a, int b) { put(a, b, CHUNK); });
    }
  }
};

/// Out of sight under Cybercity's asphalt, which lies where bodies walk.
void sink_under_streets(std::vector<float>& heights) {
  constexpr double DEPTH = 0.4;
  const auto number = [](double at) { return cell(at + Ground::HALF, CELL); };
  for (i64 j = number(Lands::CYBER.y - city::PAVED); j <= number(Lands::CYBER.y + city::PAVED); ++j)
    for (i64 i = number(Lands::CYBER.x - city::PAVED); i <= number(Lands::CYBER.x + city::PAVED); ++i) {
      const dvec2 p = dvec2(double(i), double(j)) * CELL - Ground::HALF;
      float& height = heights[size_t(j * Ground::GRID + i)];
      if (std::abs(height - Lands::CYBER_Y) < 0.1 && city::paved(p)) height -= float(DEPTH);
    }
}

/// Its pictures come with the next jobs.
Material terrain(Work& work, Art& art) {
  Material m("terrain");
  for (const auto& [layer, file] : {std::pair("grass", "leafy_grass"), {"dirt", "rocky_trail"}, {"wood", "forrest_ground_01"}, {"rock", "rock_face_03"}}) {
    const std::string name = std::string("assets/world/textures/") + file;
    const std::string to = layer;
    work.then([=, &art] { m.set({to + "_d", art.picture(name + "_diff.jpg")}); });
    if (to != "wood") work.then([=, &art] { m.set({to + "_n", art.picture(name + "_nor.jpg", REPEATS)}); });
  }
  work.then([=, &art] { m.set({"cliff", art.picture("assets/world/textures/limestone_form.jpg", REPEATS)}); });
  std::vector<vec4> ends, way, fields;
  for (size_t i = 0; i < std::size(ZONES); ++i) ends.push_back(vec4(vec2(ZONES[i].centre), vec2(HEARTHS[i])));
  for (const Field& f : FIELDS) fields.push_back(vec4(vec2(f.middle), float(f.way), float(f.crop)));
  for (size_t i = 0; i < 5; ++i) way.push_back(vec4(float(passage::POINTS[i].x), float(passage::POINTS[i].z), 0, 0));
  m.set({"road_end", ends});
  m.set({"field", fields});
  std::vector<vec4> paths;
  for (const Footpath& f : FOOTPATHS) paths.push_back(vec4(vec2(f.from), vec2(f.to)));
  m.set({"footpath", paths});
  m.set({"march_way", way});
  return m;
}

/// Where Cybercity's rim breaks off into the chasm before District 77.
Mesh rim_face(const std::vector<float>& heights) {
  constexpr double LONG = 8, FOOT = district::FLOOR_Y - 232;
  constexpr int ROWS = 14, COLUMNS = 160;
  const Noise buttresses(51, 0.02, 3), ledges(52, 0.06, 2);
  Mesh m;
  for (int i = 0; i <= COLUMNS; ++i)
    for (int j = 0; j <= ROWS; ++j) {
      const double z = LONG * i - Ground::HALF, top = Ground::on_grid(heights, district::CUT_X, z), t = double(j) / ROWS, y = mix(top, FOOT, t);
      const double out = smoothstep(0, 0.12, t) * (5 + 7 * buttresses(z, 0.6 * y) + 4 * ledges(0.5 * z, 2 * y) + 16 * t);
      m.add({district::CUT_X + 0.2 - std::max(0.0, out), y, z}, {}, {12, 0.85 - 0.4 * t}, {0, 0, 0});
      if (i == 0 || j == 0) continue;
      const u32 here = u32(m.corners.size()) - 1, before = here - ROWS - 1;
      m.quad(before - 1, before, here, here - 1);
    }
  m.find_normals();
  return m;
}

}  // namespace

void lay_ground(Work& work, Scene& scene, const World& world, Pieces& to, Piece& outback) {
  const Ground& ground = world.ground;
  const auto valley = std::make_shared<Land>(Land{{}, Ground::GRID, dvec2(-Ground::HALF)});
  valley->near = [&ground](double x, double z) {
    return std::hypot(x, z) < EDGE + 10 || ground.lands.open_ground(x, z) || Lands::near_pass(x, z, 12) || Ground::road_distance(x, z) < 12;
  };
  work.then([valley, &ground] {
    Mountain mountain = over_caves(ground);
    valley->heights = std::move(mountain.heights);
    sink_under_streets(valley->heights);
    valley->open = std::move(mountain.mouths);
  });
  weather(work, valley->heights, ground);
  work.then([valley, &work, &ground] {
    valley->survey(work, [&ground](double x, double z) {
      return Spot{float(ground.region(MARSH, x, z)),
                  float(ground.region(FROST, x, z)),
                  float(ground.wooded(x, z) * (1 - 0.8 * ground.lands.jungle(x, z))),
                  float(std::max(ground.region(BLIGHT, x, z), district::cut(x, z))),
                  float(std::min(12.0, trodden_distance(x, z)))};
    });
  });
  work.then([valley, &work, &scene, &world, &ground, &to, &outback] {
    for (const Tree& t : world.wilds.trees)  // dusk under each tree
      for (i64 dj = -2; dj <= 2; ++dj)
        for (i64 di = -2; di <= 2; ++di) {
          const i64 i = cell(t.foot.x + Ground::HALF, CELL) + di, j = cell(t.foot.z + Ground::HALF, CELL) + dj;
          if (i < 0 || j < 0 || i >= Ground::GRID || j >= Ground::GRID) continue;
          valley->points[valley->number(i, j)].shade *= float(1 - 0.45 * smoothstep(3.6 * t.size, 0, length(valley->at(i, j) - dvec2(t.foot.x, t.foot.z))));
        }
    to.push_back(scene.add());
    const Material look = terrain(work, scene.art);
    valley->lay(work, scene.art, look, to.back(), 270, [](double x, double z) { return !Marches::contains(x, z) && x > district::CUT_X; });
    outback = scene.add();
    valley->lay(work, scene.art, look, outback, 270, [](double x, double z) { return x < district::CUT_X && !district::in_band(z); });
    work.then([valley, &work, &scene, &ground, &to, look] {
      for (Mesh& rock : std::array{mouth_faces(ground), rim_face(valley->heights)}) to.push_back(scene.add(scene.art.shape(std::move(rock), look, "ground")));
      place_cliffs(work, scene, ground, valley->heights, look, to);
    });
  });
}

void lay_marches(Work& work, Scene& scene, const World& world, Piece& to) {
  work.then([&] {
    const auto marches = std::make_shared<Land>(Land{world.ground.marches.heights, Marches::SIDE, Marches::CENTER - dvec2(Marches::HALF)});
    if (marches->heights.size() < size_t(marches->side) * size_t(marches->side)) return;
    marches->survey(work, [&](double x, double z) {
      const dvec2 p = dvec2(x, z) - Marches::CENTER;
      const marches::Soil soil = marches::soil(p, world.ground.marches.height(x, z));
      return Spot{float(soil.copper), float(soil.snow), float(soil.wood), float(soil.pale), float(std::min(12.0, Marches::road_distance(p)))};
    });
    work.then([&, marches] {
      to = scene.add();
      Material look = terrain(work, scene.art);
      look.set({"beach", marches::BEACH});
      marches->lay(work, scene.art, look, to, 0, [](double, double) { return true; });
      work.then([marches] {});  // it is needed until then
    });
  });
}
