// Where the open world's monsters live. Every program reads the same rows: the land keeps clear of them, camps follow from them.
#pragma once
#include <functional>
#include <span>
#include <string>
#include <vector>
#include "game/fight/duties/duties.h"

class Arguments;
class Ground;
struct Kind;
struct World;

/// Some monsters of one kind around a place. The order of the rows is part of the table: camps are named by it.
struct SpawnRow {
  const char* kind;
  dvec2 at;              // x, z
  double spread;         // metres from there to the farthest
  int count, level;
  int elite = 0;         // so many of them, from the first
  const char* camp = "";  // in place of the planned one
  bool support = false;  // all are healers
  dvec2 patrol[4]{};     // they walk from one to the next; none: all zero
  bool patrols() const { return patrol[0] != dvec2(0); }
};
extern const std::span<const SpawnRow> SPAWNS;

/// A monster to be made. Its number is its place in the list.
struct Spawn {
  const Kind* kind;
  vec3 at{0};
  int level = 1;
  bool elite = false;
  bool dormant = false;       // a chief's follower: sleeps until he calls
  int chief = -1;             // whose follower it is
  int protector = -1;         // the shield-bearer that covers it
  Duty duty = Duty::NONE;
  std::string camp{};         // empty: none
  std::vector<vec3> patrol{};
  vec3 patrol_off{0};         // its own way beside the patrol's points
};

struct SpawnRules {
  std::function<bool(double x, double z)> blocked{};  // something is built there
  std::function<bool(dvec2 centre)> ours{};           // false: another program's land
  std::function<std::vector<dvec2>(const SpawnRow&)> round{};  // where a patrol walks; without it straight from point to point
};
/// Everybody in the order of the rows, the same at each start.
std::vector<Spawn> place_spawns(std::span<const SpawnRow> table, const Ground& ground, const SpawnRules& rules = {});

/// Where a member of a row stands. `made`: monsters made before it.
dvec2 spawn_place(const SpawnRow& row, int member, size_t made, const std::function<bool(double x, double z)>& blocked);

/// Server: those with whom it starts, told to the log. Nobody with --nomobs.
std::vector<Spawn> populate(const World& world, const Arguments& args, std::function<bool(dvec2 centre)> ours = {});
