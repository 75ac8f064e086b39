// The shore of Marea de Sticlă: reeds and lilies in still water, and the landings of those who fish there.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/marches/places.h"
#include "game/land/scenery/screen/land.h"

/// What grows and lies there; nobody runs into it.
Pieces grow_reeds(draw::Scene& scene, const Marches& land, std::span<const Built> landings);
/// The planks of each "landing".
Pieces lay_planks(draw::Scene& scene, std::span<const Built> landings);
