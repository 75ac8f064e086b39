// A body that comes apart and gathers again where it went.
#pragma once
#include "game/fight/effects/screen/stage.h"

enum class Whirl : u8 { FEATHERS, LEAVES };
/// It streams after him as he moves; he himself is hidden meanwhile.
void draw_whirl(Stage& on, DrawnBody& who, Whirl of, int step);
/// His body as letters of light that fly from one place to another and write him there.
void draw_written(Stage& on, DrawnBody& who, vec3 from, vec3 to, int step);
/// Places all over a body, from its feet, up to so many metres off its bones. Returns how many; none when it has no bones.
size_t places_on(const draw::Figure& f, vec3 feet, Random& random, double loose, std::span<vec3> places);
