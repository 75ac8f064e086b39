// How it works
//
// The core of a body is the upright line between the centres of its round ends. The world is made of convex parts, and for
// each kind one function tells the way from its nearest point to a given point. All else follows from that.
//
// While one convex thing moves straight past another, their distance is a convex function of time: it never falls faster than
// it falls now. So a distance and its direction tell until when the two can't meet; measure again then, and so on. That closes
// in on the touch within a few looks and always from before, however thin the wall and fast the body, and what isn't being
// approached takes one look or none. Since the core stays a radius away from things, the direction is well defined even where
// a body touches a thing or stands a little inside it.
#pragma once
#include <limits>
#include "engine/physics/solids.h"

constexpr double TINY = 1e-7;      // metres
constexpr double PARALLEL = 1e-6;  // radians

/// How far an upright core is from a part, and the direction out of the part; below zero within it.
double distance(const Part& part, dvec3 foot, double length, dvec3& normal);

/// A core and the parts around it. The place of a core is that of its lower end, the foot.
struct Mover {
  struct Neighbour {
    const Part* part;
    // Wherever the foot goes, the part is at least dot(normal, foot) - offset away: told by its box, later as last measured.
    dvec3 normal{0};
    double offset = std::numeric_limits<double>::infinity();
  };
  struct Stop {
    double t = 1;  // how much of the way was free
    const Part* part = nullptr;
    dvec3 normal{0};
  };

  double length = 0;              // of the core
  double touch = 0;               // it is stopped by what would come nearer than this,
  double gap = 0;                 // and keeps this far away
  dvec3 low{0}, high{0};          // the room in which the foot may move
  std::vector<Neighbour> around;  // what there is within reach of the room
  std::vector<Part> ground;       // the part of it that is ground

  /// Gathers what there is around a room in which the foot may move.
  void look(const Solids& solids, dvec3 from, dvec3 to, Layers layers, std::span<const Solid> except);
  double measure(Neighbour& other, dvec3 foot) {
    const double apart = distance(*other.part, foot, length, other.normal);
    other.offset = dot(other.normal, foot) - apart;
    return apart;
  }
  double at_least(const Neighbour& other, dvec3 foot) const { return dot(other.normal, foot) - other.offset; }
  /// Moves on until something is touched. Never leaves the room.
  Stop sweep(dvec3 foot, dvec3 way);

  bool settle(dvec3& foot);
  bool stands(dvec3 foot, dvec3& floor);
  bool fly(dvec3& foot, dvec3& velocity, double& time, dvec3& floor, dvec3& wall);
  void walk(dvec3& foot, dvec3& velocity, double time, dvec3 floor, dvec3& wall);
  bool drop(dvec3& foot, dvec3 velocity, dvec3& floor);
};
