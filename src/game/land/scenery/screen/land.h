// The pieces of the land that never change once they stand. Each adds its own to the scene.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"

using Pieces = std::vector<draw::Piece>;

/// `outback`: the mountains west of all others, which would stand behind District 77.
void lay_ground(Work& work, draw::Scene& scene, const World& world, Pieces& to, draw::Piece& outback);
/// The Marches' ground, which is seen from near the Marches alone.
void lay_marches(Work& work, draw::Scene& scene, const World& world, draw::Piece& to);
void lay_water(Work& work, draw::Scene& scene, const World& world, Pieces& to);
void flood_marches(Work& work, draw::Thing marches, const World& world);
Pieces place_village(draw::Scene& scene, const World& world);
Pieces place_rocks(draw::Scene& scene, const World& world);
Pieces build_bridge(draw::Scene& scene, const World& world);
Pieces grow_jungle(draw::Scene& scene, const World& world);
Pieces grow_giants(draw::Scene& scene, const Giants& giants);
Pieces place_crypt_door(draw::Scene& scene, const World& world);
Pieces place_tunnel(draw::Scene& scene, const World& world);
