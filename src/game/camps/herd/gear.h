// What a monster of the herd wears: the player's own things, one in each slot. Both roles; what moves things is the server's.
#pragma once
#include "game/camps/herd/herd.h"

class Monster;
class Player;

namespace beast_gear {
constexpr const char* SLOTS[] = {"weapon", "armour", "helmet", "shield", "gloves", "boots"};  // their order on the wire

i64 left(const Caught& c, const std::string& slot);  // of its durability
i64 repair_cost(const Herd& herd);                   // kreds for all that its monsters wear
void repair(Herd& herd);
void clean(Caught& c);

/// All that one gets from what it wears; what is worn down to nothing counts half.
struct Worn {
  i64 atk = 0, def = 0, hp = 0, harm = 0, critical = 0, count = 0;  // harm and critical: per cent
  std::map<char, i64> against;                       // per cent, by element
  Worn() = default;
  explicit Worn(const Caught& c);
  double harm_factor(i64 level) const { return (1 + double(atk) / double(38 + 6 * std::max<i64>(1, level))) * (1 + double(harm) / 100); }
  double life_factor(i64 level) const { return 1 + double(hp) / (450 * (1 + 0.1 * double(std::max<i64>(1, level) - 1))); }
  i64 power() const { return nearest((double(atk) + 0.8 * double(def) + 0.1 * double(hp)) / 8 + 0.5 * double(harm + critical)); }
  /// "+115% daune · apărare 21"; a text for each part, so that each is translated.
  std::vector<std::string> summary(i64 level) const;
  void put_on(Monster& m) const;                     // server: a body that fights for its camp, once it has its own life
};

// These give what the player is told; `changed`: something has another place now.
struct Said { std::string text; bool changed = false; };
Said put(Player& p, Caught& c, i64 place);
Said take(Player& p, Caught& c, i64 slot);
std::string take_all(Player& p, Caught& c);          // empty: it wears nothing any more
}  // namespace beast_gear
