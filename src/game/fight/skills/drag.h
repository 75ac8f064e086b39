// Server.
#pragma once
#include "game/fight/fighter.h"

/// Pulled, thrown or carried over the ground toward a place: he slides, and stops at what stands in his way.
void drag(Fighter& foe, const vec3& to);
