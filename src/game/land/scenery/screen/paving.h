// The cobbles of the village's square.
#pragma once
#include "engine/draw/scene.h"

/// Metres from the rim of what is paved: above 0 on it.
double paved(dvec2 at);
draw::Piece lay_cobbles(draw::Scene& scene);
