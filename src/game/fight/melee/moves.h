// Moves that a character calls with several keys at once: what `schemes.h` lists, under way.
#pragma once
#include <map>
#include "engine/base/numbers.h"
#include "game/people/player/schemes.h"

class Player;

struct Moves {
  const Scheme* now = nullptr;  // under way
  double t = 0;                 // seconds into it
  size_t struck = 0;            // how many of its blows are dealt
  dvec3 way{0};                 // its direction, fixed at its start
  std::map<const Scheme*, double> pause;  // seconds until each may be used again
  bool is_shield_move() const { return now && (std::string_view(now->key) == "izbitura" || std::string_view(now->key) == "napustire"); }
};

// Server.
namespace moves {
/// False when it is refused: too early, or no energy.
bool begin(Player& p, std::string_view key, const dvec3& wanted);
void step(Player& p, double dt);      // in place of all else that he does
void count_down(Player& p, double dt);
bool begin(Player& p, std::string_view key);  // where he steers
/// The move that ends his chain of blows, by where he steers now; null: none does.
const char* chain_end(const Player& p);
/// What a click begins before anything else is looked at: from the air, from behind the shield, stepping away from a foe.
bool begin_by_click(Player& p);
}  // namespace moves
