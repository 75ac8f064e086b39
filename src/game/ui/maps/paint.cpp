// The maps as a draughtsman would make them: shaded hills, engraved slopes, waters with their shore lines, and every tree and roof
// where it stands. All of it is asked of the land; what changes there changes here with the next `--dumpmap=`.
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/files/program.h"
#include "game/land/ground/world.h"
#include "game/land/marches/places.h"
#include "game/land/passage/road.h"
#include "game/ui/maps/paper.h"
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#include <stb_image_write.h>

namespace maps {
namespace {
constexpr Color WHITE, INK{0.24, 0.17, 0.12}, PAPER{0.93, 0.87, 0.72}, ROAD{0.93, 0.84, 0.64}, ROCK{0.79, 0.72, 0.59}, SNOW{0.95, 0.95, 0.96};
constexpr Color SHALLOW{0.50, 0.71, 0.76}, DEEP{0.24, 0.45, 0.58}, WATER_INK{0.13, 0.27, 0.36};
constexpr Color ROOF{0.72, 0.33, 0.22}, WOODEN{0.60, 0.42, 0.26}, STONE{0.66, 0.62, 0.57};
constexpr dvec2 LIGHT{-0.7071, -0.7071};  // from the north-west, as on all maps

/// The land under a sheet, and what follows from it for each pixel.
class Land {
 public:
  Land(const Paper& paper, const Ground& ground);
  const Paper& paper;
  std::vector<float> height, light, shore;  // metres; -1 to 1; metres from the nearest shore, below 0 in the water
  std::vector<float> engraving;             // 0 to 1: strokes that run downhill

 private:
  dvec2 slope(const std::vector<float>& h, int i, int j) const {
    const auto at = [&](int x, int y) { return double(h[paper.index(x, y)]); };
    return dvec2(at(i + 1, j) - at(i - 1, j), at(i, j + 1) - at(i, j - 1)) / (2 * paper.sheet.grain);
  }
  std::vector<float> blurred(std::vector<float> from, double metres) const;
  void find_shores();
  void engrave(const std::vector<float>& smooth);
};

std::vector<float> Land::blurred(std::vector<float> from, double metres) const {
  const int reach = std::max(1, int(metres / paper.sheet.grain));
  std::vector<float> to(from.size());
  for (const bool down : {false, true, false, true}) {
    paper.each([&](int i, int j, dvec2) {
      double sum = 0;
      for (int k = -reach; k <= reach; ++k) sum += from[down ? paper.index(i, j + k) : paper.index(i + k, j)];
      to[paper.index(i, j)] = float(sum / (2 * reach + 1));
    });
    std::swap(from, to);
  }
  return from;
}

/// Distances grow from pixel to pixel, once down and once up the sheet.
void Land::find_shores() {
  std::vector<float> to_land(height.size()), to_water(height.size());
  for (size_t i = 0; i < height.size(); ++i) (height[i] < WATER_Y ? to_land : to_water)[i] = 1e6f;
  const float straight = float(paper.sheet.grain), askew = straight * 1.4142f;
  for (std::vector<float>* far : {&to_land, &to_water})
    for (const int way : {1, -1})
      for (int n = 0; n < paper.height; ++n)
        for (int m = 0; m < paper.width; ++m) {
          const int j = way > 0 ? n : paper.height - 1 - n, i = way > 0 ? m : paper.width - 1 - m;
          float& d = (*far)[paper.index(i, j)];
          for (const auto& [x, y, step] : {std::tuple(i - way, j, straight), {i, j - way, straight}, {i - way, j - way, askew}, {i + way, j - way, askew}})
            d = std::min(d, (*far)[paper.index(x, y)] + step);
        }
  shore.resize(height.size());
  for (size_t i = 0; i < shore.size(); ++i) shore[i] = to_water[i] - to_land[i];
}

/// Grains of ink, smeared along the way that water would take.
void Land::engrave(const std::vector<float>& smooth) {
  constexpr int STEPS = 9;
  const auto grain = [&](dvec2 p) {
    u32 h = u32(int(p.x)) * 0x27d4eb2du ^ u32(int(p.y)) * 0x165667b1u;
    h = (h ^ h >> 15) * 0x85ebca6bu;
    return double((h ^ h >> 13) & 0xffff) / 65535;
  };
  engraving.resize(height.size());
  paper.each([&](int i, int j, dvec2) {
    double sum = 0;
    for (const int way : {1, -1}) {
      dvec2 p(i + 0.5, j + 0.5);
      for (int k = 0; k < STEPS; ++k) {
        const dvec2 down = slope(smooth, int(p.x), int(p.y));
        sum += grain(p / 1.6);
        p += down / std::max(length(down), 1e-6) * double(way);
      }
    }
    engraving[paper.index(i, j)] = float(smoothstep(0.36, 0.64, sum / (2 * STEPS)));
  });
}

Land::Land(const Paper& paper, const Ground& ground) : paper(paper), height(paper.pixels.size()), light(paper.pixels.size()) {
  // Over the tunnel and the crypt the mountain is whole; before their mouths there is only the ground on which one walks.
  paper.each([&](int i, int j, dvec2 p) {
    const double whole = ground.shape_height(p.x, p.y, true), cut = ground.shape_height(p.x, p.y);
    height[paper.index(i, j)] = float(whole - cut < Lands::TUNNEL_H + 1 ? cut : whole);
  });
  const std::vector<float> smooth = blurred(height, 1.5), broad = blurred(smooth, 7);
  paper.each([&](int i, int j, dvec2) {
    const auto lit = [&](const std::vector<float>& h, double steep) { const double d = dot(slope(h, i, j), LIGHT) * -steep; return d / std::sqrt(1 + d * d); };
    light[paper.index(i, j)] = float(0.55 * lit(broad, 2.2) + 0.45 * lit(smooth, 1.4));
  });
  find_shores();
  engrave(smooth);
}

// ---- colours

Color valley_tint(const Ground& g, dvec2 p, double patch) {
  const double x = p.x, z = p.y;
  Color c = Color(0.66, 0.71, 0.42).toward({0.75, 0.76, 0.48}, patch);
  if (length(p) < 250) {
    c = c.toward({0.40, 0.53, 0.31}, 0.85 * g.wooded(x, z));
    c = c.toward({0.47, 0.62, 0.53}, 0.75 * g.region(MARSH, x, z)).toward({0.55, 0.44, 0.50}, 0.7 * g.region(BLIGHT, x, z));
    c = c.toward({0.87, 0.92, 0.96}, 0.8 * g.region(FROST, x, z));
  }
  return c.toward(Color(0.24, 0.45, 0.26).toward({0.31, 0.52, 0.28}, patch), g.lands.jungle(x, z));
}
/// Dark ground under a net of lights.
Color city_tint(dvec2 p, double patch) {
  constexpr double BLOCK = 26;
  const dvec2 off(std::abs(modulo(p.x, BLOCK) - BLOCK / 2), std::abs(modulo(p.y, BLOCK) - BLOCK / 2));  // from the middles of its streets
  const Color ground = Color(0.20, 0.17, 0.30).toward({0.26, 0.22, 0.37}, patch);
  const double street = std::min(off.x, off.y), crossing = length(off);
  return ground.toward({0.62, 0.42, 0.86}, 0.42 * clamp(1.2 - street, 0, 1)).toward({0.45, 0.85, 1}, 0.9 * clamp(2.2 - crossing, 0, 1));
}

/// The ground's own colour, or rock or snow from some height on.
Color dressed(const Color& c, double height, double rock_from, double snow_from) {
  return c.toward(ROCK, smoothstep(rock_from, rock_from + 16, height)).toward(SNOW, smoothstep(snow_from, snow_from + 14, height));
}

/// Water that deepens from its shore, which is drawn in ink with lines that follow it, each fainter than the last.
Color water(double in, double patch) {
  Color c = SHALLOW.toward(DEEP, 0.8 * smoothstep(0, 9, in) + 0.2 * smoothstep(5, 90, in)).toward(WHITE, 0.05 * patch);
  double line = 2.4, ink = 0.3;
  for (int i = 0; i < 7; ++i, line += 2.6 + i, ink *= 0.72) c = c.toward(WATER_INK, ink * clamp(1 - std::abs(in - line) / 0.5, 0, 1));
  return c.toward(WATER_INK, 0.85 * clamp(1.1 - in, 0, 1));
}

/// All that is no drawn thing: land, water, roads, light and the paper's grain.
/// `unknown`: how much a place is beyond all where one can go, 0 to 1: it fades into bare paper.
template <class Tint, class Way, class Unknown> void paint_ground(Paper& paper, const Land& land, Tint tint, Way road, Unknown unknown) {
  static const Noise fibre(41, 0.08, 3), stain(42, 0.012, 2);
  const double stroke = 0.5 / paper.sheet.grain;  // the pen is as wide on every sheet
  paper.each([&](int i, int j, dvec2 p) {
    const size_t at = paper.index(i, j);
    const double patch = clamp(0.5 + 0.8 * fibre(p.x * stroke, p.y * stroke), 0, 1);
    const double shore = land.shore[at], bare = unknown(p), light = land.light[at] * (1 - 0.45 * bare);
    Color c;
    if (shore < 0) c = water(-shore * stroke, patch);
    else {
      c = tint(p, land.height[at], patch).toward(PAPER, 0.85 * bare);
      const double way = road(p);
      const double steep = std::abs(light);
      c = c.toward(INK, land.engraving[at] * 0.42 * smoothstep(0.12, 0.75, steep) * (light < 0 ? 1 : 0.55));
      c = light > 0 ? c.toward({1, 0.97, 0.86}, 0.42 * light) : c.toward({0.30, 0.24, 0.27}, -0.55 * light);
      c = c.toward(INK, 0.55 * clamp(1 - std::abs(way - 2.5) / 0.55, 0, 1)).toward(ROAD, 0.95 * clamp((2.4 - way) / 0.6, 0, 1));
      c = c.toward(WATER_INK, 0.35 * smoothstep(1.6, 0, shore));
    }
    paper.pixels[at] = c.toward(PAPER, 0.07 + 0.05 * clamp(0.5 + stain(p.x, p.y), 0, 1));
  });
}

// ---- what stands there

/// A crown from above, with so many boughs.
void tree(Paper& paper, dvec2 at, double r, int boughs, Color dark, Color pale) {
  const auto crown = [&](dvec2 middle, double size, const Color& color) {
    paper.shape(middle, size, color, [=](dvec2 p) {
      const dvec2 d = p - middle;
      return length(d) - size * (0.86 + 0.14 * std::cos(boughs * std::atan2(d.y, d.x) + at.x));
    });
  };
  crown(at + 0.45 * r, r, Color(0.10, 0.10, 0.08, 0.32));
  crown(at, r, dark * 0.66);
  crown(at - 0.10 * r, 0.80 * r, dark);
  crown(at - 0.22 * r, 0.45 * r, dark.toward(pale, 0.6));
}
/// A roof with its ridge along the longer side; the half toward the light is brighter.
void roof(Paper& paper, dvec2 at, dvec2 half, double yaw, Color color) {
  dvec2 along(std::cos(yaw), -std::sin(yaw));
  if (half.x < half.y) along = dvec2(along.y, -along.x), std::swap(half.x, half.y);
  const dvec2 across(-along.y, along.x);
  const double lit = dot(across, LIGHT);
  paper.block(at + 1.1, half + 0.2, along, Color(0.1, 0.08, 0.06, 0.4));
  paper.block(at, half + 0.35, along, INK);
  for (const int side : {-1, 1}) {
    const Color tiles = side * lit > 0 ? color.toward(WHITE, 0.16) : color * 0.74;
    paper.block(at + across * (half.y / 2 * side), {half.x, half.y / 2}, along, tiles);
  }
  paper.line(at - along * half.x, at + along * half.x, 0.5, color.toward(WHITE, 0.45));
}

void paint_village(Paper& paper, const World& world, const ProgramFiles& files) {
  const Value book = files.read_json("assets/village/village.json");
  for (const Crag& c : world.village.crags) {
    const dvec2 at(c.at.x, c.at.z);
    paper.disc(at + 0.15 * c.size, 0.42 * c.size, Color(0.1, 0.08, 0.06, 0.4));
    paper.disc(at, 0.40 * c.size, INK);
    paper.disc(at, 0.40 * c.size - 0.5, STONE * 0.8);
    paper.disc(at - 0.08 * c.size, 0.24 * c.size, STONE.toward(WHITE, 0.35));
  }
  const Bridge& bridge = world.village.bridge;
  const dvec2 along(std::sin(bridge.yaw), std::cos(bridge.yaw)), middle(bridge.middle.x, bridge.middle.z);
  paper.block(middle, {10, 2.9}, along, INK);
  paper.block(middle, {10, 2.3}, along, WOODEN.toward(WHITE, 0.2));
  for (double k = -9; k < 10; k += 2) paper.block(middle + along * k, {0.2, 2.3}, along, INK.faded(0.5));
  for (const VillagePiece& piece : world.village.pieces) {
    const std::string_view model = piece.model;
    const Value& size = book[model];
    const dvec2 at(piece.foot.x, piece.foot.z), half(size["half_x"].real(1), size["half_z"].real(1));
    if (model == "v_fence") paper.block(at, {half.x, 0.35}, {std::cos(piece.yaw), -std::sin(piece.yaw)}, WOODEN * 0.7);
    else if (model.starts_with("w_")) roof(paper, at, max(half, dvec2(0.8)), piece.yaw, STONE);
    else if (model.starts_with("v_stall") || model == "v_cart") roof(paper, at, half, piece.yaw, WOODEN);
    else if (size["height"].real() > 5) roof(paper, at, half * 1.05, piece.yaw, ROOF);
    else if (model != "v_lantern") {
      paper.disc(at, 1.6, INK);
      paper.disc(at, 1.1, model == "v_well" ? SHALLOW : STONE);
    }
  }
}

void paint_trees(Paper& paper, const World& world) {
  std::vector<const Tree*> trees;
  for (const Tree& t : world.wilds.trees) trees.push_back(&t);
  std::sort(trees.begin(), trees.end(), [](const Tree* a, const Tree* b) {  // shadows fall on what comes later
    return a->foot.x + a->foot.z < b->foot.x + b->foot.z;
  });
  for (const Tree* t : trees)
    tree(paper, {t->foot.x, t->foot.z}, 2.1 * t->size, 7, Color(0.20, 0.36, 0.20).toward({0.28, 0.43, 0.21}, t->shade), {0.50, 0.63, 0.33});
}

/// The jungle is one roof of leaves, open over its river.
void paint_canopy(Paper& paper, const Lands& lands) {
  Random random(77);
  for (int i = 0; i < 2600; ++i) {
    const double angle = TAU * random.real(), far = std::sqrt(random.real()) * Lands::JUNGLE_R;
    const dvec2 at = Lands::JUNGLE + dvec2(std::cos(angle), std::sin(angle)) * far;
    if (lands.jungle(at.x, at.y) < 0.6 || Lands::river_distance(at.x, at.y) < 7) continue;
    const double r = random.real(1.6, 3.4);
    tree(paper, at, r, 5, Color(0.13, 0.33, 0.17).toward({0.22, 0.44, 0.19}, random.real()), {0.36, 0.58, 0.26});
  }
}

/// A way under the mountain, and the mouths at its ends.
void paint_tunnel(Paper& paper) {
  const dvec2 way = Lands::TUNNEL_B - Lands::TUNNEL_A, along = way / length(way);
  for (double k = 4; k < length(way) - 4; k += 7) paper.block(Lands::TUNNEL_A + along * (k + 1.5), {2.2, 1.5}, along, ROAD.faded(0.9));
  for (const dvec2& mouth : {Lands::TUNNEL_A, Lands::TUNNEL_B}) {
    paper.disc(mouth, 5, INK);
    paper.disc(mouth, 4, STONE);
    paper.disc(mouth, 2.8, INK);
  }
}

void paint_tower(Paper& paper) {
  const dvec2 at(TowerShape::CENTER.x, TowerShape::CENTER.z), along(TowerShape::AX.x, TowerShape::AX.z);
  const double half = TowerShape::HALF;
  paper.block(at + 5.0, dvec2(half), along, Color(0.1, 0.08, 0.1, 0.45));
  paper.block(at, dvec2(half + 0.8), along, INK);
  paper.block(at, dvec2(half), along, {0.52, 0.42, 0.45});
  paper.block(at, dvec2(half - 2), along, {0.33, 0.25, 0.30});
  paper.block(at, dvec2(half - 5), along, {0.62, 0.24, 0.26});
}

/// Whatever else is solid, as one sees it from above: taller things throw longer shadows.
template <class Among> void paint_solids(Paper& paper, const World& world, Color top, Color edge, Among among) {
  std::vector<float> tall(paper.pixels.size());
  paper.each([&](int i, int j, dvec2 p) {
    if (!among(p)) return;
    const double ground = world.ground.land_at(p.x, p.y);
    if (const Hit hit = world.solids.ray({p.x, ground + 150, p.y}, {p.x, ground + 1, p.y}, WORLD)) tall[paper.index(i, j)] = float(hit.point.y - ground);
  });
  const std::vector<Color> before = paper.pixels;
  paper.each([&](int i, int j, dvec2) {
    const size_t at = paper.index(i, j);
    if (tall[at] > 0) {
      const auto is_low = [&](int x, int y) { return tall[paper.index(x, y)] <= 0; };
      const bool rim = is_low(i - 1, j) || is_low(i + 1, j) || is_low(i, j - 1) || is_low(i, j + 1);
      paper.pixels[at] = rim ? edge : top;
      return;
    }
    for (int k = 1; k < 12; ++k)
      if (tall[paper.index(i - k, j - k)] > 3 * k) { paper.pixels[at] = before[at] * 0.62; return; }
  });
}

// ---- the sheets

void paint_valley(Paper& paper, const World& world, const ProgramFiles& files, double from) {
  const Ground& g = world.ground;
  const auto since = [from] { return int((seconds_now() - from) * 1000); };
  const Land land(paper, g);
  say("MAP heights %d ms", since());
  paint_ground(
      paper, land,
      [&](dvec2 p, double y, double patch) {
        const double basin = Lands::cyber(p.x, p.y), city = basin * smoothstep(Lands::CYBER_Y + 5, Lands::CYBER_Y + 1, y);
        return dressed(valley_tint(g, p, patch), y, 20, 76).toward(ROCK, std::min(1.0, 4 * basin)).toward(city_tint(p, patch), smoothstep(0.3, 0.6, city));
      },
      [&](dvec2 p) {
        if (length(p) < VILLAGE_R - 4) return length(p) - VILLAGE_R + 4;
        return length(p) < 250 ? Ground::road_distance(p.x, p.y) : passage::distance(p.x, p.y);
      },
      [](dvec2 p) {
        const double jungle = length(p - Lands::JUNGLE) - Lands::JUNGLE_R, city = length(p - Lands::CYBER) - Lands::CYBER_R;
        return smoothstep(15, 120, std::min({length(p) - EDGE, jungle, city, passage::distance(p.x, p.y)}));
      });
  say("MAP ground %d ms", since());
  paint_tunnel(paper);
  paint_canopy(paper, g.lands);
  paint_trees(paper, world);
  paint_village(paper, world, files);
  paint_tower(paper);
  paint_solids(paper, world, {0.16, 0.13, 0.22}, {0.75, 0.35, 0.95}, [](dvec2 p) { return Lands::cyber(p.x, p.y) > 0.9 && !Lands::near_pass(p.x, p.y, 12); });
}

void paint_marches(Paper& paper, const World& world, const ProgramFiles& files) {
  const Land land(paper, world.ground);
  paint_ground(
      paper, land,
      [&](dvec2 p, double y, double patch) {
        Color c = Color(0.66, 0.71, 0.42).toward({0.75, 0.76, 0.48}, patch);
        for (const Marches::Area& a : Marches::AREAS) c = c.toward(a.color.toward(PAPER, 0.25), 0.62 * smoothstep(210, 90, length(p - Marches::CENTER - a.at)));
        return dressed(c, y, 52, 84);
      },
      [](dvec2 p) { return Marches::road_distance(p - Marches::CENTER); },
      [](dvec2 p) {
        const dvec2 from = abs(p - Marches::CENTER);
        return 0.9 * smoothstep(455, Marches::HALF, std::max(from.x, from.y)) * smoothstep(30, 60, passage::distance(p.x, p.y));
      });
  const marches::Places places(world.ground.marches, files);
  paint_solids(paper, world, ROOF, INK, [&](dvec2 p) { return places.blocked(p - Marches::CENTER, 1) || passage::distance(p.x, p.y) < 40; });
  for (const Built& b : places.trees()) {
    const dvec2 at(b.foot.x, b.foot.z);
    if (b.form == std::string_view("ex_crag")) paper.disc(at, b.size.x / 2 + 0.6, INK), paper.disc(at, b.size.x / 2, STONE);
    else if (b.form != std::string_view("ex_pine")) tree(paper, at, 4.2 * b.scale, 7, {0.24, 0.42, 0.20}, {0.52, 0.66, 0.33});
    else tree(paper, at, 3.2 * b.scale, 7, {0.16, 0.33, 0.22}, {0.40, 0.58, 0.36});
  }
}

/// The District lies level: a dark board on which each quarter has its own light.
void paint_district(Paper& paper, const World& world) {
  static const Noise grain(43, 0.05, 3);
  paper.each([&](int i, int j, dvec2 p) {
    const dvec2 from = p - district::CENTER;
    const double far = length(from), patch = clamp(0.5 + grain(p.x, p.y), 0, 1);
    Color c = Color(0.11, 0.12, 0.18).toward({0.15, 0.16, 0.23}, patch);
    const int quarter = district::sector_at(p.x, p.y);
    if (quarter >= 0) {
      const district::Sector& s = district::SECTORS[quarter];
      c = c.toward(s.color, 0.20 + 0.16 * smoothstep(130, 20, length(from - district::sector_middle(quarter))));
      const double line = std::min(modulo(from.x, 20), modulo(from.y, 20));
      c = c.toward(s.color, 0.16 * clamp(1 - line, 0, 1));
    } else c = c.toward({0.75, 0.82, 0.95}, 0.30 + 0.2 * smoothstep(48, 0, far));
    paper.pixels[paper.index(i, j)] = c;
  });
  const Color seam(0.72, 0.86, 1, 0.55);
  for (int i = 0; i < 8; ++i) {
    const double angle = (i + 0.5) * TAU / 8;
    const dvec2 way(std::sin(angle), -std::cos(angle));
    paper.line(district::CENTER + way * (district::PLAZA_R + 6), district::CENTER + way * 430.0, 1.2, seam);
    paper.ring(district::CENTER + district::sector_middle(i), 30, 1.5, district::SECTORS[i].color.faded(0.8));
  }
  for (const double r : {district::PLAZA_R + 6, district::PLAZA_R - 4, 23.0}) paper.ring(district::CENTER, r, 1.4, seam);
  for (int i = 0; i < district::TERMINALS; ++i) paper.disc(district::CENTER + district::terminal_at(i), 2.6, {0.55, 0.95, 0.85});
  paint_solids(paper, world, {0.20, 0.21, 0.30}, {0.6, 0.8, 1}, [](dvec2) { return true; });
}

bool write(const Paper& paper, const std::filesystem::path& folder) {
  std::vector<u8> bytes;
  bytes.reserve(paper.pixels.size() * 3);
  for (const Color& c : paper.pixels) for (const float v : {c.r, c.g, c.b}) bytes.push_back(u8(clamp(v, 0, 1) * 255));
  const std::string name = (folder / (std::string(paper.sheet.file) + ".png")).string();
  if (stbi_write_png(name.c_str(), paper.width, paper.height, 3, bytes.data(), paper.width * 3)) return true;
  return say_error("%s can't be written", name), false;
}
}  // namespace

bool paint(const std::filesystem::path& folder) {
  const ProgramFiles files;
  World world;
  build_world(world, files);
  const double from = seconds_now();
  Paper valley(VALLEY), marches(MARCHES), quarters(DISTRICT);
  paint_valley(valley, world, files, from);
  if (!write(valley, folder)) return false;
  say("MAP saved %dx%d in %d ms", valley.width, valley.height, int((seconds_now() - from) * 1000));
  paint_marches(marches, world, files);
  if (!write(marches, folder)) return false;
  say("MAP marches saved %dx%d", marches.width, marches.height);
  paint_district(quarters, world);
  if (!write(quarters, folder)) return false;
  say("MAP district saved %dx%d", quarters.width, quarters.height);
  return true;
}
}  // namespace maps
