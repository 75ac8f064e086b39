// Sky, sun, fog, and the tone of the finished picture: one object, to be swapped and put back.
#pragma once
#include "engine/draw/look.h"

namespace draw {

struct Air {
  vec3 sun_way{0.3f, 0.6f, 0.2f}, sun_light{3};  // towards the sun or moon
  float moon = 0;                                // 1: it is the moon
  float shine = 1;                               // how much of it polished things throw back
  vec3 sky_top{0.2f, 0.4f, 0.9f}, sky_rim{0.7f, 0.8f, 0.9f}, ground_light{0.2f};
  float rim_height = 0.25f, stars = 0, clouds = 0.5f;
  vec3 fog_light{0.7f, 0.8f, 0.9f};
  float fog_thick = 0.002f, fog_foot = 0, fog_height = 30, fog_clear = 15;  // per metre; metres
  float fog_sun = 0.1f;                                                     // sunlight scattered towards the eye
  float mist = 0, mist_height = 2.5f, mist_foot = 0;                        // low over the ground
  float shafts = 0;                                                         // how much of the sun the air shows, where nothing hides it
  float exposure = 1, glow = 0.06f, saturation = 1, contrast = 1.2f, corners = 0.5f;  // corners: how much darker they are
  vec3 dark_tint{1}, light_tint{1};                                         // grading: dark and light parts
  Material sky{"sky"};                                                      // {}: none, the ground is clear

  /// From one to the other: for the hours of a day, or a step into a cave. Sun and moon never turn into each other.
  Air toward(const Air& other, double t) const;
};

// Hours that were composed by eye.
Air morning();
Air noon();
Air evening();
Air night();

}  // namespace draw
