// Server: monsters that content wakes where and as strong as it wants, and lays down again. A body stays in the world as long as the
// program runs: one that sleeps serves whoever needs its kind next, and only where none does a new one is made and told to all screens.
//
//   Troop guards{main, {.fell = [this](Monster&, Fighter*) { state.tell(); }}};
//   guards.wake("skeleton", {.at = gate, .level = 12, .life = {1.6}, .hunts = &player});
//   while (guards.up()) co_await after(0.2);
#pragma once
#include "game/fight/monster/monster.h"

class Troop final : public Owner {
 public:
  struct Rules {
    std::function<void(Monster&, Fighter* by)> fell{};                  // one of them; nobody ends the troop in it
    std::function<bool(const Player&, const Monster&)> may_strike{};    // none: everybody
    std::function<bool(const Player& foe, const Monster&)> holds{};     // it hunts him however far it is from home
    bool pays = true;                                                   // experience, kreds and drops, as every monster
    size_t most = 60;                                                   // of them at once
    double lies = 4;                                                    // seconds that a fallen one stays, and might be raised
    std::string camp{};                                                 // its members help each other; empty: none
    Map tags{};                                                         // what screens are told of each beside its kind, as it is made
  };
  explicit Troop(Main& main);
  Troop(Main& main, Rules rules);
  Troop(const Troop&) = delete;
  ~Troop() override;

  struct Call {
    vec3 at{0};
    i64 level = 1;
    std::vector<double> life{};  // factors of its kind's, one after another
    double blows = 1;            // factor of its kind's
    Player* hunts = nullptr;     // nobody: it waits there until it sees somebody
    Monster* chief = nullptr;    // it sleeps until he calls his followers
    Duty duty = Duty::NONE;
    bool blocks = false;         // walkers run into it
    bool appears = false;        // in a flash that all see
    Map looks{};                 // what screens are told of this one alone, as long as it lives: a strigoi's face, a meteor's colours
  };
  /// Null when as many live as may.
  Monster* wake(std::string_view kind, const Call& call);
  i64 up() const;                // how many live
  void rest();                   // all sleep again, and are no longer its own; who has just fallen lies there for his seconds
  const std::vector<Monster*>& all() const { return own; }  // those that live or have just fallen, and followers

 private:
  bool may_strike(const Player& p, const Monster& m) const override { return !rules.may_strike || rules.may_strike(p, m); }
  bool holds(const Player& foe, const Monster& m) const override { return rules.holds && rules.holds(foe, m); }
  bool pays() const override { return rules.pays; }
  void fell(Monster& m, Fighter* by) override;
  static Task<> lay_down(Ref<Monster> fallen, double seconds);
  void let_go(Monster& m);
  Monster& body(std::string_view kind, const Call& call);

  Main& main;
  const Rules rules;
  std::vector<Monster*> own;
};
