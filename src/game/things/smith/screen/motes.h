// Three motes of light in a form's colour circle the piece that shall take it, and sink into it.
#pragma once
#include "engine/base/numbers.h"

class Vfx;

/// In each frame, `now` milliseconds after a ritual's start.
void draw_motes(Vfx& fx, vec3 middle, double now, Color color);
