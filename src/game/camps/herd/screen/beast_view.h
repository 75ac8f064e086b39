// One monster of the herd: it stands there and turns, with what it wears; and what may become of it: gear, stars, a duty.
#pragma once
#include "game/camps/herd/herd.h"
#include "game/fight/monster/screen/figure.h"
#include "game/ui/diorama/screen/diorama.h"

class Screen;

class BeastView {
 public:
  explicit BeastView(Screen& screen);
  /// True when he goes back to the herd. `busy`: those who stand in his camp or at a gate.
  bool draw(Room& room, const Caught& c, const std::set<i64>& busy);
  static std::string level_of(UI& ui, const Caught& c);  // and whether it is an elite

 private:
  void open(const Caught& c);     // another one than before
  void stand(const Rect& r, const Caught& c);
  void draw_self(Room& room, const Caught& c);
  void draw_worn(Room& room, const Caught& c);
  void draw_bag(Room& room, const Caught& c);
  void draw_stars(Room& room, const Caught& c, const std::set<i64>& busy);
  void draw_duties(Room& room, const Caught& c);
  void ask(const char* what, i64 n) const;
  Screen& screen;
  Diorama stage;
  MobArt art;
  draw::Piece stone;              // on which it stands
  std::unique_ptr<MobFigure> figure;
  double turned = 0.5;            // radians
  i64 shown = 0;                  // whom it shows
  int side = 0;                   // gear, stars, duty
  int duty = -1;                  // the one that is chosen; -1: its own
};
