// The crypt's cave in the western mountain: three halls in a row and the tunnel to them, and how the land closes over it.
#pragma once
#include "engine/base/numbers.h"

class Ground;

/// The cave has a frame of its own: local x runs along the halls toward map south, local z across them toward map west.
class CryptShape {
 public:
  static constexpr dvec3 ORIGIN{-228, 0, -34};
  static constexpr double DOOR = 3;        // half the width of every door, corridor and the tunnel
  static constexpr double H = 7;           // height of walls and vault
  static constexpr double MOUTH_Z = -20;   // local; the tunnel begins here
  static constexpr double CUT = 3;         // how far past the floor the land is cut away
  struct Hall { double centre, half_length, half_width; };
  static constexpr Hall HALLS[] = {{0, 12, 12}, {30, 12, 12}, {64, 16, 16}};
  struct Floor { double x0, x1, z0, z1; };  // local
  static constexpr Floor FLOORS[] = {{-12, 12, -12, 12}, {12, 18, -3, 3}, {18, 42, -12, 12}, {42, 48, -3, 3}, {48, 80, -16, 16}, {-3, 3, -20, -12}};

  void set_up(const Ground& ground);  // takes the floor's height from the land before the mouth
  bool ready = false;
  double floor = 0;

  dvec3 world(double x, double y, double z) const { return {ORIGIN.x - z, floor + y, ORIGIN.z + x}; }
  dvec3 local(dvec3 v) const { return {v.z - ORIGIN.z, v.y - floor, ORIGIN.x - v.x}; }

  // Map coordinates.
  bool near(double x, double z, double margin) const;
  bool in_cave(double x, double z) const;
  bool level_here(double x, double z) const;  // the ground lies at the floor's height: the cave and the strip before its mouth
  bool cut_here(double x, double z) const;    // the land is cut open for the cave
  bool in_hall(double x, double z, int hall) const;
  /// The land's height as the cave makes it; uncut, the mountain stays whole over it.
  double shape(double x, double z, double h, bool uncut = false) const;

 private:
  static double outside(double x, double z, double grow);  // local distance to the floor, grown on every side
};
