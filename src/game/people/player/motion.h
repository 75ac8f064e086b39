// How a character moves. The server and his own screen step the same plain data with the same function, so that what a player
// sees at once is what the server reports a moment later.
#pragma once
#include "engine/physics/solids.h"

struct World;

struct Motion {
  static constexpr double SPEED = 6.6, SWIM_SPEED = 3.4, JUMP_V = 7.9;  // metres a second
  static constexpr double GRAVITY = 27;                       // metres a second, each second
  static constexpr double SWIM_DEPTH = 1.45, FLOAT = 1.3;     // metres of water that carry him; his feet's depth then
  static constexpr double BLOCK_SPEED = 0.4;                  // behind a shield

  Body body;
  double facing = 0;
  bool swimming = false;
  bool leaving = false;  // he left the water and has not stood on a floor since
  double air_t = 0;      // seconds since he last stood or swam
  // Seconds left: until the next jump; of a take-off, a heavy landing, a dive, a climb out of the water.
  double jump_cd = 0, took_off = 0, landed = 0, dive_t = 0, rise_t = 0;
};

/// What makes him faster or slower; server and screen must know the same.
struct Gait {
  bool night_walker = false, chilled = false, blocking = false;
  double factor = 1;     // of a meal
  double bonus = 0;      // share that gear, trade and mount add
  i64 level = 1;         // some lands are closed below one
};

/// An animation that a movement begins anew.
struct Begun {
  const char* anim = nullptr;
  double rate = 1;
};

/// One step by a direction on the ground, at most 1 long; a shorter one walks more slowly.
Begun walk(World& world, Motion& m, dvec2 direction, bool jump, const Gait& gait, double dt);
/// Falls and slides without a will of his own.
void drift(World& world, Motion& m, double dt);
/// Brings him back where he may be. True when the road to the Marches turned him away.
bool keep_in(const World& world, Motion& m, const Gait& gait);
/// What his body shows by itself while he goes, swims or flies; nothing when he stands, or while a begun animation lasts.
Begun gait_shown(const Motion& m, bool goes);
