// Server: who had a part in a fight. A kill counts for all who took part in it, and events pay by what each one did.
#pragma once
#include <functional>
#include <vector>
#include "engine/base/joined.h"
#include "engine/base/numbers.h"
#include "engine/base/ref.h"

class Fighter;
class Monster;
class Player;

/// Who struck a monster in this life of it, and how much. Empty it whenever a new life begins.
class Contributors {
 public:
  struct Share {
    Ref<const Player> who;
    i64 damage = 0;
    double at = 0;  // of the last blow, on the hub's clock
  };
  /// `damage`: what the blow really took from the monster's life. The dead earn nothing.
  void hit(const Player& who, i64 damage, double clock);
  const Share* of(const Player& who) const;
  void clear() { shares.clear(); }
  auto begin() const { return shares.begin(); }
  auto end() const { return shares.end(); }

 private:
  std::vector<Share> shares;
};

/// Somebody about a monster that was felled.
struct Witness {
  bool dead = false;
  double distance = 0;  // to the monster, metres
  i64 party = 0;        // his group's number; 0: none
  bool killer = false;
};
constexpr double PARTY_RADIUS = 40;  // metres: as far as a group shares a kill
/// Whether the kill counts for him as well. `share`: what he has of it, if anything.
bool took_part(const Witness& who, i64 killers_party, const Contributors::Share* share, i64 monsters_max_hp, double clock);
/// All about a fallen monster who had a part in that: also who felled it, unless he stood far off and alone.
std::vector<Player*> witnesses(const Monster& fallen, const Player& killer);

/// What fighters do for each other, told to whoever pays for it.
struct Credit {
  Joined<std::function<void(Monster& foe, Player& who, i64 damage)>> struck;
  Joined<std::function<void(Player& healer, Player& whom, i64 life)>> healed;
  Joined<std::function<void(Fighter& foe, Player& who, i64 damage)>> withstood;  // 0: he parried it

  /// `life`: what was really restored.
  void heal(Player* healer, Player& whom, i64 life) const;
  /// `damage`: what the blow really took; `warded`: what a ward took off before, and whose it was.
  void defend(Player& who, Fighter* foe, i64 damage, i64 warded = 0, Player* warder = nullptr) const;
};
