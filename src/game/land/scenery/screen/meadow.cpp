#include "game/land/scenery/screen/meadow.h"
#include <algorithm>
#include "engine/draw/art.h"
#include "game/land/places/outposts/sites.h"
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/fields.h"
#include "game/land/scenery/screen/marches.h"
#include "game/land/scenery/screen/mountains.h"

using namespace draw;

namespace meadow {
namespace {

constexpr double STEEPEST = 0.75;  // metres up or down over one

double marches_thickness(const Marches& marches, double x, double z) {
  const dvec2 local = dvec2(x, z) - Marches::CENTER;
  const double h = marches.height(x, z);
  if (h < WATER_Y + 1.5 || h > 80 || length(local - Marches::VILLAGE) < 30) return 0;
  if (Marches::road_distance(local) < 4.15) return 0;
  for (const dvec2 aside : {dvec2(1, 0), dvec2(-1, 0), dvec2(0, 1), dvec2(0, -1)})
    if (std::abs(marches.height(x + aside.x, z + aside.y) - h) > STEEPEST) return 0;
  const double woods = 1 - smoothstep(120, 205, length(local - dvec2(-260, -100))), alpine = smoothstep(48, 80, h);
  return (1 - 0.45 * woods) * (1 - 0.9 * alpine) * (1 - marches::sand({x, z}, h));
}

/// What the ground offers, and the colour that it has itself.
struct Soil {
  double ripe, moist;  // 0 to 1
  double marsh, blight, frost, jungle, wooded, trodden;
  Color colour;

  Soil(const Ground& g, double x, double z)
      : marsh(g.region(MARSH, x, z)), blight(g.region(BLIGHT, x, z)), frost(g.region(FROST, x, z)), jungle(g.lands.jungle(x, z)), wooded(g.wooded(x, z)),
        trodden(smoothstep(7, 2.4, std::min(trodden_distance(x, z), std::hypot(x, z) - VILLAGE_R + 6))) {
    if (Marches::contains(x, z)) {
      const marches::Soil soil = marches::soil(dvec2(x, z) - Marches::CENTER, g.marches.height(x, z));
      marsh = soil.copper, frost = soil.snow, wooded = soil.wood, blight = soil.pale;
      trodden = 0.85 * marches::by_the_sea(dvec2(x, z) - Marches::CENTER);
    }
    // The same patches as in shaders/terrain.glsl.
    const vec4 wide = noise_at(vec2(z, x) * 0.017), vast = noise_at(vec2(x, z) * 0.0031);
    ripe = smoothstep(0.30, 0.75, wide.z * 0.5 + vast.x * 0.6);
    moist = smoothstep(0.55, 0.30, vast.z * 0.6 + wide.w * 0.4);
    const double light = 0.53 + 0.47 * (wide.y + vast.y);
    colour = Color(0.073, 0.113, 0.027).toward({0.079, 0.068, 0.028}, 0.55 * ripe);
    colour = colour.toward({colour.r * 0.68, colour.g * 0.78, colour.b * 0.68}, moist) * light;
    const auto bright = [&] { return 0.25 * colour.r + 0.65 * colour.g + 0.10 * colour.b; };
    colour = colour.toward({0.070, 0.052, 0.028}, 0.8 * wooded);
    colour = colour.toward(Color(1.50, 0.95, 0.42) * bright(), 0.55 * marsh);
    colour = colour.toward(Color(1.05, 0.98, 0.88) * bright(), 0.8 * blight);
    colour = colour.toward({0.41, 0.47, 0.56}, smoothstep(0.35, 0.75, frost * 1.1));
    if (Marches::contains(x, z)) {  // the sea keeps it fresh
      const double sea = marches::by_the_sea(dvec2(x, z) - Marches::CENTER);
      ripe *= 1 - 0.85 * sea, moist = std::max(moist, 0.7 * sea);
    }
  }
};

Plant grass_on(const Soil& soil, double choice) {
  const double ears = std::max({soil.ripe * (1 - soil.wooded) * (1 - soil.trodden), soil.marsh, 0.6 * soil.blight});
  const double clover = std::max(0.30 * (1 - soil.ripe) + 0.3 * soil.trodden, 0.4 * soil.jungle) * (1 - soil.frost);
  return choice < 0.5 * ears ? RIPE : choice > 1 - clover ? LEAVES : BLADES;
}
Color grass_colour(const Soil& soil, Plant plant, double patch) {
  const Color green = Color(0.118, 0.165, 0.046).toward({0.25, 0.225, 0.075}, 0.7 * soil.ripe).toward({0.06, 0.12, 0.03}, 0.8 * soil.moist);
  return (plant == RIPE ? Color(0.35, 0.27, 0.10) : green)
      .toward(Color(0.050, 0.088, 0.022) * (0.5 + patch), 0.95 * soil.jungle)
      .toward({0.20, 0.095, 0.035}, 0.9 * soil.marsh)
      .toward({0.26, 0.25, 0.21}, 0.75 * soil.blight)
      .toward({0.38, 0.32, 0.20}, 0.8 * soil.frost);
}

/// Flowers stand in drifts, each of one kind: which is here, and how dense.
std::pair<Plant, double> flower_on(const Soil& soil, double x, double z) {
  const vec4 drift = noise_at(vec2(x, z) * 0.006);
  const double open = (1 - soil.marsh) * (1 - soil.blight) * (1 - soil.frost) * (1 - soil.jungle), sunny = open * (1 - soil.wooded);
  const std::pair<Plant, double> kinds[] = {{POPPY, sunny * drift.x * (0.6 + 0.5 * soil.ripe)}, {DAISY, sunny * drift.y}, {CORNFLOWER, sunny * drift.z * (0.6 + 0.5 * soil.ripe)},
                                            {YARROW, sunny * drift.w * (0.8 + 0.3 * soil.trodden)}, {BLUEBELL, open * noise_at(vec2(z, x) * 0.007).x * (0.7 + 0.6 * soil.wooded)}};
  const auto& [kind, most] = *std::max_element(std::begin(kinds), std::end(kinds), [](const auto& a, const auto& b) { return a.second < b.second; });
  const double dense = smoothstep(0.52, 0.88, most);
  return {kind, 0.6 * dense * dense};
}

}  // namespace

double thickness(const Ground& g, double x, double z) {
  if (Marches::contains(x, z)) return marches_thickness(g.marches, x, z);
  if (outposts::near(x, z, 0.5)) return 0;
  const double r = std::hypot(x, z);
  if (r > EDGE + 6 && g.lands.jungle(x, z) > 0.5 && Lands::river_distance(x, z) > 6) return 1;
  if (r > EDGE + 6 && on_segment({x, z}, Lands::GORGE_A, Lands::GORGE_B).distance < Lands::GORGE_W) return trodden_distance(x, z) < 2.4 ? 0 : 0.8;
  if (r < VILLAGE_R - 4 || r > EDGE + 6 || Lands::in_tunnel(x, z)) return 0;
  if (g.crypt.near(x, z, CryptShape::CUT + 4) || g.tower.near(x, z, 2) || g.tower.on_steps(x, z)) return 0;
  if (trodden_distance(x, z) < 2.4) return 0;
  const double h = g.land_at(x, z);
  if (h < WATER_Y + 0.5 || h > 40 || seen_height(x, z, h) < h) return 0;
  if (std::abs(g.land_at(x + 1, z) - h) > STEEPEST || std::abs(g.land_at(x, z + 1) - h) > STEEPEST) return 0;
  return (1 - 0.7 * g.wooded(x, z)) * (1 - 0.85 * g.region(FROST, x, z));
}

static u64 seed_of(Square cell) { return u64(cell.first) * 0x9e3779b97f4a7c15ull ^ u64(cell.second) * 0xc2b2ae3d27d4eb4full; }

Sowing::Sowing(const Ground& ground, const marches::Places* places, Square cell, int tufts)
    : cell(cell), ground(ground), places(places), random(seed_of(cell)), choice(~seed_of(cell)), left(tufts),
      in_marches(Marches::contains((double(cell.first) + 0.5) * SIDE, (double(cell.second) + 0.5) * SIDE)) {
  known.fill(-1);
}

double Sowing::thickness_at(double x, double z) {
  if (!in_marches) return thickness(ground, x, z);
  const double west = std::floor(x), north = std::floor(z);
  float& here = known[size_t(modulo(i64(north), 10) * 10 + modulo(i64(west), 10))];
  if (here < 0) {
    const dvec2 spot(west + 0.5, north + 0.5);
    here = places && places->blocked(spot - Marches::CENTER, 1.35) ? 0 : float(marches_thickness(ground.marches, spot.x, spot.y));
  }
  return here;
}

bool Sowing::go_on() {
  if (left <= 0) return false;
  --left;
  const double fx = random.real(), fz = random.real(), thrown = random.real(0.7, 1.5), yaw = random.real(0, TAU), shade = random.real(), chance = random.real();
  double x = (double(cell.first) + fx) * SIDE, z = (double(cell.second) + fz) * SIDE;
  const Field* field = in_marches ? nullptr : Field::at({x, z});
  if (field && field->crop != Field::HAY) {  // sown in rows
    const dvec2 l = field->local({x, z}), p = field->world({l.x, (std::floor(l.y / 0.6) + 0.5) * 0.6 + 0.14 * (shade - 0.5)});
    x = p.x, z = p.y;
  }
  if (chance > thickness_at(x, z)) return true;

  Soil soil(ground, x, z);
  if (field) soil.colour = field->crop == Field::HAY ? Color(0.17, 0.18, 0.065) : Color(0.088, 0.060, 0.036);
  const double patch = 0.5 + 0.5 * ground.fine_noise(1.7 * x, 1.7 * z), h = ground.land_at(x, z);
  const vec2 slope = vec2(float(ground.land_at(x + 0.5, z) - h), float(ground.land_at(x, z + 0.5) - h)) * 2.0;
  const size_t quarter = (fx < 0.5) + 2 * (fz < 0.5);
  const auto stand = [&](Plant plant, double size, double tall, Color colour) {
    // The root follows the slope, so that the light is the ground's; the plant itself stands upright.
    const float c = float(size * std::cos(yaw)), s = float(size * std::sin(yaw));
    Copy copy;
    copy.x = {c, 0, s, x}, copy.y = {slope.x * c - slope.y * s, size * tall, slope.x * s + slope.y * c, h - 0.02}, copy.z = {-s, 0, c, z};
    copy.color = colour;
    copy.own = vec4(soil.colour);
    grown[plant * QUARTERS + quarter].push_back({count, copy});
  };

  const double grass = choice.real(), bloom = choice.real();
  if (field) {
    const double light = 0.8 + 0.35 * shade;
    const vec4 wide = noise_at(vec2(z, x) * 0.017);
    if (field->crop == Field::WHEAT) stand(RIPE, 1.15 + 0.25 * thrown, 1.05, Color(0.50, 0.34, 0.10) * (light * (0.8 + 0.4 * wide.z)));
    if (field->crop == Field::FLAX) stand(BLADES, 1.4, 1.25, Color(0.10, 0.18, 0.075) * light);
    if (field->crop == Field::FLAX && bloom < 0.75) stand(CORNFLOWER, 1.0, 1, Color(1.2, 1.5, 1.3) * light);
    if (field->crop == Field::HAY) stand(BLADES, 0.6, 0.6, Color(0.20, 0.21, 0.07) * light);
    ++count;
    return true;
  }
  const Plant plant = grass_on(soil, grass);
  const Color colour = grass_colour(soil, plant, patch);
  stand(plant, thrown * (0.75 + 0.7 * patch) * (1 + 0.6 * soil.marsh + 0.8 * soil.jungle), 1 - 0.5 * soil.trodden,
        {colour.r * (0.82 + 0.3 * shade), colour.g * (0.85 + 0.25 * patch), colour.b * (0.75 + 0.3 * shade)});
  if (const auto [flower, dense] = flower_on(soil, x, z); bloom < dense) stand(flower, 0.8 + 0.35 * thrown, 1, Color(1, 1, 1) * (0.8 + 0.2 * shade));
  ++count;
  return true;
}

}  // namespace meadow
