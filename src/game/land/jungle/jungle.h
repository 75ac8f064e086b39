// What stands in the jungle: its giants, wild trees and three ruins.
#pragma once
#include "game/land/places/built.h"

class Ground;

namespace jungle {
constexpr dvec2 TEMPLE{140, 352};        // where the Temple of the Seal is entered
/// The middles of the monkeys' places.
constexpr dvec2 CLEARINGS[] = {{160, 290}, {172, 300}, {220, 300}, {232, 312}, {150, 360}, {170, 372}, {225, 380}, {212, 392}, {250, 370}, {200, 410}, {190, 330}, {235, 355}};

/// On the ground of a giant or before the temple.
bool near(double x, double z, double margin);
/// Up to three places; the first one is known from tales and treasure maps.
std::vector<dvec2> ruins(const Ground& ground);
/// Ruins, then trees: "jg_ruin", "jg_palm", "jg_tree_a".
std::vector<Built> pieces(const Ground& ground);
/// All of it is solid from then on, the giants, too.
void build(Solids& solids, Ground& ground);
}  // namespace jungle
