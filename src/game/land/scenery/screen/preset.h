// The pictures that a player can choose between: how much of everything is drawn.
#pragma once
#include <algorithm>
#include "engine/draw/view.h"

struct Preset {
  const char* name;                             // as it is shown
  int reach, tufts;                             // cells of grass on each side of the eye, and how many tufts are thrown in each
  bool hollows, bounce, mirrors, beams;         // effects seen in the picture itself
  double shadow;                                // metres from the eye to where the sun's shadows end
  int splits, samples;                          // steps of the sun's shadow; samples of each pixel for smooth edges
  double scale, lod;                            // share of the window's width and height; pixels by which a simpler form may stray
  double web_scale = 1;                         // in place of `scale` in a browser
  bool glow = true;
  double far = 8000, fog = CLEAR;               // where everything ends, in metres; the land's fog, per metre
  double near_trees = 62;                       // metres from which a fir is a picture
  bool fir_levels = true;                       // half as many triangles from halfway on

  static constexpr double CLEAR = 0.0011;

  /// For the quality 0 to 2; `light`: for phones and browsers.
  static const Preset& of(int quality, bool light = false);
  draw::Quality drawn() const {
    return {.share = scale, .samples = samples, .shadow_steps = splits, .glow = glow, .error = lod, .shadow_reach = std::max(1.0, shadow),
            .hollows = hollows, .bounce = bounce, .mirrors = mirrors, .beams = beams};
  }
};

inline const Preset& Preset::of(int quality, bool light) {
  static constexpr Preset DESKTOP[] = {
      {"scăzută", 2, 320, false, false, false, false, 70, 2, 1, 0.8, 3},
      {"medie", 3, 540, true, false, false, false, 120, 4, 2, 1, 2},
      {"înaltă", 4, 760, true, true, true, true, 170, 4, 2, 1, 1},
  };
  static constexpr Preset LIGHT[] = {
      {"scăzută", 1, 140, false, false, false, false, 0, 0, 1, 1, 6, 0.67, false, 160, 0.01},
      {"medie", 2, 240, false, false, false, false, 35, 1, 1, 1, 3, 0.8, false, 230, 0.006},
      {"înaltă", 2, 380, false, false, false, false, 60, 1, 1, 1, 1.5, 1, true, 330, 0.003},
  };
  return (light ? LIGHT : DESKTOP)[std::clamp(quality, 0, 2)];
}

/// Steps that make the sun's shadow lighter where a picture takes too long.
struct ShadowStep { int atlas; bool soft; double share; };  // texels on a side, for all splits; share of the preset's reach
constexpr ShadowStep SHADOW_STEPS[] = {{4096, true, 1}, {4096, false, 1}, {4096, false, 0.8}, {2048, false, 0.65}};
