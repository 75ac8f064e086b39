// District 77: a walled square on a flat floor, a chasm before it and the bridge over that.
#pragma once
#include <optional>
#include "engine/physics/solids.h"

namespace district {
constexpr dvec2 CENTER{-760, -372};  // x, z
constexpr double HALF = 300;         // half the side
constexpr double FLOOR_Y = 16;       // of the square and the bridge's deck
constexpr double BRIDGE_A = -350, BRIDGE_B = -462, BRIDGE_Z = -372, BRIDGE_W = 4.5;  // its ends, its axis, half its width
constexpr double CUT_X = -384;       // west of Cybercity's rim lies the chasm
constexpr double SWAP_X = -406;      // the bridge's middle: the region changes here
constexpr int LEVEL = 40;            // from which it is open

bool contains(double x, double z);
bool in_band(double z);                // the square's rows, also outside it
bool in_void(double x, double z);      // the chasm
bool on_bridge(double x, double z);
bool in_reach(double x, double z);     // where one may walk between the walls
bool in_air(double x, double z);       // under the District's own sky
/// The District's own ground, where it has one.
std::optional<double> ground(double x, double z);
/// How much of the notch through Cybercity's rim is here: it brings the land down to the deck.
double cut(double x, double z);
/// The floor and the bridge.
void build(Solids& solids);
}  // namespace district
