// The demon tower: one climb for everybody inside. Each floor sets a task, opens the veil on its ramp and pays.
#pragma once
#include "game/fight/runs/run.h"
#include "game/people/player/reached.h"

/// Server: only on the program that owns the Valley.
class Tower {
 public:
  explicit Tower(Main& main);
  Main& main;
  Run run;
  Tasks& tasks = run.tasks;
  i64 floor = 0;             // the one to reach, or under way
  std::vector<vec3> relics;  // still to be found
  std::string goal;          // for people

 private:
  struct Floor;
  static const Floor FLOORS[];
  static Task<> climb(Tower& of);
  bool reached() const;            // somebody stands in its room
  vec3 spot(double angle, double far, double up) const;
  void call(const Floor& f);       // its monsters, or more of them
  void stand(const char* kind, const vec3& at);
  i64 level() const;               // the highest of those inside now
  void find_relics();
  void bring_back();               // who has fallen off the floor
  void pay(const Floor& f);
};
