// The page "Cete" of the Hotarnic's window: whom one sends together, against which camp, and what became of those who left.
#pragma once
#include "game/camps/messages.h"
#include "game/hub/screen/known.h"

class BandsPage {
 public:
  BandsPage(Screen& screen, const Known<s_hotar>& camp);

 private:
  i64 now() const { return camp->now + i64(camp.age()); }  // by the server's clock
  void draw(Room& room);
  void draw_herd(Room& room);
  void draw_beast(const Rect& r, const Caught& c);
  void draw_targets(Room& room);
  void draw_book(Room& room);
  void draw_band(const Rect& r, const Band& b);
  void ask(const char* what, i64 n) const;
  Screen& screen;
  UI& ui;
  const Known<s_hotar>& camp;
  int side = 0;             // on a narrow screen: the herd, or the targets
  std::vector<i64> picked;  // monsters, in the order in which he chose them
};
