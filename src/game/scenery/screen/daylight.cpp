#include "game/scenery/screen/daylight.h"
#include "game/scenery/screen/preset.h"

using namespace draw;

static void ease(double& k, double wanted, double most) { k += clamp(wanted - k, -most, most); }

void Lights::follow(const Lights& wanted, double dt) {
  ease(night, wanted.night, 0.2 * dt);
  for (auto part : {&Lights::cyber, &Lights::jungle, &Lights::crypt, &Lights::tower}) ease(this->*part, wanted.*part, 0.6 * dt);
}

static void pull(vec3& what, vec3 to, double k) { what = glm::mix(what, to, float(k)); }
static void pull(float& what, double to, double k) { what = glm::mix(what, float(to), float(k)); }

Air Lights::over(Air a, double fog) const {
  a = a.toward(draw::night(), night);
  a.fog_thick += float(fog - Preset::CLEAR);
  const auto thicken = [&](double to, double k) { a.fog_thick = std::max(a.fog_thick, glm::mix(a.fog_thick, float(to), float(k))); };

  if (const double in = std::max(crypt, tower); in > 0) {
    // No sun and no sky: one cool light from everywhere, in a tower a warmer and stronger one.
    const vec3 flat = glm::mix(vec3(0.10f, 0.12f, 0.17f), vec3(0.24f, 0.19f, 0.17f), float(tower));
    pull(a.sun_light, vec3(0), in), pull(a.sky_top, flat, in), pull(a.sky_rim, flat, in), pull(a.ground_light, flat * 0.7f, in);
    pull(a.fog_light, vec3(0.010f, 0.014f, 0.028f), in), pull(a.saturation, 0.95, in), pull(a.mist, 0, in), pull(a.stars, 0, in), pull(a.exposure, 1.4, in);
  }
  if (cyber > 0.001) {
    // A violet dusk, whatever the hour.
    Air dusk = a;
    dusk.sun_light = vec3(0.62f, 0.45f, 1.0f) * 0.45f;
    dusk.sky_top = {0.022f, 0.012f, 0.075f}, dusk.sky_rim = {0.42f, 0.12f, 0.52f}, dusk.rim_height = 0.20f, dusk.ground_light = {0.075f, 0.035f, 0.15f};
    dusk.fog_light = {0.20f, 0.060f, 0.30f}, dusk.fog_thick = std::max(a.fog_thick, 0.0055f), dusk.fog_clear = 12, dusk.fog_sun = 0.05f, dusk.mist = 0;
    dusk.stars = 0.5f, dusk.exposure = 1.35f, dusk.glow = 0.22f, dusk.saturation = 1.12f, dusk.shafts = 0;
    dusk.dark_tint = {0.95f, 0.88f, 1.2f}, dusk.light_tint = {1.0f, 0.97f, 1.06f};
    return a.toward(dusk, cyber);
  }
  thicken(0.0042, jungle);
  if (glitch > 0.001) pull(a.fog_light, {0.62f, 0.05f, 0.42f}, glitch), thicken(0.0035, glitch), pull(a.glow, 0.16, glitch);
  if (neon > 0.001) {
    const vec3 light(0.22f, 0.14f, 0.62f);
    pull(a.fog_light, {0.26f, 0.04f, 0.50f}, neon), thicken(0.004, neon), pull(a.glow, 0.15, neon);
    pull(a.sky_top, light * 0.8f, neon * 0.5), pull(a.sky_rim, light * 1.5f, neon * 0.5), pull(a.ground_light, light * 0.5f, neon * 0.5);
  }
  if (jungle > 0.001) {
    // Green haze under the leaves, cut by shafts of sunlight.
    pull(a.fog_light, {0.20f, 0.30f, 0.10f}, jungle), pull(a.sky_rim, {0.42f, 0.56f, 0.26f}, jungle * 0.6), pull(a.sky_top, {0.20f, 0.34f, 0.20f}, jungle * 0.6);
    pull(a.ground_light, {0.13f, 0.19f, 0.05f}, jungle * 0.6), pull(a.saturation, 1.22, jungle), pull(a.shafts, std::max(1.4f, a.shafts), jungle);
  }
  return a;
}

Daylight::Daylight(Scene& scene, const World& world)
    : fog(Preset::CLEAR), scene(scene), world(world), sky("sky", {{"painted", scene.art.picture("assets/world/clouds.png", REPEATS)}}) {
  for (const VillagePiece& v : world.village.pieces)
    if (v.model == std::string_view("v_lantern")) lamps.push_back(scene.lamp(vec3(v.foot) + vec3(0, 1.55f, 0), {}, 9));
  hour(10);
}

void Daylight::step(const Moment& m, double dt) {
  const Ground& g = world.ground;
  const vec3 p = m.middle;
  Lights wanted{.night = m.night};
  if (g.lands.ready) wanted.cyber = Lands::cyber(p.x, p.z), wanted.jungle = g.lands.jungle(p.x, p.z);
  wanted.crypt = g.crypt.ready && g.crypt.in_cave(p.x, p.z), wanted.tower = g.tower.ready && g.tower.inside(p);
  now.follow(wanted, dt);
  shine(m.hour);
  city_light(m);
}

void Daylight::hour(double hour, vec3 own, vec3 eye) { step({hour, smoothstep(19.4, 21.1, hour) + 1 - smoothstep(3.9, 6, hour), own, own, eye}, 1e9); }

/// The night itself comes over these as `night` tells.
void Daylight::shine(double hour) {
  struct Hour { double hour; Air air; double windows; };
  static const Hour DAY[] = {{0, morning(), 1}, {7, morning(), 0.15}, {9, morning(), 0}, {12, noon(), 0}, {16, noon(), 0}, {19, evening(), 0.6}, {20, evening(), 0.8}, {24, evening(), 1}};
  hour = modulo(hour, 24);
  size_t i = 0;
  while (DAY[i + 1].hour < hour) ++i;
  const Hour &a = DAY[i], &b = DAY[i + 1];
  const double t = smoothstep(a.hour, b.hour, hour), lit = now.lanterns();
  scene.air = now.over(a.air.toward(b.air, t), fog);
  scene.air.sky = sky, scene.air.mist_foot = WATER_Y;
  scene.art.looks.share("hour", vec4(float(std::max(lit, mix(a.windows, b.windows, t)))));
  for (Piece& l : lamps) l.light(Color(1.0, 0.55, 0.2) * (4.5 * lit), 9), l.show(now.night > 0.05);
}

/// Over the own body, a little towards the eye.
void Daylight::city_light(const Moment& m) {
  key_light.show(now.cyber > 0.001);
  if (now.cyber <= 0.001) return;
  if (!key_light) key_light = scene.lamp({}, {}, 10);
  const vec3 aside(m.eye.x - m.own.x, 0, m.eye.z - m.own.z);
  key_light.place(m.own + vec3(0, 3.2f, 0) + normal(aside) * 2.4f);
  key_light.light(Color(0.62, 0.86, 1.0) * (7 * now.cyber), 10);
}
