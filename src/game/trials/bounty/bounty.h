// From time to time a price is on one monster's head, near somebody who plays. Whoever fells it is paid, and all about it.
#pragma once
#include "game/fight/monster/monster.h"
#include "game/hub/posted.h"
#include "game/trials/calendar/calendar.h"

struct s_bounty {
  i64 number = -1;  // the monster's; below 0: nobody is wanted
  vec3 at{0};
  double seconds = 0;
  std::string name, land;
  bool over() const { return number < 0; }
  static constexpr Wire wire{"s_bounty", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("idx", m.number, -1, 10000);
    f("at", m.at);
    f("secs", m.seconds, 0, 3600);
    f("nm", m.name, 60);
    f("zone", m.land, 60);
  }
};

/// Server.
class Bounty {
 public:
  explicit Bounty(Main& main);
  Main& main;

 private:
  static Task<> hunt(Bounty& of);
  Monster* pick() const;   // null: nobody suits
  void pay(Monster& fallen, const Player* by);
  void end();
  s_bounty told() const;

  Ref<Monster> wanted;
  double until = 0;        // on the hub's clock
  Rest rest;
  Posted<s_bounty> posted;

 public:
  Tasks tasks;
};
