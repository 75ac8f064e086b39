// What a character suffers: blows and what stops them, afflictions, death and rising again.
#pragma once
#include <deque>
#include <map>
#include <string>
#include "game/fight/fighter.h"

class Player;

class Wounds {
 public:
  explicit Wounds(Player& me) : me(me) {}

  // ---- server
  bool take(i64 damage, Fighter* from);        // whether it got through to him
  void afflict(Affliction what, double seconds, i64 damage, Fighter* from);
  void poison(i64 damage, i64 seconds, Fighter* from = nullptr);  // life lost each second; the stronger bite and the longer time win
  void chill(double seconds, Fighter* from = nullptr);
  void run(double dt);                         // afflictions, in each step while he lives
  void die(Fighter* by);

  bool blocking = false;                       // the guard is up
  double block_t = 0;                          // since when, seconds
  double drained = 0;                          // parts of a point that his thirst for blood has taken
  double since_hurt = 99;                      // seconds since the last blow or parry
  bool halved = false;                         // the blow that is told of just now, by who hears of it
  bool caught = false;                         // the steel answer caught a blow
  Ref<Fighter> countered;                      // whose it was; he may be gone since

  /// The last 40 blows that he took, oldest first.
  struct Taken { double at; std::string by, move; i64 damage; };
  std::deque<Taken> log;
  std::map<std::string, std::pair<i64, i64>> kinds;  // by monster kind: harm and blows
  std::map<i64, i64> rivals;                   // life that each other player took since a fight with them began

 private:
  // ---- a blow, by the steps that it takes
  struct Blow;
  void feel(Blow& b);
  void ward(Blow& b) const;
  bool answer(const Blow& b);
  void throw_back(Blow& b) const;
  bool parries(Blow& b);
  void wear(const Blow& b) const;
  bool beaten(Blow& b) const;
  void credit(const Blow& b);
  void suffer(const Blow& b);
  void remember(const Blow& b);

  void lay(Condition what, double seconds, Fighter* from);
  void lose(i64 life, const Fighter* to);
  bool untouched() const;                      // nothing reaches him now
  void rescue();
  void parry(Fighter& from);
  Player& me;
  double poison_clock = 0;                     // toward its next bite
  double ward_shown = -100;
};
