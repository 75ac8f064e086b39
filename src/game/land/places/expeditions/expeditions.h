// The expeditions: where their entrances stand in the open world, and the closed copies far in the east in which they are played.
#pragma once
#include <optional>
#include "engine/physics/solids.h"

struct Expedition {
  const char *id, *name;
  const char* region;
  dvec3 entry;
  std::optional<dvec2> approach{};  // a path leads from this place on a road to the entry
  struct Room {
    double x, half_width, half_depth;    // x: of its centre, from the copy's origin
    bool open = false;                   // the sky shows there
    constexpr double west() const { return x - half_width; }
    constexpr double east() const { return x + half_width; }
  } rooms[3];
};
inline constexpr Expedition EXPEDITIONS[] = {
    {"subnet", "Subrețeaua", "cyber", {-140, 17, -280}, {}, {{0, 19, 16}, {54, 18, 18}, {114, 24, 22}}},
    {"factory", "Fabrica Autonomă", "cyber", {-260, 16, -460}, {}, {{0, 24, 18}, {62, 23, 20}, {132, 26, 24}}},
    {"strigoi", "Cetatea Strigoilor", "basm", {684, 12, -208}, dvec2(719, -188), {{0, 27, 23, true}, {72, 20, 20}, {136, 25, 24}}},
    {"iele", "Sanctuarul Ielelor", "basm", {514, 10, -408}, dvec2(624, -408), {{0, 24, 23, true}, {70, 25, 24}, {145, 31, 28, true}}},
    {"solomonari", "Școala Solomonarilor", "basm", {964, 100, -588}, dvec2(984, -551.333), {{0, 25, 23, true}, {76, 25, 24}, {152, 32, 28, true}}},
    {"temple", "Templul Sigiliului", "jungla", {140, 4.078, 352}, dvec2(140, 365), {{0, 23, 20, true}, {64, 23, 22}, {130, 29, 25}}},
};

namespace expeditions {
constexpr int SLOTS = 4;       // copies of each expedition
constexpr double FLOOR = 20;   // their height
constexpr dvec3 origin(int slot) { return {8000 + slot / SLOTS * 400., FLOOR, -500 + slot % SLOTS * 160.}; }
constexpr int COPIES = SLOTS * int(std::size(EXPEDITIONS));
constexpr const Expedition& of(int slot) { return EXPEDITIONS[slot / SLOTS]; }
/// The copy whose ground holds a point, at any height, or -1.
int footprint(double x, double z);
/// The expedition at whose entrance a point lies, or -1.
int entrance(const dvec3& at);
/// Before an entrance, when a place that was saved in an older world's layout lies in the copies which it had.
std::optional<dvec2> old_copy(dvec2 at, i64 layout);

// ---- what stands in a copy
constexpr double REACH = 4.5;  // metres, from which one uses it
constexpr double DOOR = 4;     // half the width of doors and corridors
constexpr dvec3 in(int slot, double x, double z) { return origin(slot) + dvec3(x, 0, z); }
constexpr dvec3 in_room(int slot, int room, double x, double z) { return in(slot, of(slot).rooms[room].x + x, z); }
constexpr dvec3 console(int slot, int room) { return in_room(slot, room, -12, -11); }  // begins the room's fight
constexpr dvec3 device(int slot, int room) { return in_room(slot, room, -8, 11); }     // makes it easier
constexpr dvec3 seal(int slot, int room, int choice) { return device(slot, room) + dvec3(8 * choice, 0, 0); }  // the temple's three: sun, leaf, moon
constexpr dvec3 chest(int slot) { return in_room(slot, 2, 14, 0); }
constexpr dvec3 way_out(int slot) { return in(slot, 3 - of(slot).rooms[0].half_width, 0); }

/// No wall or ceiling of its copy is nearer than `round` to a place.
bool free_of_walls(const dvec3& at, double round);

/// The number of a copy's gate: 0 behind its first room, 1 behind its second.
constexpr size_t gate(int slot, int behind) { return size_t(2 * slot + behind); }
/// All copies. Gives their gates.
std::vector<Solid> build(Solids& solids);
}  // namespace expeditions
