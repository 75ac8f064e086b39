// What programs are made of where one can see them: cubes with edges of light, torn pictures, grids on the ground.
#pragma once
#include "game/fight/effects/screen/stage.h"

namespace voxels {
constexpr Color VIOLET{0.62, 0.25, 1}, CYAN{0.2, 0.95, 1}, RED{1, 0.22, 0.32}, MAGENTA{1, 0.22, 0.85}, LIME{0.55, 1, 0.18};

/// For this frame. A dark heart in the colour `core`, edges that shine.
void cube(Vfx& fx, const mat4& at, Color core, Color edge);
void cube(Vfx& fx, vec3 at, double size, quat turn, Color core, Color edge);

// These live by themselves.
void burst(Vfx& fx, vec3 at, int count, Color core, double size, Color edge = VIOLET);  // they tumble, bounce and blink out
void tear(Vfx& fx, vec3 at, Color color, double life, double size = 1);  // bars and blocks of a broken picture
void grid(Vfx& fx, vec3 at, double radius, Color color, double life, int detail = 0);
void tendril(Vfx& fx, vec3 from, vec3 to, Color color, double life);     // grows there in an arch, and withers
void laser(Vfx& fx, vec3 from, vec3 to, Color color, double width, double life);
}  // namespace voxels
