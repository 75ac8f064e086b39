// A blow of the own character begins here with the click. The server's own begins a round trip later, so he draws back as much slower:
// both strike in the same moment, and what the server tells of the blow meets the blade that is seen.
#pragma once
#include "game/people/player/player.h"

struct Wish;

class OwnBlow {
 public:
  /// After a fresh click. `lag`: until the server's word of it can be here. Nothing where the server would begin no blow.
  void begin(Player& p, const Wish& wish, double now, double lag);
  /// One physics step. True while he draws back; from then on he shows what the server says.
  bool step(Player& p, double now, double dt);
  bool answered() const { return word >= 0; }  // the server has begun it, too
  /// For his figure, which begins a clip anew with each number: the server's blow goes on with the one that began here.
  i64 number(i64 told) const { return told == word ? own : told; }

 private:
  const char* anim = nullptr;     // none: he doesn't draw back
  double rate = 1, turns = 0;     // of the clip; where in it the blade turns to strike, seconds
  double at = 0;                  // in the clip
  double due = 0;                 // when the server's begins, as it is seen here
  i64 before = 0, word = -1, own = 0;  // numbers of clips: the server's last one before it, its blow, and how that one is called here
};
