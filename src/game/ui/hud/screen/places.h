// Who stands where over the world. All lengths are HUD units: `screen.hud->scaled()` makes them hold, and the player's choice of
// size with them.
//
//   wide                                          narrow: less than 948 units
//   own     banner, foe, strikes    minimap       own            minimap
//   group                           tracker       group
//                                                 banner, foe    tracker
//   chat
//                  skills                         chat
//   keys          experience        picture       skills
//
// With fingers (`touch`) the lower half is theirs; the minimap is only its disc, and on a wide screen the tracker stands beside it.
#pragma once
#include "engine/canvas/canvas.h"

struct HudPlaces {
  HudPlaces(vec2 size, bool touch);
  bool wide;
  Rect own;         // the player's plate
  Rect conditions;  // what ails him: a line
  Rect group;       // his group's other members, a strip for each
  Rect top;         // one under another, centred: an instance's banner, the foe's bar, strikes in a row
  Rect notices;     // between its sides; they find their height themselves
  Rect hints;       // of moves, at its lower left corner
  Rect minimap;     // the disc and the lines under it
  Rect tracker;     // its lines end at its right edge; it grows no higher than this
  Rect chat;        // its lines grow upward from the input line at its lower edge
  Rect skills;      // the row with the potions, as wide as it needs and centred in this; experience lies in its last 20 units

 private:
  void with_fingers(double w, double h);
};
