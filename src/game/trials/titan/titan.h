// The Titan: a chief as tall as a house, who comes down from the northern ridge in the evening and walks through the Valley for half an
// hour. Everybody fights him together, and is paid by what he did.
#pragma once
#include "engine/base/clock.h"
#include "game/fight/monster/troop.h"
#include "game/hub/posted.h"

struct s_titan {
  vec3 at{0};
  double life = -1, seconds = 0;  // 0 to 1, below 0: he isn't here; until he leaves
  bool over() const { return life < 0; }
  static constexpr Wire wire{"s_titan", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("pos", m.at); f("k", m.life, -1, 1); f("left", m.seconds, 0, 1800); }
};

/// Server: on the leading program alone.
class Titan {
 public:
  explicit Titan(Main& main);
  static bool evening(const Date& now, std::string_view last_day);  // by the machine's own clock; last_day: of his last visit
  static i64 until_evening(const Date& now, std::string_view last_day);  // seconds; 0: he comes as soon as somebody is there

 private:
  static Task<> visits(Titan& of);
  bool due() const;
  void come();
  void walk();
  void pay();
  s_titan told() const;

  Main& main;
  Realm& realm;
  double test_at;                       // on the hub's clock; below 0: he comes in the evening
  std::string last_day;                 // 2026-12-31
  Troop troop;
  Ref<Monster> titan;                   // none: he is in the mountains
  double until = 0;                     // on the hub's clock
  size_t leg = 0;                       // of his round, the place to which he walks
  vec3 met{0};                          // where his fight began
  std::map<std::string, i64> dealt;     // damage, by the characters' keys: who comes back has his share
  Posted<s_titan> posted;

 public:
  Tasks tasks;
};
