// The floors of an expedition's rooms on which something is about to strike, and the blow itself.
#pragma once
#include "game/trials/expeditions/screen/run_seen.h"

class WarnedFloor {
 public:
  WarnedFloor(Screen& screen, RunSeen& run);

 private:
  struct Mark {
    Hazard hazard;
    double ends;        // on the screen's clock
    draw::Piece floor;
  };
  void change();
  void step();
  Mark lay(const Hazard& h) const;
  void strike(const Hazard& h) const;
  Screen& screen;
  RunSeen& run;
  std::vector<Mark> marks;
};
