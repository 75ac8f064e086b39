#include "game/land/scenery/screen/daylight.h"
#include "game/land/district/place.h"
#include "game/land/scenery/screen/marches.h"
#include "game/land/scenery/screen/preset.h"

using namespace draw;

void Lights::follow(const Lights& wanted, double dt) {
  night = toward(night, wanted.night, 0.2 * dt);
  for (auto part : {&Lights::cyber, &Lights::jungle, &Lights::frost}) this->*part = toward(this->*part, wanted.*part, 0.6 * dt);
}

static void pull(vec3& what, vec3 to, double k) { what = glm::mix(what, to, float(k)); }
static void pull(float& what, double to, double k) { what = glm::mix(what, float(to), float(k)); }

Air Lights::over(Air a, double fog) const {
  a = a.toward(draw::night(), night);
  a.fog_thick += float(fog - Preset::CLEAR);
  const auto thicken = [&](double to, double k) { a.fog_thick = std::max(a.fog_thick, glm::mix(a.fog_thick, float(to), float(k))); };

  if (cyber > 0.001) {
    // A violet dusk, whatever the hour: the last light stands behind the city, as one sees it from the tunnel.
    Air dusk = a;
    dusk.sun_way = {-0.36f, 0.17f, -0.90f};
    dusk.sun_light = vec3(1.0f, 0.36f, 0.62f) * 1.3f;
    dusk.sky_top = {0.020f, 0.016f, 0.070f}, dusk.sky_rim = {0.30f, 0.12f, 0.36f}, dusk.rim_height = 0.30f, dusk.ground_light = {0.050f, 0.034f, 0.105f};
    dusk.fog_light = {0.036f, 0.021f, 0.082f};
    dusk.fog_thick = std::max(a.fog_thick, 0.0048f);
    dusk.fog_height = 22;
    dusk.fog_foot = 16;
    dusk.fog_clear = 10;
    dusk.fog_sun = 0.16f;
    dusk.mist = 0;
    dusk.stars = 0.6f, dusk.exposure = 1.5f, dusk.glow = 0.20f, dusk.saturation = 1.05f, dusk.shafts = 0;
    dusk.dark_tint = {0.96f, 0.92f, 1.16f}, dusk.light_tint = {1.02f, 0.98f, 1.04f};
    const auto dim = [&](double by) {
      for (vec3* light : {&dusk.sun_light, &dusk.sky_rim, &dusk.ground_light, &dusk.fog_light}) *light *= float(1 - by);
    };
    dim(0.62 * night);  // it stands against a dark sky
    pull(dusk.sky_top, vec3(0.010f, 0.012f, 0.042f), night);
    pull(dusk.fog_thick, 0.0036, night), pull(dusk.stars, 1, night);
    dim(0.72 * blackout);  // the haze was lit from below
    return a.toward(dusk, cyber);
  }
  thicken(0.009, jungle);
  const float bright = 1 / a.exposure;  // a tint looks the same by day and by night
  if (frost > 0.001) {
    // Snow throws back white light from everywhere: the sky over it is paler, and its shade no swimming pool.
    const auto pale = [&](vec3& light, double k) { pull(light, vec3(0.96f, 1.0f, 1.07f) * (0.25f * light.x + 0.60f * light.y + 0.15f * light.z), frost * k); };
    pale(a.sky_top, 0.46);
    pale(a.sky_rim, 0.4);
    if (a.moon < 0.5f) pale(a.sun_light, 1), pull(a.light_tint, vec3(1), frost);  // golden light makes sand of it
    pull(a.ground_light, vec3(0.30f, 0.31f, 0.33f) * bright, frost * 0.8 * (1 - night));
    pull(a.exposure, 1.1 * a.exposure, frost);
  }
  if (glitch > 0.001) {
    const vec3 haze = vec3(0.38f, 0.17f, 0.38f) * bright;
    pull(a.fog_light, haze, glitch);
    pull(a.sky_rim, haze * 1.5f, glitch * 0.9);
    pull(a.sky_top, haze * vec3(0.5f, 0.6f, 1.0f), glitch * 0.6);
    thicken(0.0035, glitch);
    pull(a.glow, 0.16, glitch);
  }
  if (neon > 0.001) {
    const vec3 haze = vec3(0.15f, 0.055f, 0.30f) * bright;
    pull(a.fog_light, haze, neon);
    pull(a.sky_rim, haze * 2.2f, neon * 0.7);
    pull(a.sky_top, haze * vec3(0.4f, 0.6f, 0.9f), neon * 0.5);
    pull(a.ground_light, haze * 0.5f, neon * 0.5);
    thicken(0.004, neon);
    pull(a.glow, 0.15, neon);
  }
  if (jungle > 0.001) {
    // Green haze, cut by shafts of sunlight; by night a dark blue one, before which lamps and fireflies shine.
    const auto haze = [&](vec3 day, vec3 dark) { return glm::mix(day, dark, float(night)) * bright; };
    pull(a.sun_light, a.sun_light * vec3(0.66f, 0.80f, 0.50f), jungle);
    pull(a.shafts, 1, jungle);
    pull(a.fog_light, haze({0.13f, 0.22f, 0.11f}, {0.026f, 0.066f, 0.080f}), jungle);
    pull(a.fog_sun, 0.03, jungle);
    pull(a.fog_clear, 5, jungle);
    pull(a.fog_height, 130, jungle);
    pull(a.sky_rim, haze({0.38f, 0.56f, 0.30f}, {0.12f, 0.27f, 0.33f}), jungle * 0.6);
    pull(a.ground_light, haze({0.10f, 0.18f, 0.05f}, {0.07f, 0.16f, 0.17f}), jungle * 0.6);
    pull(a.saturation, 1, jungle);
    pull(a.exposure, 1.25 * a.exposure, jungle);
  }
  return a;
}

Air indoors(vec3 light, vec3 fog) {
  Air a;
  a.sun_light = vec3(0);
  a.sky_top = a.sky_rim = light, a.ground_light = light * 0.7f;
  a.fog_light = fog, a.fog_thick = 0.0021f, a.fog_height = 70, a.fog_clear = 25;
  a.saturation = 0.95f, a.contrast = 1.24f, a.exposure = 1.4f, a.clouds = 0;
  a.dark_tint = {0.93f, 0.98f, 1.08f}, a.light_tint = {1.04f, 1.0f, 0.94f};
  a.sky = {};
  return a;
}

void RoomAir::follow(const Air* wanted, double dt) {
  if (wanted && wanted != held) {
    before = share > 0 ? before.toward(own, changed) : *wanted;
    changed = share > 0 ? 0 : 1;
  }
  held = wanted;
  if (wanted) own = *wanted;
  changed = toward(changed, 1, 0.6 * dt);
  share = toward(share, bool(wanted), 0.6 * dt);
}

Air RoomAir::over(const Air& open) const {
  if (share <= 0) return open;
  Air air = before.toward(own, changed);
  if (!air.sky) air.sky = open.sky;
  return open.toward(air, share);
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
  if (g.lands.ready) {
    wanted.cyber = district::in_reach(p.x, p.z) || district::in_void(p.x, p.z) ? 1 : Lands::cyber(p.x, p.z);  // its dusk lasts to the middle of the bridge
    wanted.jungle = g.lands.jungle(p.x, p.z);
  }
  wanted.frost = std::max(Marches::contains(p.x, p.z) ? 0 : g.region(FROST, p.x, p.z), 0.6 * scene.art.looks.shared("season").x);
  now.follow(wanted, dt);
  const bool brought = distance(p, last_middle) > 60;  // into a place or out of it, not by its door
  room.follow(rooms.first(p), brought ? 1e9 : dt);
  last_middle = p;
  shine(m.hour);
  light_own(m);
}

void Daylight::hour(double hour, vec3 own, vec3 eye) { step({hour, smoothstep(19.4, 21.1, hour) + 1 - smoothstep(3.9, 6, hour), own, own, eye}, 1e9); }

/// The night itself comes over these as `night` tells.
void Daylight::shine(double hour) {
  struct Hour { double hour; Air air; double windows; };
  static const Hour DAY[] = {{0, morning(), 1}, {7, morning(), 0.15}, {9, morning(), 0},
                             {12, noon(), 0}, {16, noon(), 0}, {19, evening(), 0.6}, {20, evening(), 0.8}, {24, evening(), 1}};
  hour = modulo(hour, 24);
  size_t i = 0;
  while (DAY[i + 1].hour < hour) ++i;
  const Hour &a = DAY[i], &b = DAY[i + 1];
  const double t = smoothstep(a.hour, b.hour, hour), lit = now.lanterns();
  Air open = now.over(a.air.toward(b.air, t), fog);
  open.sky = sky, open.mist_foot = WATER_Y;
  if (Marches::contains(last_middle.x, last_middle.z)) {
    const dvec2 there = dvec2(last_middle.x, last_middle.z) - Marches::CENTER;
    open = marches::air(open, there, last_middle.y, scene.art.looks.shared("season").x);
  }
  scene.air = room.over(open);
  scene.art.looks.share("hour", vec4(float(std::max({lit, least_lit, mix(a.windows, b.windows, t)}))));
  for (Piece& l : lamps) {
    l.light(Color(1.0, 0.55, 0.2) * (4.5 * lit), 9);
    l.show(now.night > 0.05);
  }
}

/// Over the own body, a little towards the eye.
void Daylight::light_own(const Moment& m) {
  constexpr double MATT = 0;  // no floor throws it back
  struct Light { double strength; Color color; double reach, up, aside; };
  Light l = district::has_own_sky(m.middle.x, m.middle.z)
                ? Light{room.there(), Color(0.60, 0.74, 1, MATT) * 30, 22, 4.5, 3}
                : Light{now.cyber, Color(0.55, 0.86, 1.0, MATT) * 18, 10, 3.2, 2.4};
  if (l.strength < 0.001 && room.there() > 0.001) l = {room.there(), Color(1.0, 0.93, 0.85, MATT) * 7, 7, 2.6, 2.6};  // no sun reaches him in halls
  if (l.strength < 0.001) l = {now.jungle * now.night, Color(0.62, 0.84, 1.0, MATT) * 16, 14, 4.5, 3};                // nor the moon under the jungle's crowns
  key_light.show(l.strength > 0.001);
  if (l.strength <= 0.001) return;
  if (!key_light) key_light = scene.lamp({}, {}, 10);
  const vec3 aside(m.eye.x - m.own.x, 0, m.eye.z - m.own.z);
  key_light.place(m.own + vec3(0, l.up, 0) + normal(aside) * l.aside);
  key_light.light(l.color * l.strength, l.reach);
}
