// A character's skills: nine slots, of which one at a time is under way, and what they leave in the world.
#pragma once
#include <array>
#include <vector>
#include "game/fight/skills/missiles.h"
#include "game/fight/skills/shots.h"

struct SkillRow;

class Skills {
 public:
  explicit Skills(Player& me) : shots(me), me(me) {}
  Shots shots;
  const SkillRow* row(int slot) const;  // null for a slot without a skill

  // ---- server
  void tick(double dt);           // what of his is on its way, and states of his class
  void reward_exploit();          // a monster died that his backdoor held, or that he exposed
  int under_way = -1;             // the slot; -1: none
  std::array<double, 9> pause{};  // seconds until each may be used again
  std::vector<InFlight> in_flight;

 private:
  Player& me;
};
