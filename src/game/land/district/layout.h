// What stands in District 77: the same on every program, drawn from one seed.
#pragma once
#include "engine/physics/solids.h"
#include "game/land/district/place.h"

namespace district {
enum class Form : u8 { GATE, CLOCK, TERMINAL, VAULT, MONOLITH, ANTENNA, BLOCK, PYLON, RACK, ICE };

struct Prop {
  Form form;
  dvec2 at;                 // local
  double height;            // over the floor
  double turn;              // its facing
  double radius;            // of the foot round which one walks; 0: none
  bool wall() const { return std::max(std::abs(at.x), std::abs(at.y)) > HALF - 30; }
};
const std::vector<Prop>& props();
/// Somebody's foot is nearer than `margin`. Never outside the square.
bool blocked(double x, double z, double margin);

/// A block of black glass with light along its edges: arches, clock towers, the Kernel Gate, the bridge's gate.
struct Slab {
  dvec3 middle, size;
  double turn = 0, roll = 0;             // its facing; then about the way it looks
  Color light{0.92, 0.95, 1};
  double glow = 1;
  dquat way() const;
  bool within_reach() const;             // one would walk into it
};
std::vector<Slab> slabs();

/// Floor, bridge, feet and slabs. `seen`: also what keeps the camera alone out.
void build(Solids& solids, bool seen);
}  // namespace district
