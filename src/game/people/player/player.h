// A character in the world: the server's body, a screen's own, or another's seen on a screen.
#pragma once
#include <memory>
#include "engine/net/peers.h"
#include "game/fight/fighter.h"
#include "game/people/player/classes.h"
#include "game/fight/melee/moves.h"
#include "game/people/player/gear.h"
#include "game/people/player/growth.h"
#include "game/things/items/bag.h"

class Melee;
class Skills;
class Wounds;

enum class Role : u8 {
  SERVER,  // decides: moves by what its screen asks, is saved
  LOCAL,   // a screen's own: foresees its movement
  PUPPET   // everybody else on a screen: drawn from snapshots
};

/// What a player's screen last asked for.
struct Input {
  vec2 direction{0};  // on the ground, at most 1 long
  bool attack = false, jump = false, block = false;
  i64 clicks = 0;  // all since he came, as far as the server believes them
};

class Player final : public Fighter {
 public:
  Player(Main& main, Role role, Peer id);
  ~Player() override;
  const Role role;
  const Peer id;  // of his screen; below 0 for bots and figures

  // who he is
  std::string label = "Războinic";  // shown over him
  std::string account;              // its key; empty for bots and on screens
  i64 slot = 0;                     // which of the account's four places
  std::string klass = "razboinic", race = "om";
  i64 xp = 0, kreds = 0, kills = 0;
  double energy = 100;
  Growth growth;
  Bag bag;
  Gear gear;                        // what follows from the things he wears

  // how he fights; each side has a header of its own in fight/
  std::unique_ptr<Melee> melee;
  std::unique_ptr<Skills> skills;
  std::unique_ptr<Wounds> wounds;
  Moves moves;                      // those of several keys
  Ref<Fighter> target;              // whom he picked

  // where he is and what he does
  Gait gait() const;  // what makes him faster or slower now
  Input in;
  std::string mount;             // the one he rides now; empty on foot
  bool dead = false;
  bool downed = false;           // beaten in a duel
  static constexpr double SHELTER = 8;  // seconds
  double shelter_until = -1;     // nothing harms who has just entered, or come out of a closed place, until then or until he acts
  double pot_cd = 0;             // seconds until the next potion
  double leaves_at = -1;         // he asked to leave the game and will be out then

  Map rest;  // entries of his file that no part of this program knows

  // ---- as a fighter; wounds.cpp of fight/wounds does it
  void take_damage(i64 damage, Fighter* from) override;
  void afflict(Affliction what, double seconds, i64 damage = 0, Fighter* from = nullptr) override;
  void stack_poison(i64 damage, double seconds, Fighter* from) override;
  bool alive() const override { return !dead && !downed; }
  std::string title() const override { return {}; }  // only monsters are named to whom they strike
  Player* player() override { return this; }

  /// An unknown class is a warrior. The path last asked for is taken when the class has it.
  void set_class(std::string_view key);
  void set_path(std::string_view key);
  void set_sub(std::string_view key);
  void reel(double seconds) override { stagger = std::max(stagger, std::min(seconds, 0.6)); }
  void get_off();  // his mount, if he rides
  void play(const char* animation, double rate = 1) override;  // a rider shows his seat in place of a gait
  i64 base_hp() const;  // without gear and food
  void recount();       // all numbers that follow from level, marks and gear
  /// What a rider shows instead of a gait.
  Begun ridden(Begun shown) const;
  bool is_bot() const { return id < 0; }
};
