// Server: the village's feasts. The calendar begins and ends them; what one does in them is offered where it is done.
#pragma once
#include "game/fight/monster/troop.h"
#include "game/hub/posted.h"
#include "game/land/year/folk.h"
#include "game/tales/feasts/offers.h"

class Feasts {
 public:
  explicit Feasts(Main& main);
  Main& main;

 private:
  void second();
  void begin(const FeastTime& t);
  void end();
  void act(Player& p);
  void leap(Player& p);                                   // over the embers, or through them
  void deed(Player& p);                                   // counts, and gives what as many bring
  void title(Player& p);
  static Task<> dance(Feasts& f, Ref<Player> p, feasts::Offer of);
  void danced(Player& p, const feasts::Offer& of, bool in_company);
  void knock(Player& p, Player* with);
  void beasts();                                          // those that come by themselves
  void give_cross();                                      // to who swims to it
  void wake_for_all(const char* kind, const vec3& at);
  Titled& his(Player& p);                                 // of this feast and this day
  s_feast told() const;
  bool for_all() const;
  bool dances(const Player& p) const;
  double boars_life() const;
  bool is_lucky(const Player& p, std::string_view feast) const;

  const Folk folk;
  std::optional<FeastTime> on;
  i64 seconds = 0;                                        // since it began here
  double rains_until = -1;                                // on the hub's clock
  i64 wet = 0, logs = 0, doors = 0;
  bool there = false;                                     // the boar, the cross
  std::vector<Peer> had_cross;                            // of this throw
  i64 cross_taken = 0;                                    // in `seconds`
  std::unique_ptr<Troop> troop;
  Posted<s_feast> posted;

 public:
  Tasks tasks;
};
