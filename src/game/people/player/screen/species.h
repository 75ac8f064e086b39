// What a species brings beside its outfit.
#pragma once
#include "engine/draw/scene.h"

/// The mist in which a Night-walker stands, and which he draws out behind him.
std::vector<draw::Thing> night_mist(draw::Thing body);
