// The numbers that follow from what a character wears, and what five pieces of one set do in a fight.
#pragma once
#include <array>
#include <map>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

class Fighter;
class Monster;
class Player;

struct Gear {
  static constexpr double PAUSE = 20;  // seconds that the power of a set rests between two acts
  i64 atk_bonus = 0, def_bonus = 0;
  /// Summed bonuses of worn things by their letter, per cent.
  double bonus(char letter) const { return bonuses[size_t(letter) & 127]; }
  std::array<double, 128> bonuses{};

  std::map<std::string, i64> used;  // blows counted toward the next point of wear, by slot
  std::string family;               // the set whose five pieces he wears, without its level; empty: none
  double ready_at = 0;              // on the hub's clock: when its power may act again
  i64 hits = 0;                     // blows counted toward it
  double last_hit = -100;
};

// Server.
namespace gear {
void recount(Player& p);  // attack, defence, extra life
/// One more use of a worn piece; every so many it loses a point of durability.
void wear(Player& p, const std::string& slot, i64 every);

/// A monster's blow, softened when his guardian set is ready.
i64 incoming(Player& p, i64 damage, const Fighter* from);
void wounded(Player& p, const Fighter* from);       // after such a blow
void landed(Player& p, const Monster& foe);         // a blow of his did harm
}  // namespace gear
