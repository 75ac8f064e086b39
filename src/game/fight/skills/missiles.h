// What a character lets go: missiles that land later, and bursts.
#pragma once
#include <vector>
#include "game/fight/hybrids/hybrids.h"

class Player;

struct InFlight {
  double left;           // seconds until it lands
  Ref<Fighter> target;   // gone or dead: it lands where it was aimed
  bool aimed;            // at somebody, not at a spot
  vec3 at;
  double burst;          // metres; 0: it strikes its target alone
  i64 damage;
  std::string look;
  Affliction lays = Affliction::NONE;
  int step = 0;          // of the skill
  bool heavy = false;    // breaks guards
  hybrids::Carried carried{};
};

// Server.
namespace missiles {
struct Shot {
  double mult = 1, speed = 24;
  const char* look = "arrow";
  Affliction lays = Affliction::NONE;
  double burst = 0, wait = 0;
  int step = 0;
  bool heavy = false;
};
void shoot(Player& p, Fighter& at, const Shot& shot);
void fly(Player& p, double dt);  // those in flight
/// Strikes everybody within so many metres, each by a draw of his own.
void burst_round(Player& p, const vec3& at, double radius, double mult, const char* look, Affliction lays, int step = 0);
/// The same damage for all. Whom it struck.
std::vector<hybrids::Struck> burst_hits(Player& p, const vec3& at, double radius, i64 damage, const std::string& look, Affliction lays, int step = 0);
}  // namespace missiles
