// A fight for a camp as it is shown later: where everybody stood and how much life he had, moment by moment, and the blows between. Those
// of bands are reckoned, those of raids recorded; one viewer shows both.
#pragma once
#include "game/camps/camp/camp.h"

struct Replay {
  struct Unit {
    std::string kind;                    // of monster; empty: the raider
    i64 level = 1, side = 0;             // side: 0 attacks, 1 the camp
    std::string duty;
    bool heart = false, raider = false;
    std::string name, klass;             // the raider's
    static void fields(auto& r, auto&& f) {
      f("k", r.kind, 40); f("l", r.level); f("side", r.side, 0, 1); f("duty", r.duty, 20); f("heart", r.heart);
      f("raider", r.raider); f("name", r.name, 40); f("klass", r.klass, 40);
    }
  };
  using Moment = std::vector<std::array<double, 3>>;  // by units: x and z on the plot, life in per cent
  struct Event {
    double t = 0;                        // seconds
    std::string kind;                    // "hit" "crit" "die" "heal" "rise" "snare" "trap" "burst" "heart"
    i64 by = -1, whom = -1, amount = 0;  // units; -1: nobody
    bool operator==(const Event&) const = default;
    static void fields(auto& r, auto&& f) { f("t", r.t); f("kind", r.kind, 8); f("a", r.by); f("b", r.whom); f("amount", r.amount); }
  };
  std::vector<Unit> units;
  std::vector<Moment> frames;
  std::vector<Event> events;
  double ended = 0, frame = 1;           // seconds: all of it, and between two moments
  bool won = false;                      // the attackers did
  std::string title;                     // the camp's, or the raider's name
  i64 level = 1, id = 0;
  // Only of raids.
  std::string kind, why, who;            // "raid"; how it ended: "heart" "time" "fell" "left" "gone"; the raider's name
  i64 gate = 0;                          // of a fortress, from 1
  Layout layout;
  static void fields(auto& r, auto&& f) {
    f("units", r.units, 60); f("frames", r.frames, 2000, 60); f("events", r.events, 20'000); f("ended", r.ended);
    f("frame", r.frame); f("won", r.won); f("title", r.title, 80); f("level", r.level); f("id", r.id); f("kind", r.kind, 8);
    f("why", r.why, 8); f("who", r.who, 40); f("gate", r.gate); f("layout", r.layout, LAYOUT_MOST);
  }

  static double tenth(double v) { return std::round(10 * v) / 10; }
  /// In files an event is a list of its five values.
  static Replay clean(const Value& from);
  Value written() const;
};
