// What happens in the land now and next. Each program writes down what it knows, so that any of them can tell of all lands. An event joins:
//
//   constexpr CalendarSign SIGN{"bounty", "♚", "Țintă căutată", {1, 0.82, 0.3}};
//   main.services.need<Calendar>().tells.add(Calendar::BOUNTY, [this](Calendar& c) { c.add(SIGN, alive(), next, next + LASTS, land); });
#pragma once
#include <filesystem>
#include "engine/base/joined.h"
#include "engine/base/tasks.h"
#include "game/hub/main.h"

struct CalendarSign {                    // what an event is known by there
  const char *kind, *icon, *name;
  Color color;
};
struct CalendarEntry {
  std::string kind, icon, name;
  Color color;
  bool live = false;
  double at = 0, end = 0;                // unix seconds; end 0: nobody knows
  std::string place, land;
  static void fields(auto& r, auto&& f) {
    f("k", r.kind, 16); f("icon", r.icon, 8); f("name", r.name, 40); f("color", r.color); f("live", r.live);
    f("at", r.at, 0.0, LAST); f("end", r.end, 0.0, LAST); f("place", r.place, 60); f("land", r.land, 40);
  }
  static constexpr double LAST = 1e12;
};
struct c_cal {
  static constexpr Wire wire{"c_cal", TO_SERVER, RELIABLE, rate(1, 4)};
  static void fields(auto&, auto&&) {}
};
struct s_cal {
  std::vector<CalendarEntry> list;
  double server_now = 0;                 // unix seconds
  static constexpr Wire wire{"s_cal", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("list", m.list, 500); f("server_now", m.server_now, 0.0, CalendarEntry::LAST); }
};

/// Between two of an event's times: `co_await of.rest(main, 300)`. The calendar tells when it is over.
struct Rest {
  double until = 0;                      // on the hub's clock
  auto operator()(const Main& main, double seconds) {
    until = main.clock + seconds;
    return after(seconds);
  }
};

/// Server.
class Calendar {
 public:
  explicit Calendar(Main& main);
  enum Turn { BOUNTY, BLACKOUT, TITAN, METEORS, TIDE };
  Joined<std::function<void(Calendar&)>> tells;  // each event adds its own, live or to come
  /// `at`, `end`: on the hub's clock; an end that isn't after its begin: there is none.
  void add(const CalendarSign& sign, bool live, double at, double end, std::string place);
  /// What the programs have written in the last minute.
  static std::vector<CalendarEntry> read(const std::filesystem::path& folder);

 private:
  void write();
  static Task<> answer(Calendar& of, Peer who);
  Main& main;
  const std::string program, land;
  std::vector<CalendarEntry> own;
  std::string written;

 public:
  Tasks tasks;
};
