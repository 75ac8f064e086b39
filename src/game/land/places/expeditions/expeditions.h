// The expeditions: where their entrances stand in the open world, and the closed copies far in the east in which they are played.
#pragma once
#include <optional>
#include "engine/base/numbers.h"

struct Expedition {
  const char *id, *name;
  const char* region;
  dvec3 entry;
  std::optional<dvec2> approach{};         // a path leads from here to the entry
  std::optional<double> approach_height{};  // where the land's own isn't wanted
  struct Room { double x, half_width, half_depth; } rooms[3];  // x: of its centre, from the copy's origin
};
inline constexpr Expedition EXPEDITIONS[] = {
    {"subnet", "Subrețeaua", "cyber", {-140, 17, -280}, {}, {}, {{0, 19, 16}, {54, 18, 18}, {114, 24, 22}}},
    {"factory", "Fabrica Autonomă", "cyber", {-260, 16, -460}, {}, {}, {{0, 24, 18}, {62, 23, 20}, {132, 26, 24}}},
    {"strigoi", "Cetatea Strigoilor", "basm", {684, 12, -208}, dvec2(719, -188), {}, {{0, 27, 23}, {72, 20, 20}, {136, 25, 24}}},
    {"iele", "Sanctuarul Ielelor", "basm", {514, 10, -408}, dvec2(624, -408), {}, {{0, 24, 23}, {70, 25, 24}, {145, 31, 28}}},
    {"solomonari", "Școala Solomonarilor", "basm", {964, 100, -588}, dvec2(984, -551.333), 83.898, {{0, 25, 23}, {76, 25, 24}, {152, 32, 28}}},
    {"temple", "Templul Sigiliului", "jungla", {140, 4.078, 352}, dvec2(140, 365), {}, {{0, 23, 20}, {64, 23, 22}, {130, 29, 25}}},
};

namespace subnet {
constexpr int SLOTS = 4;       // copies of each expedition
constexpr double FLOOR = 20;   // their height
constexpr dvec3 origin(int slot) { return {8000 + slot / SLOTS * 400., FLOOR, -500 + slot % SLOTS * 160.}; }
/// The copy whose ground holds a point, at any height, or -1.
int footprint(double x, double z);
}  // namespace subnet
