// What strikes in an expedition's rooms: warned of on the floor, and a moment later whoever stands in it is hurt. The server strikes,
// screens draw the floor.
#pragma once
#include <vector>
#include "game/land/places/expeditions/expeditions.h"
#include "game/trials/expeditions/ventures.h"

/// Where a room's fight is: on its floor and in the corridors at its ends, up to the gate that is shut.
struct Arena {
  dvec2 middle, half;  // of the room
  double from, to;     // along x, corridors and all
  static Arena of(int slot, int room);
  bool holds(const dvec3& at) const;
};

struct Hazard {
  enum Shape : u8 { CIRCLE, STRIP, REFUGE };  // STRIP: a band across the room; REFUGE: all of the arena but a circle
  static constexpr double WIDE = 4, LONG = 30;  // a strip's metres, along x and z
  i64 number = 0;          // no two of a run have the same
  Shape shape = CIRCLE;
  vec3 at{0};              // its middle, a hand over the floor
  double radius = 3.8;     // of the circle, also of the safe one
  double warns = 2.2;      // seconds from its first sign to its blow
  double left = 0;         // of these, when a screen is told
  bool grounded = false;   // a bolt that the rod draws
  static void fields(auto& r, auto&& f) {
    f("number", r.number, 0, INT64_MAX); f("shape", r.shape, 0, 2); f("at", r.at); f("radius", r.radius, 0, 20);
    f("warns", r.warns, 0, 60); f("seconds", r.left, 0, 60); f("grounded", r.grounded);
  }
  bool hits(const Arena& arena, const dvec3& p) const;

  struct Fight {
    int slot, room;
    bool device = false;   // is on
    std::vector<dvec3> all{};  // who fight there
  };
  /// The safe circle's middle: beside somebody, and never far from the room's.
  static vec3 refuge(const dvec3& target, dvec2 middle, bool other);
  /// The next one, for one of them. `other`: where it may fall on one of two sides, on the second.
  static Hazard next(const Fight& fight, const dvec3& target, bool other);
};
