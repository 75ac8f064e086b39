// A screen's own character: he goes at once by his keys, and is brought back to where the server says he is.
#pragma once
#include <deque>
#include "game/people/player/player.h"
#include "game/people/player/screen/own_blow.h"

/// What a player wants in this step.
struct Wish {
  dvec2 direction{0};  // on the ground, at most 1 long
  bool attack = false, jump = false, shield = false;
  std::optional<vec3> foe{};  // where whom he would strike or shoot at stands
};

class Prediction {
 public:
  /// One physics step. `now`: seconds of real time; `lag`: from here to the server and back, with the server's beat.
  void step(Player& p, const Wish& wish, double now, double lag, double dt);

  // Since the last report of the screen's state.
  struct Pulls {
    i64 backs = 0;         // steps that went against the wish
    double back_m = 0;     // metres so moved
    double worst_gap = 0;  // between him here and there
    i64 snaps = 0;         // large corrections, taken at once
  } pulls;

 private:
  struct Place {
    double time;
    dvec3 at;
  };
  bool free(const Player& p, const Wish& wish) const;
  bool may_strike(const Player& p, const Wish& wish) const;
  bool stands_to_strike(const Player& p, const Wish& wish) const;
  dvec3 at_time(double time, dvec3 otherwise) const;
  void correct(Player& p, double lag, double dt);
  void show(Player& p, bool goes, Begun begun) const;

  std::deque<Place> trail;  // where he was here, the last 1.5 seconds
  dvec3 gap{0};             // to the server, smoothed
  double still = 0;         // seconds without a direction
  double aiming = 0;        // seconds for which a click at a foe stands a shooter still
  bool attacked = false;    // in the last step
  OwnBlow blow;
};
