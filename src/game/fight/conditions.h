// What lasts on a fighter for some seconds: chill, poison, a ward, a war cry. Who lays one knows nothing of the others.
#pragma once
#include <array>
#include <initializer_list>
#include "engine/base/numbers.h"
#include "engine/base/ref.h"

class Fighter;

/// One line for each; what its power means stands beside it. How two of a kind merge is told by who lays them.
enum class Condition : u8 {
  // on monsters and characters
  CHILLED,     // slower
  ROOTED,      // can't walk
  STUNNED,     // a character stands helpless; a monster's is its stagger
  POISONED,    // life lost a second
  // on monsters
  BURNING,     // beside POISONED: the wound is fire
  FROZEN,      // share that the next blow gains
  MARKED,      // share that every blow gains
  EXPOSED,     // share that every blow gains; `from` is paid when it dies so
  INFECTED,    // life lost a second for each layer of the virus
  LAGGED,      // its next attack waits twice as long
  CHARMED,     // fights for `from`, its blows multiplied
  // on characters
  WAR_CRY,     // factor on his harm
  VENOM,       // share of each blow that poisons
  RIPOSTE,     // his next blow that lands is doubled
  FINAL,       // after a final blow a skill costs half
  FRENZY,      // quicker, and his blows heal
  HIDDEN,      // no monster sees him; his next strike is tripled
  UNTOUCHABLE, // no blow reaches him
  WARDED,      // share of each blow that is stopped; `from` laid it
  SAVED,       // can't fall below 1 life
  ASH,         // rises once from the ash, with this power
  BASTION,     // blows from ahead bounce off
  WATCH,       // the next blow is caught and answered
  REAPING,     // his blows heal
  TOTEM,
  SPIRIT,
  WOLF,
  COUNT
};

class Conditions {
 public:
  struct Row {
    double left = 0;     // seconds
    double power = 0;
    Ref<Fighter> from;   // empty once he is gone
  };
  Row& operator[](Condition c) { return rows[size_t(c)]; }
  const Row& operator[](Condition c) const { return rows[size_t(c)]; }
  bool on(Condition c) const { return (*this)[c].left > 0; }
  double power(Condition c) const { return (*this)[c].power; }

  /// Lasts at least this long from now on.
  void lengthen(Condition c, double seconds) { (*this)[c].left = std::max((*this)[c].left, seconds); }
  void put(Condition c, double seconds, double power = 0, Ref<Fighter> from = {}) { (*this)[c] = {seconds, power, std::move(from)}; }
  void end(Condition c) { (*this)[c].left = 0; }
  void clear() { rows = {}; }
  /// Counts down, not below 0.
  void run(std::initializer_list<Condition> those, double dt) { for (const Condition c : those) run(c, dt); }
  /// True when it ran out just now.
  bool run(Condition c, double dt) {
    double& left = (*this)[c].left;
    if (left <= 0) return false;
    left = std::max(0.0, left - dt);
    return left == 0;
  }

 private:
  std::array<Row, size_t(Condition::COUNT)> rows;
};
