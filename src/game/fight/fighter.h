// Whoever can strike and be struck: a character or a monster.
#pragma once
#include <string>
#include "engine/base/pockets.h"
#include "engine/base/tasks.h"
#include "game/fight/conditions.h"
#include "game/people/player/motion.h"

class Main;
class Monster;
class Player;

/// What a blow, a skill or a rune may lay on whom it meets.
enum class Affliction : u8 { NONE, CHILL, ROOT, STUN, DAZE, POISON, BURN, FREEZE, VIRUS };
Affliction affliction(std::string_view name);  // of a table; NONE for an unknown one

class Fighter {
 public:
  explicit Fighter(Main& main) : main(main) {}
  virtual ~Fighter() = default;
  Main& main;

  i64 level = 1, hp = 400, max_hp = 400;
  double hurt_at = -100;    // on the hub's clock
  double stagger = 0;       // seconds in which he reels
  dvec3 knock{0};           // how he is pushed over the ground, metres a second
  Conditions conditions;

  Motion motion;
  vec3 position() const { return motion.body.position; }
  void put(const vec3& at) {
    motion.body.position = at;
    motion.body.velocity = dvec3(0);
  }
  void face(const vec3& point) { motion.facing = std::atan2(double(point.x) - motion.body.position.x, double(point.z) - motion.body.position.z); }
  void stand() { motion.body.velocity.x = motion.body.velocity.z = 0; }
  dvec3 ahead() const { return {std::sin(motion.facing), 0, std::cos(motion.facing)}; }
  dvec3 way_to(const vec3& place) const { return {double(place.x) - position().x, 0, double(place.z) - position().z}; }  // over the ground

  // ---- server: the only ways in which anybody is hurt; wounds.cpp of whom it hits lists what changes a blow, in order
  virtual void take_damage(i64 damage, Fighter* from) = 0;
  virtual void afflict(Affliction what, double seconds, i64 damage = 0, Fighter* from = nullptr) = 0;
  virtual void stack_poison(i64 damage, double seconds, Fighter* from) = 0;
  void heal(i64 by) { hp = std::min(max_hp, hp + by); }
  /// Thrown back over the ground, metres a second.
  void push(dvec3 by) { knock = {by.x, 0, by.z}; }
  /// Reels for at least so many seconds.
  virtual void reel(double seconds) { stagger = std::max(stagger, seconds); }

  virtual bool alive() const = 0;
  virtual std::string title() const = 0;
  virtual Player* player() { return nullptr; }
  virtual Monster* monster() { return nullptr; }
  const Player* player() const { return const_cast<Fighter*>(this)->player(); }
  const Monster* monster() const { return const_cast<Fighter*>(this)->monster(); }

  // ---- what he shows
  std::string current = "idle";
  double anim_rate = 1;
  i64 anim_seq = 0;         // grows with each animation that is begun
  /// Goes on with it when it is the one shown already.
  virtual void play(const char* animation, double rate = 1);
  void play_anew(const char* animation, double rate = 1) {
    current.clear();
    play(animation, rate);
  }

  Pockets pockets;          // what features keep on him
  Anchor anchor;
  Tasks tasks;              // what takes time and ends with him
};
