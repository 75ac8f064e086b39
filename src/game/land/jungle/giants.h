// The jungle's nine giant trees: a ramp of boards winds up each trunk to a floor in its crown, and rope bridges join the floors of a
// grove. Angles lie on the ground, from east toward south.
#pragma once
#include <array>
#include <optional>
#include <vector>
#include "engine/physics/solids.h"

class Ground;

class Giants {
 public:
  static constexpr double TRUNK_R = 2, RAMP_R = 3.25, RAMP_W = 1.7;  // metres: the trunk's radius; the ramp's middle line and width
  static constexpr double FLOOR_R = 6.2, HOLE_R = 4.15;              // the floor's rim; within this one the ramp comes up
  static constexpr int SECTORS = 20, HOLE = 11;                      // the floor's; from this one on they leave room for the ramp
  struct Place { dvec2 at; int grove; };
  static constexpr Place TREES[] = {
      {{175, 280}, 0}, {{196, 268}, 0}, {{216, 282}, 0}, {{194, 292}, 0},
      {{172, 362}, 1}, {{194, 372}, 1}, {{218, 366}, 1}, {{186, 394}, 1}, {{210, 392}, 1}};
  static constexpr int BRIDGES[][2] = {{0, 1}, {1, 2}, {2, 3}, {3, 0}, {4, 5}, {5, 6}, {5, 7}, {7, 8}, {6, 8}};

  struct Tree {
    dvec2 at{0};
    double start = 0, end = 0;           // angles at which the ramp leaves the ground and reaches the floor
    double foot = 0, top = 0;            // heights of both
    double low = 0;                      // of the ground about its trunk
    int boards = 0;                      // of the ramp
    dvec3 on_ramp(double t) const;       // its middle line; 0 at its foot, 1 on the floor
    dvec3 on_floor(double angle, double r) const;
  };
  std::array<Tree, std::size(TREES)> trees;
  struct Span { dvec3 from, to; };
  Span bridge(size_t i) const;           // the ends of its deck

  void set_up(const Ground& ground);     // once the land has its heights
  void build(Solids& solids) const;

  /// What one walks on up there, and the rails along the hole: `way` turns its length along x.
  struct Board {
    enum Kind : u8 { STEP, FLOOR, RAIL, DECK } kind;
    dvec3 middle;
    dquat way;
    dvec3 size;
  };
  std::vector<Board> boards(size_t tree) const;
  Board deck(size_t bridge) const;

  /// The floor or deck under somebody who is up there.
  std::optional<double> floor(const dvec3& at) const;
  /// One of them stands high on a giant, the other below: they can't reach each other.
  bool apart(const dvec3& a, const dvec3& b, const Ground& ground) const;
};
