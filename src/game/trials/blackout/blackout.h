// Now and then Cybercity has no power for a minute: its machines stand where they are and break more easily, its ghosts grow stronger.
#pragma once
#include "game/hub/posted.h"
#include "game/trials/calendar/calendar.h"

struct s_event {
  static constexpr const char* BLACKOUT = "blackout";
  std::string what = BLACKOUT;
  double seconds = 0;      // left; 0: it is over
  bool over() const { return what != BLACKOUT || seconds <= 0; }
  static constexpr Wire wire{"s_event", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("what", m.what, 20); f("secs", m.seconds, 0, 3600); }
};

/// Server; only where Cybercity is this program's.
class Blackout {
 public:
  explicit Blackout(Main& main);
  Main& main;

 private:
  static Task<> come_and_go(Blackout& of);
  double until = 0;        // on the hub's clock
  Rest rest;
  Posted<s_event> posted;

 public:
  Tasks tasks;
};
