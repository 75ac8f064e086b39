// One bot's mind: it rests, travels, hunts and flees, and remembers how each ground went.
#pragma once
#include "engine/base/random.h"
#include "engine/base/record.h"
#include "engine/base/ref.h"

class Bots;
class Monster;
class Player;

struct Persona {
  double caution = 0.35, rest_to = 0.9, react = 0.25, patience = 7, curious = 0.1, lazy = 0.5;
  static void fields(auto& p, auto&& f) {
    f("caution", p.caution, 0, 1); f("rest_to", p.rest_to, 0, 1); f("react", p.react, 0.05, 5);
    f("patience", p.patience, 0, 600); f("curious", p.curious, 0, 1); f("lazy", p.lazy, 0, 1);
  }
};
struct GroundMemory {
  double min = 0;  // minutes spent hunting there
  i64 kills = 0, hurt = 0, deaths = 0, visits = 0;
  static void fields(auto& g, auto&& f) {
    f("min", g.min, 0, 1e9); f("kills", g.kills, 0, 1'000'000'000); f("hurt", g.hurt, 0, 1'000'000'000'000);
    f("deaths", g.deaths, 0, 1'000'000'000); f("visits", g.visits, 0, 1'000'000'000);
  }
};

class Brain {
 public:
  Brain(Bots& bots, Player& body, const Value& saved);
  void think(double dt);
  Value data() const;
  bool heads_for(int ground) const { return state == TRAVEL && spot == ground; }
  Player& body() const { return me; }

 private:
  enum State { TOWN, TRAVEL, HUNT, FLEE };
  void decide();
  void rest();
  void hunt();
  void strike(const Monster& m);
  void stroll(const vec3& about, double x, double z_back, double z_ahead, double least, double most);
  void choose_spot(int not_this = -1);
  double value(int ground) const;
  int crowd(int ground) const;
  bool taken(const Monster& m) const;
  Monster* pick();
  void walk(double dt);

  Bots& bots;
  Player& me;
  const vec3 village;
  Persona persona;
  std::vector<GroundMemory> memory;  // by ground
  State state = TOWN;
  int spot = -1;                     // the ground; -1: none
  Ref<Monster> target;
  bool goes = false, strikes = false;
  vec3 goal{0}, strolls_to{0, 0, 6}, was_at{0};
  double until_think = 0, pause = 0, town_idle = 2, until_stroll = 0, aside_left = 0, stuck = 0, wobble = 0, waited = 0;
  vec3 heads_to{0};
  double nearest = 1e9, no_nearer = 0;  // to the goal, metres; seconds since he came nearer
  int side = 1;
  bool was_dead = false;
  i64 had_hp, had_kills, had_level;
};
