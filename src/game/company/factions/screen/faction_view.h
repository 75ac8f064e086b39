// The factions on a screen: their window, whose side everybody is on, and the curtain of light round the Rift.
#pragma once
#include "game/company/factions/factions.h"
#include "game/hub/screen/known.h"

struct Room;

class FactionView {
 public:
  explicit FactionView(Screen& screen);

 private:
  void draw(Room& room);
  void draw_side(const Rect& r, const FactionRow& side);
  void draw_own(Room& room);
  void raise_curtain();
  Screen& screen;
  Known<s_faction> own;
  Known<s_fac_tags> tags;
  draw::Piece curtain;
  Picture emblems[std::size(FACTIONS)];
  double came_at = -9;  // the window, by itself
};
