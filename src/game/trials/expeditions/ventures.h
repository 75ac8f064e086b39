// What awaits one in each expedition, and what it pays. Where it lies is told by land/places/expeditions.
#pragma once
#include "game/things/items/price.h"

struct Venture {
  /// What makes a room hard, and what its device does about it.
  enum Rule : u8 { REPAIR, PRESSURE, BLOOD, REFUGE, STORM, SEAL };
  struct Foe { const char* kind; double x, z; };  // from the room's middle
  i64 level;
  Rule rule;
  const char* thing;                              // that nobody else leaves
  i64 xp, kreds;
  items::Counts mats;
  const char* rooms[3];
  std::vector<Foe> waves[3];
  const char* about;

  static const Venture& of(int expedition);       // in the order of EXPEDITIONS
};

/// The temple's, which are lit in another order in each room. They stand where `expeditions::seal` tells.
namespace seals {
inline constexpr const char* NAMES[] = {"Soare", "Frunză", "Lună"};
constexpr int ORDER[3][3] = {{0, 1, 2}, {1, 2, 0}, {2, 0, 1}};
}  // namespace seals
