// For trials: a character who fights as a player does, by his keys. Who drives him somewhere says whom he fights:
//
//   if (const Mob* m = s.fight->mobs.nearest(s.drawn_at, 30, "wolf")) s.fight->fencer->fight(m->at);
#pragma once
#include <map>
#include "game/hub/screen/sidestep.h"
#include "game/people/player/schemes.h"

class Effects;
class Screen;
struct Mob;

/// When the blow that it shows lands, seconds from its clip's start; below 0: it shows none.
double blow_lands(const Mob& m);

class Fencer {
 public:
  Fencer(Screen& screen, Effects& effects);  // how he fights, the switches say

  void fight(const vec3& foe);      // in this frame: goes there and strikes
  bool defend();                    // against whoever is beside him; false: nobody
  bool shoots() const;
  bool pressing() const { return beat > 0; }  // the keys of a move: a skill now would spoil it
  const Scheme* scheme = nullptr;   // the move of several keys that he makes as often as he can
  bool in_time = false;             // he clicks when his weapon flashes

 private:
  void strike();
  void click();
  bool make(dvec2 way);             // that move; false: he must wait for it
  bool press(std::string_view keys);  // a beat of it; true: the next one may follow
  void circle(dvec2 way);
  void parry();
  bool swings() const;              // a blow of his is under way

  Screen& screen;
  const bool perches, kites, blocks, parries;
  Sidestep sidestep;
  const Scheme* tries = nullptr;    // whose keys he presses
  size_t beat = 0;                  // how many of them are pressed
  double began_at = 0, clicked_at = 0, busy_until = 0;
  bool flashed = false;
  std::map<const Scheme*, double> ready_at;
  struct { i64 monster = -1, clip = 0; double since = 0; } threat;
};
