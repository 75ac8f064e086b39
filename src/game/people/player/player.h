// A character in the world: the server's body, a screen's own, or another's seen on a screen.
#pragma once
#include "engine/base/pockets.h"
#include "engine/base/ref.h"
#include "engine/base/tasks.h"
#include "engine/net/peers.h"
#include "game/things/items/bag.h"
#include "game/people/player/classes.h"
#include "game/people/player/motion.h"

class Main;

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

/// Marks, skill levels, path and subclass.
struct Growth {
  i64 strength = 0, vitality = 0, dexterity = 0, intelligence = 0;
  std::array<i64, 9> sk_lv{1, 1, 1, 1, 1, 1, 1, 1, 1};
  std::string path, want_path, subclass;
  double vit_k() const { return 1 + 0.015 * double(vitality); }
};

class Player {
 public:
  Player(Main& main, Role role, Peer id) : main(main), role(role), id(id) {}
  Main& main;
  const Role role;
  const Peer id;  // of his screen; below 0 for bots and figures

  // who he is
  std::string label = "Războinic";  // shown over him
  std::string account;              // its key; empty for bots and on screens
  i64 slot = 0;                     // which of the account's four places
  std::string klass = "razboinic", race = "om";
  i64 level = 1, xp = 0, yang = 0, kills = 0;
  i64 hp = 400, max_hp = 400;
  double energy = 100;
  Growth growth;
  Bag bag;

  // where he is and what he does
  Motion motion;
  vec3 position() const { return motion.body.position; }
  void put(const vec3& at) { motion.body.position = at; motion.body.velocity = dvec3(0); }
  Gait gait() const;  // what makes him faster or slower now
  Input in;
  std::string mount;             // the one he rides now; empty on foot
  std::string current = "idle";  // his animation
  double anim_rate = 1;
  i64 anim_seq = 0;              // grows with each animation that is begun
  bool dead = false;
  double hurt_at = -100;         // on the hub's clock
  double shelter_until = -1;     // nothing harms him after entering, until then or until he acts
  double leaves_at = -1;         // he asked to leave the game and will be out then

  Pockets pockets;  // what features keep on him
  Map rest;         // entries of his file that no part of this program knows
  Anchor anchor;
  Tasks tasks;

  /// An unknown class is a warrior. The path last asked for is taken when the class has it.
  void set_class(std::string_view key);
  void set_path(std::string_view key);
  void set_sub(std::string_view key);
  /// Shows an animation; begins it anew only when it is another one. Clear `current` first to see the same again.
  void play(const char* animation, double rate = 1);
  i64 base_hp() const;  // without gear and food
  void recount();       // all numbers that follow from level, marks and gear
  /// What a rider shows instead of a gait.
  Begun ridden(Begun shown) const;
  bool is_bot() const { return id < 0; }
};
