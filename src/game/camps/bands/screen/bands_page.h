// The page "Cete" of the Hotarnic's window: whom one sends together, against which camp, and what became of those who left.
#pragma once
#include "game/camps/screen/hotar_page.h"

class BandsPage : HotarPage {
 public:
  BandsPage(Screen& screen, const Known<s_hotar>& camp);

 private:
  void draw(Room& room);
  void draw_herd(Room& room);
  void draw_beast(const Rect& r, const Caught& c);
  void draw_targets(Room& room);
  void draw_book(Room& room);
  void draw_band(const Rect& r, const Band& b);
  int side = 0;             // on a narrow screen: the herd, or the targets
  std::vector<i64> picked;  // monsters, in the order in which he chose them
};
