// What all that spills over from the other world is made of: small cubes of neon, which fall, skid and blink out.
#pragma once
#include "game/fight/effects/screen/vfx.h"

namespace pixels {
constexpr Color MAGENTA{1, 0.2, 0.8}, CYAN{0.15, 0.92, 1};
/// For this frame; the even ones are magenta.
void show(Vfx& fx, const vec3& at, double side, int number);
/// Flung out by so many metres a second; they lie where they fall.
Task<> burst(Vfx& fx, vec3 at, int count, double speed, double life, double side);
}  // namespace pixels

/// Draws the moments of effects.h.
class Screen;
void draw_event_effects(Screen& screen);
