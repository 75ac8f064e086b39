#include "engine/draw/air.h"

namespace draw {

Air Air::toward(const Air& o, double t) const {
  if (t <= 0) return *this;
  if (t >= 1) return o;
  Air a = t < 0.5 ? *this : o;
  const float k = float(t);
  const auto mixed = [&](auto Air::*part) { a.*part = glm::mix(this->*part, o.*part, k); };
  for (auto part : {&Air::dark_tint, &Air::light_tint}) mixed(part);
  for (auto part : {&Air::shine, &Air::rim_height, &Air::stars, &Air::clouds,
                    &Air::fog_thick, &Air::fog_foot, &Air::fog_height, &Air::fog_clear, &Air::fog_sun,
                    &Air::mist, &Air::mist_height, &Air::mist_foot, &Air::shafts,
                    &Air::exposure, &Air::glow, &Air::saturation, &Air::contrast, &Air::corners})
    mixed(part);
  // Eyes see steps of light nearly as factors: twilight is much darker than half a day.
  const auto between = [k](vec3 from, vec3 to) { return glm::pow(glm::mix(glm::pow(from, vec3(1 / 3.f)), glm::pow(to, vec3(1 / 3.f)), k), vec3(3)); };
  for (auto part : {&Air::sun_light, &Air::sky_top, &Air::sky_rim, &Air::ground_light, &Air::fog_light}) a.*part = between(this->*part, o.*part);
  if (moon == o.moon) {
    mixed(&Air::sun_way);
  } else {  // one sets before the other rises
    const Air& up = k < 0.5f ? *this : o;
    const float set = 1 - std::abs(2 * k - 1);
    a.sun_way = normal(up.sun_way) - vec3(0, 0.2f * set, 0);
    a.sun_light = up.sun_light * (1 - set);
    a.moon = up.moon;
  }
  return a;
}

Air morning() {
  Air a;
  a.sun_way = {-0.50f, 0.33f, -0.80f};
  a.sun_light = vec3(1.0f, 0.78f, 0.46f) * 6.6f;
  a.sky_top = {0.14f, 0.36f, 0.84f}, a.sky_rim = {0.70f, 0.84f, 0.98f}, a.ground_light = {0.20f, 0.18f, 0.10f};
  a.fog_light = {0.50f, 0.64f, 0.82f}, a.fog_thick = 0.0021f, a.fog_height = 70, a.fog_sun = 0.13f, a.fog_clear = 25;
  a.dark_tint = {0.93f, 0.98f, 1.08f}, a.light_tint = {1.04f, 1.0f, 0.94f}, a.saturation = 1.14f, a.contrast = 1.24f, a.clouds = 0.50f;
  a.mist = 0.010f, a.shafts = 0.6f;
  return a;
}

Air noon() {
  Air a = morning();
  a.mist = 0, a.shafts = 0.3f;
  a.sun_way = {0.377f, 0.742f, -0.554f};
  a.sun_light = vec3(1.0f, 0.92f, 0.76f) * 6.4f;
  a.exposure = 0.80f;
  a.sky_top = {0.11f, 0.34f, 0.92f}, a.sky_rim = {0.56f, 0.80f, 1.04f}, a.ground_light = {0.24f, 0.22f, 0.12f};
  a.fog_light = {0.46f, 0.68f, 0.96f}, a.fog_thick = 0.0016f, a.fog_clear = 40;
  return a;
}

Air evening() {
  Air a;
  a.sun_way = {0.86f, 0.26f, 0.36f};
  a.sun_light = vec3(1.0f, 0.58f, 0.22f) * 10.5f;
  // The shade stays cool: only the haze towards the sun is golden, not the whole sky.
  a.sky_top = {0.10f, 0.25f, 0.60f}, a.sky_rim = {0.76f, 0.62f, 0.56f}, a.rim_height = 0.30f, a.ground_light = {0.18f, 0.12f, 0.09f};
  a.fog_light = {0.36f, 0.38f, 0.54f}, a.fog_thick = 0.0024f, a.fog_height = 70, a.fog_sun = 0.12f;
  a.dark_tint = {0.94f, 0.97f, 1.08f}, a.light_tint = {1.05f, 1, 0.92f}, a.saturation = 1.14f, a.glow = 0.12f, a.clouds = 0.46f, a.shafts = 0.7f;
  return a;
}

Air night() {
  Air a;
  a.sun_way = {-0.55f, 0.42f, -0.72f};
  a.sun_light = vec3(0.66f, 0.78f, 1.0f) * 0.85f;
  a.moon = 1;
  a.sky_top = {0.007f, 0.015f, 0.040f}, a.sky_rim = {0.034f, 0.056f, 0.090f}, a.ground_light = {0.014f, 0.014f, 0.014f};
  a.fog_light = {0.024f, 0.042f, 0.070f}, a.fog_thick = 0.0036f, a.fog_height = 50, a.fog_sun = 0.12f;
  a.mist = 0.008f, a.shafts = 0.6f, a.stars = 1, a.clouds = 0.40f;
  a.exposure = 2.5f, a.glow = 0.20f, a.dark_tint = {0.92f, 0.97f, 1.12f}, a.light_tint = {1.05f, 1, 0.92f};
  return a;
}

}  // namespace draw
