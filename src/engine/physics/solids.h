// The solid side of the world: things that stand, and upright bodies that slide among them.
//
// Server and screens run this same code and come to the same result to the last bit, whatever the order in which things
// were put in. So it reckons in doubles, with + - * / and square roots alone, and a body's place is kept unrounded.
// Metres, seconds, y up.
#pragma once
#include <functional>
#include <memory>
#include <span>
#include <vector>
#include "engine/base/numbers.h"

using Layers = u32;  // a bit for each layer

/// Names a thing among the solids. No name is given twice.
enum class Solid : u64 { NONE };

/// A capsule that stands on `position`.
struct Body {
  dvec3 position{0};
  dvec3 velocity{0};  // level speed is kept on slopes; a jump uphill rises with the hill
  bool on_floor = false;

  double radius = 0.38, height = 1.8;
  Layers meets = 1;           // what it runs into
  Solid self = Solid::NONE;   // what others run into: see join()

  // Told by slide().
  dvec3 floor{0};  // normal of the floor it stands on, or zero
  dvec3 wall{0};   // normal of the last wall or ceiling it ran into, or zero
};

struct Hit {
  Solid thing = Solid::NONE;
  double distance = 0;  // travelled until then
  dvec3 point{0};
  dvec3 normal{0};      // out of the thing
  explicit operator bool() const { return thing != Solid::NONE; }
};

/// What things are made of: a convex thing is one part, a mesh or the ground has a part for each triangle.
struct Part {
  enum Kind : u8 { BOX, WEDGE, CYLINDER, CAPSULE, TRIANGLE, GROUND };
  Kind kind;
  Solid thing{};
  dvec3 centre{0};   // CAPSULE: an end of its axis. TRIANGLE, GROUND: a corner.
  dvec3 axis[3]{};   // BOX, WEDGE: unit vectors along the sides. CAPSULE: [0] leads to the other end. TRIANGLE, GROUND: [0] and [1] lead to the other corners.
  dvec3 half{0};     // BOX, WEDGE: half the sides. CYLINDER: the radius and half the height. TRIANGLE, GROUND: the dot products 00, 01 and 11 of its axes.
  double round = 0;  // CAPSULE: the radius
};

class Solids {
 public:
  Solids();
  ~Solids();

  /// Rows of heights from a corner toward +x, one row after the other toward +z. Where a height is no number is a hole.
  Solid add_ground(double x, double z, double spacing, int columns, std::vector<float> heights, Layers layers = 1);
  Solid add_box(dvec3 centre, dquat turn, dvec3 size, Layers layers = 1);
  Solid add_wedge(dvec3 centre, dquat turn, dvec3 size, Layers layers = 1);  // the half of a box under a slope that rises toward +x
  Solid add_cylinder(dvec3 centre, double radius, double height, Layers layers = 1);  // upright
  Solid add_capsule(dvec3 from, dvec3 to, double radius, Layers layers = 1);
  Solid add_sphere(dvec3 centre, double radius, Layers layers = 1);
  Solid add_mesh(const std::vector<dvec3>& corners, Layers layers = 1);  // three for each triangle: a skin, solid from both sides and empty within

  void remove(Solid thing);
  void move(Solid thing, dvec3 by);      // not the ground
  void enable(Solid thing, bool on);     // things are on when they are added
  bool is_on(Solid thing) const;
  bool has(Solid thing) const;
  size_t size() const;
  /// Every part on these layers that is on, in the order of adding.
  void each(Layers layers, const std::function<void(const Part&)>& visit) const;

  /// Moves a body by its velocity for dt seconds; it slides along what it meets and follows the floor.
  void slide(Body& body, double dt);
  /// From now on the body stands in the way of those who meet these layers. Call bring() after placing it elsewhere, and
  /// remove(body.self) at its end.
  void join(Body& body, Layers layers);
  void bring(const Body& body);

  // The first thing on a way. What is touched at the start counts if the way leads further in.
  Hit ray(dvec3 from, dvec3 to, Layers layers = 1, std::span<const Solid> except = {}) const;
  Hit sweep(dvec3 from, dvec3 to, double radius, Layers layers = 1, std::span<const Solid> except = {}) const;  // of a sphere
  /// Everything that a sphere touches.
  std::vector<Solid> overlap(dvec3 centre, double radius, Layers layers = 1, std::span<const Solid> except = {}) const;

 private:
  friend struct Mover;
  struct Thing;
  struct Entry;
  class Grid;

  Solid add(std::vector<Part> parts, Layers layers);
  Thing* find(Solid thing) const;
  void put(Thing& thing);
  void take(Thing& thing);
  void step(Body& body, double dt) const;

  std::unique_ptr<Grid> grid;
  std::vector<std::unique_ptr<Thing>> things;
  std::vector<u32> free;  // places of those that were removed
};

/// The turn of a thing whose z axis shall look along a facing.
dquat upright(double facing);

/// What one owner put among the solids: switched together, and gone with him.
class OwnSolids {
 public:
  explicit OwnSolids(Solids& in) : in(in) {}
  OwnSolids(const OwnSolids&) = delete;
  ~OwnSolids() { clear(); }
  Solid keep(Solid thing) { all.push_back(thing); return thing; }
  void enable(bool on) { for (Solid s : all) in.enable(s, on); }
  void clear() { for (Solid s : all) in.remove(s); all.clear(); }

 private:
  Solids& in;
  std::vector<Solid> all;
};
