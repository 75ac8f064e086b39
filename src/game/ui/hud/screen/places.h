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
// With fingers (`touch`) the lower half is theirs. A phone has no room to spare: all comes closer together there, so that it needn't be
// drawn small.
#pragma once
#include "engine/canvas/canvas.h"

struct HudPlaces {
  HudPlaces(vec2 size, bool touch);
  /// The least window, in HUD units, in which everything has its place.
  static vec2 least(vec2 window, bool touch);
  /// What stands at the top ends there: the rest gives way to it.
  void below(double top_ends);
  enum Hands { ROOMY, FLAT, UPRIGHT } hands = ROOMY;  // FLAT, UPRIGHT: fingers hold a phone, or a tablet on its end
  double rise = 0;  // by which the world's picture stands higher, so that no hand covers him: in halves of the height
  Rect own;         // the player's plate
  Rect conditions;  // what ails him: a line
  Rect group;       // his group's other members, a strip for each
  Rect top;         // one under another, centred: an instance's banner, the foe's bar, strikes in a row
  Rect minimap;     // the disc and the lines under it
  Rect tracker;     // its lines end at its right edge; it grows no higher than this
  Rect chat;        // its lines grow upward
  Rect writing;     // the line in which one writes, over what is being written
  Rect skills;      // the row with the potions, as wide as it needs and centred in this; experience lies in its last 20 units
  Rect free;        // from under the top to the skills or hands: whoever comes and goes finds his room here, with `hud->fit`
  Rect points;      // the same for those that wait to be spent

 private:
  void with_fingers(double w, double h);
  void on_a_phone(double w, double h);
};
