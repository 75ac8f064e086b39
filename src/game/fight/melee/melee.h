// How a character strikes: the chain of timed clicks of his weapon, the strike that every blow ends in, and whom he aims at.
#pragma once
#include <functional>
#include "game/fight/fighter.h"
#include "game/fight/melee/styles.h"

class Player;

/// How hard and how far one strike goes.
struct Strike {
  static constexpr double REACH = 2.3, ARC = 1.25;  // metres, radians to each side
  double mult = 1, reach = REACH, arc = ARC, knock = 9;
  bool heavy = false;  // shakes his own screen more
  bool final = false;  // breaks guards
};

class Melee {
 public:
  explicit Melee(Player& me) : me(me) {}

  // ---- server: the chain
  void start_attack();                         // begins blow `blow` of the chain
  /// While `attacking`: one step of the blow under way. True when a move of several keys began instead.
  bool step(double dt, bool clicked);
  void stop();                                 // also when something else begins
  void falter();                               // he is stunned: his next blow goes on with the chain, but his keys are forgotten
  void count_down(double dt);                  // of the combo
  void run_twin(double dt);                    // the spectral twin cuts a moment after a final blow
  bool attacking = false;
  int blow = 0;                                // of the chain; 0 is its first
  i64 combo = 0;                               // strikes that landed in a row
  double combo_t = 0;                          // seconds since the last of them

  // ---- server: strikes
  void strike(Strike s);
  i64 harm(double mult);                       // of one skill, missile or creature of his; draws its own critical hit
  double bonus_k();                            // factor of what he wears, with a critical hit drawn anew
  double against_chiefs() const;               // his extra harm, per cent
  void envenom(Fighter& foe, i64 damage);      // with what is on his blades
  /// Whatever of his lands now breaks a raised guard.
  bool breaks_guards() const;
  bool heavy_now = false;

  // ---- his foes
  Fighter* picked();                           // whom he picked; null once that one is dead or a wall parts them
  Fighter* nearest(double reach);              // whom he picked when in reach, else the nearest; null: nobody
  /// Monsters near enough, by their numbers, then players whom he fights: all whom no wall parts from him. Who asks tests distance
  /// and life himself.
  void each_foe(const vec3& about, double reach, const std::function<void(Fighter&)>& visit);
  void each_foe(double reach, const std::function<void(Fighter&)>& visit);  // about himself
  bool can_harm(const Fighter& foe) const;

 private:
  void deal(Strike s);
  void final_blow(const BladeStyle::Blow& now);
  void turn_to_foe(double reach);
  Player& me;
  const BladeStyle* style = nullptr;           // of the chain under way
  double t = 0;                                // into the blow, in the chain's time
  double chain_rate = 1;
  bool hit_done = false, in_time = false, spoiled = false, cued = false;
  i64 first_click = 0;                         // the count of his clicks as the chain began
  const char* ends = nullptr;                  // the move he asked for at its end: it waits for the second blow
  int timed = 0;                               // blows of this chain that began by a click in time
  double twin_in = -1;                         // seconds until the spectral twin cuts; below 0: it doesn't
};
