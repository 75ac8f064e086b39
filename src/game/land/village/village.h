// The village: its houses and fence, the ruin on the west hill, the bridge, and the crags of the Valley.
#pragma once
#include "engine/physics/solids.h"

class Ground;
class ProgramFiles;

struct VillagePiece {
  const char* model;  // assets/village/<model>.glb
  dvec3 foot;
  double yaw;
};
struct Crag {
  dvec3 at;
  double size, yaw;
  int kind;  // 1 or 2
};
struct Bridge {
  dvec3 middle;  // of the deck's upper side
  double yaw;    // its z axis runs along the road
};

constexpr double FENCE_R = 25;

struct Village {
  std::vector<VillagePiece> pieces;
  std::vector<Crag> crags;
  Bridge bridge{};

  static Bridge bridge_place();
  /// The deck's height, where there is deck.
  static std::optional<double> deck(double x, double z);
  /// One of the places in the square where characters appear.
  static constexpr int SPAWNS = 9;
  static vec3 spawn(const Ground& ground, int place);
};

/// On a screen the camera also gets blockers as tall as the houses.
void build_village(Village& village, Solids& solids, const Ground& ground, const ProgramFiles& files, bool screen);
void build_bridge_and_crags(Village& village, Solids& solids, const Ground& ground);
