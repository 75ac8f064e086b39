// Where the demon tower stands, how high its floors lie, and the level ground under it.
#pragma once
#include "engine/base/numbers.h"

class Ground;

/// The tower has a frame of its own: y is the height above the hall's floor, and -z points out through the gate, to the village.
class TowerShape {
 public:
  static constexpr dvec3 CENTER{115, 0, -164}, AX{-0.8189, 0, -0.574}, AZ{0.574, 0, -0.8189};
  static constexpr double TURN = 2.5302;              // of everything that stands in the frame
  static constexpr double HALF = 12, FLOOR_HEIGHT = 6.5;
  static constexpr int FLOORS = 20;                   // above the hall; the last is the open roof

  void set_up(const Ground& ground);  // takes the hall's height from the land before the gate
  bool ready = false;
  double base = 0;

  dvec3 world(double x, double y, double z) const { return dvec3(CENTER.x, base + y, CENTER.z) + AX * x + AZ * z; }
  dvec3 local(dvec3 v) const { const dvec3 d = v - dvec3(CENTER.x, base, CENTER.z); return {dot(d, AX), d.y, dot(d, AZ)}; }
  double floor_y(int floor) const { return base + floor * FLOOR_HEIGHT; }
  int floor_of(dvec3 v) const { return int(clamp(std::floor((v.y - base + 0.8) / FLOOR_HEIGHT), 0, FLOORS)); }
  bool inside(dvec3 v) const;
  bool near(double x, double z, double margin) const;
  bool on_steps(double x, double z) const;  // that lead up to its forecourt
  /// The land's height, levelled under the tower and before its gate.
  double shape(double x, double z, double h) const;
};
