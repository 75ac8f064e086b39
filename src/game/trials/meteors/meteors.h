// Neon from the sky. Every few minutes a stone falls near somebody, hurts who stands there, and calls beasts as it breaks. Whoever had a
// part in that is paid, however he took it: by blows, by parrying, by bearing them, by healing who fights.
#pragma once
#include "game/fight/monster/troop.h"
#include "game/hub/posted.h"
#include "game/trials/calendar/calendar.h"

namespace meteors {
struct Sort { const char* name; Color colors[2]; const char* leaves; };  // a material
constexpr Sort SORTS[] = {
    {"violet", {{0.85, 0.25, 1}, {0.2, 0.95, 1}}, "cip"},
    {"toxic", {{0.35, 1, 0.2}, {0.85, 1, 0.15}}, "sange"},
    {"solar", {{1, 0.5, 0.08}, {1, 0.18, 0.3}}, "cristal"},
    {"de gheață", {{0.25, 0.55, 1}, {0.55, 0.85, 1}}, "gheata"},
};
constexpr double FALLS = 8, BURNS = 300;                 // seconds: through the sky; until it goes out
}  // namespace meteors

struct s_meteor {
  i64 number = 0;                        // 0: there is none
  vec3 at{0};
  bool stands = false;
  double seconds = 0;                    // until it lands, or goes out
  i64 level = 1, sort = 0;
  std::vector<i64> beasts;               // those that it called and that live, by their numbers
  bool over() const { return number == 0; }
  static constexpr Wire wire{"s_meteor", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("id", m.number, 0, 1'000'000'000);
    f("at", m.at);
    f("phase", m.stands);
    f("secs", m.seconds, 0, meteors::BURNS);
    f("lvl", m.level, 1, 70);
    f("kind", m.sort, 0, 3);
    f("waves", m.beasts, 9, 0, 10'000);
  }
};

/// What each one has done about a stone.
class MeteorCredit {
 public:
  enum Way : u8 { FIGHTS, HELPS };       // only who fights himself is worth helping
  /// `part`: of a body's whole life. True when it is enough from now on: he is told.
  bool add(const std::string& who, double part, Way way, double now);
  bool fights(const std::string& who, double now) const;  // lately
  bool earned(const std::string& who, double now) const;
  void clear() { rows.clear(); }

 private:
  struct Row { double score = 0, at = 0; bool fights = false; };
  std::map<std::string, Row> rows;       // by the characters' keys
};

/// Server.
class Meteors {
 public:
  explicit Meteors(Main& main);

 private:
  static Task<> showers(Meteors& of);
  bool choose();                         // where, and of what level; false: nowhere now
  std::optional<vec3> site(const vec3& about) const;
  bool outdoors(const vec3& at) const;
  i64 land_level(const vec3& at, i64 otherwise) const;
  Monster* strike();
  std::string commonest_beast() const;   // near the stone
  void call_beasts(size_t call);         // the first is 1
  void credit(const Monster& foe, const Player& who, double part);
  void earn(const Player& who, double part, MeteorCredit::Way way);
  void pay();
  void pay(Player& p);
  s_meteor told() const;

  Main& main;
  Realm& realm;
  s_meteor now;                          // its number, place, level and sort
  i64 fallen = 0;                        // so many since the program began
  double until = 0;                      // on the hub's clock: it lands, or goes out
  Rest rest;
  Ref<Monster> stone;
  MeteorCredit credits;
  Troop troop;
  Posted<s_meteor> posted;

 public:
  Tasks tasks;
};
