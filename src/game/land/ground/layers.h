// What lies on which layer of solids.
#pragma once
#include "engine/physics/solids.h"

constexpr Layers WORLD = 1;        // the ground, buildings, trees, villagers: everybody and the camera
constexpr Layers LIDS = 2;         // mountain laid over a cave: the camera only
constexpr Layers MONSTERS = 4;
constexpr Layers CAMERA = 128;     // what only the camera keeps out of
