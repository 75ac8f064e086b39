// The shapes of what grows in meadows. Roots stand at 0; uv.y rises from 0 at the root to 1 where a plant has its full colour.
#pragma once
#include "engine/draw/art.h"
#include "game/land/scenery/screen/meadow.h"

namespace meadow {
draw::ShapePtr shape_of(draw::Art& art, Plant plant);
}
