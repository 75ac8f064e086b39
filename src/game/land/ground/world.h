// The land and everything solid on it. Every program builds the same world, to the last bit.
#pragma once
#include <filesystem>
#include <map>
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"
#include "game/land/trees/trees.h"
#include "game/land/village/village.h"

struct World {
  Ground ground;
  Solids solids;
  Village village;
  Wilds wilds;
  /// What closed places open and shut, in the order of their halls: "crypt" has two gates and the veil at its entrance, "tower" a
  /// veil at the foot of each ramp, "expedition" two gates in each copy. Server and screens each keep their own.
  std::map<std::string, std::vector<Solid>, std::less<>> gates;
  void open(std::string_view place, size_t gate, bool on = true) { solids.enable(gate_of(place, gate), !on); }
  bool is_open(std::string_view place, size_t gate) const { return !solids.is_on(gate_of(place, gate)); }
  Random random{20261013};  // for what is scattered while building

 private:
  Solid gate_of(std::string_view place, size_t gate) const {
    const auto found = gates.find(place);
    return found != gates.end() && gate < found->second.size() ? found->second[gate] : Solid::NONE;
  }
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
