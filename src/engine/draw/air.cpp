#include "engine/draw/air.h"

namespace draw {

Air Air::toward(const Air& o, double t) const {
  Air a = t < 0.5 ? *this : o;
  const float k = float(clamp(t, 0, 1));
  const auto mixed = [&](auto Air::*part) { a.*part = glm::mix(this->*part, o.*part, k); };
  for (auto part : {&Air::sun_way, &Air::sun_light, &Air::sky_top, &Air::sky_rim, &Air::ground_light, &Air::fog_light, &Air::dark_tint, &Air::light_tint}) mixed(part);
  for (auto part : {&Air::rim_height, &Air::stars, &Air::clouds, &Air::fog_thick, &Air::fog_foot, &Air::fog_height, &Air::fog_clear, &Air::fog_sun, &Air::mist, &Air::mist_height, &Air::mist_foot, &Air::shafts,
                    &Air::exposure, &Air::glow, &Air::saturation, &Air::contrast, &Air::corners}) mixed(part);
  return a;
}

Air morning() {
  Air a;
  a.sun_way = {0.80f, 0.50f, -0.25f}, a.sun_light = vec3(1.0f, 0.80f, 0.54f) * 7.4f;
  a.sky_top = {0.09f, 0.26f, 0.70f}, a.sky_rim = {0.62f, 0.76f, 0.88f}, a.ground_light = {0.20f, 0.19f, 0.09f};
  a.fog_light = {0.50f, 0.60f, 0.70f}, a.fog_thick = 0.0021f, a.fog_height = 55, a.fog_sun = 0.10f, a.fog_clear = 25;
  a.dark_tint = {0.92f, 0.97f, 1.10f}, a.light_tint = {1.05f, 1.0f, 0.93f}, a.saturation = 1.16f, a.contrast = 1.26f, a.clouds = 0.50f;
  a.mist = 0.020f, a.shafts = 0.5f;
  return a;
}

Air noon() {
  Air a = morning();
  a.mist = 0, a.shafts = 0.2f;
  a.sun_way = {0.377f, 0.742f, -0.554f}, a.sun_light = vec3(1.0f, 0.92f, 0.78f) * 6.0f;
  a.sky_top = {0.09f, 0.27f, 0.74f}, a.sky_rim = {0.50f, 0.72f, 0.94f}, a.ground_light = {0.22f, 0.21f, 0.11f};
  a.fog_light = {0.44f, 0.60f, 0.80f}, a.fog_thick = 0.0015f, a.fog_clear = 40;
  return a;
}

Air evening() {
  Air a;
  a.sun_way = {0.56f, 0.30f, 0.9f}, a.sun_light = vec3(1.0f, 0.54f, 0.20f) * 11.f;
  a.sky_top = {0.10f, 0.17f, 0.42f}, a.sky_rim = {1.00f, 0.50f, 0.22f}, a.rim_height = 0.30f, a.ground_light = {0.20f, 0.11f, 0.06f};
  a.fog_light = {0.50f, 0.27f, 0.20f}, a.fog_thick = 0.0026f, a.fog_height = 50, a.fog_sun = 0.15f;
  a.dark_tint = {0.94f, 0.90f, 1.14f}, a.light_tint = {1.06f, 1, 0.90f}, a.saturation = 1.1f, a.glow = 0.14f, a.clouds = 0.46f, a.shafts = 1.6f;
  return a;
}

Air night() {
  Air a;
  a.sun_way = {-0.15f, 0.285f, 0.9f}, a.sun_light = vec3(0.38f, 0.52f, 0.85f) * 0.50f;
  a.sky_top = {0.004f, 0.008f, 0.028f}, a.sky_rim = {0.022f, 0.042f, 0.092f}, a.ground_light = {0.006f, 0.009f, 0.018f};
  a.fog_light = {0.014f, 0.026f, 0.056f}, a.fog_thick = 0.0042f, a.fog_height = 40, a.fog_sun = 0.12f;
  a.mist = 0.008f, a.stars = 1, a.clouds = 0.40f, a.exposure = 2.4f, a.glow = 0.20f, a.dark_tint = {0.86f, 0.95f, 1.18f}, a.light_tint = {1.05f, 1, 0.92f};
  return a;
}

}  // namespace draw
