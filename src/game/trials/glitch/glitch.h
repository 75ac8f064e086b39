// A glitch: the city's code spills into one of the Valley's hunting grounds. Whatever walks there is infected, stronger and worth more,
// until its three cores are destroyed or its time is over.
#pragma once
#include <set>
#include "game/fight/monster/troop.h"
#include "game/hub/posted.h"

struct s_glitch {
  std::string name;                      // of the ground; empty: there is none
  vec3 at{0};
  double radius = 0, left = 0;           // metres, seconds
  std::vector<i64> cores;                // monsters, by their numbers
  bool over() const { return name.empty(); }
  static constexpr Wire wire{"s_glitch", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("name", m.name, 60);
    f("at", m.at);
    f("r", m.radius, 0, 100);
    f("left", m.left, 0, 1500);
    f("cores", m.cores, 3, 0, 10'000);
  }
};

/// Server.
class Glitch {
 public:
  explicit Glitch(Main& main);
  void start(const std::string& ground, const vec3& at, i64 level);  // nothing while there is one
  bool on() const { return !name.empty(); }

 private:
  static Task<> try_start(Glitch& of);   // what the switches for trials ask
  bool start_before_somebody();
  void fell_a_core();
  void step();                           // once a second
  void infect();
  void pulse();
  void core_fell(Monster& core);
  void fell(Monster& m, Player* by);
  void end(bool healed);
  bool inside(const vec3& place, double beyond = 0) const;
  s_glitch told() const;

  Main& main;
  std::string name;                      // of the ground; empty: there is none
  vec3 at{0};
  i64 level = 1, felled = 0;
  double began = 0, until = 0, next, pulse_at = 0;  // on the hub's clock
  std::vector<Monster*> infected;
  std::map<i64, std::set<std::string>> strikers;  // of each core, by its number: characters' keys, so that who comes back has his part
  std::set<std::string> healers;         // who struck one that fell
  Troop cores;
  Posted<s_glitch> posted;

 public:
  Tasks tasks;
};
