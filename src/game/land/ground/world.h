// The land and everything solid on it. Every program builds the same world, to the last bit.
#pragma once
#include <filesystem>
#include "game/trials/crypt/cave.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"
#include "game/trials/tower/keep.h"
#include "game/land/trees/trees.h"
#include "game/land/village/village.h"

struct World {
  Ground ground;
  Solids solids;
  Village village;
  Wilds wilds;
  CryptGates crypt_gates{};
  TowerVeils tower_veils{};
  Random random{20261013};  // for what is scattered while building
};

struct WorldOptions {
  bool server = true;
  bool ground_sum = false;              // --groundsum: prints the digest of the heights on which bodies walk
  std::filesystem::path heights_file{};  // --dumph: the land's heights are written there, and no more is built
};

/// False when the options ask for no more than a part of it.
bool build_world(World& world, const ProgramFiles& files, const WorldOptions& options = {});
/// The same, left to `work`.
void plan_world(Work& work, World& world, const ProgramFiles& files, const WorldOptions& options);

/// Heights 1 m apart, row by row from the north-west corner, on which bodies walk. No number where another land has a floor of its own.
std::vector<float> collision_heights(const Ground& ground);
