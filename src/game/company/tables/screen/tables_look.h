// The tables before the inn as they stand there, with the board or the tiles of whoever plays, and the cup on the inn's sill.
#pragma once
#include "engine/draw/scene.h"
#include "game/company/tables/messages.h"
#include "game/hub/screen/known.h"

class TablesLook {
 public:
  explicit TablesLook(Screen& screen);

 private:
  void lay();
  void show_cup();
  void name_winners(const Player& me) const;

  Screen& screen;
  draw::ModelPtr model;
  draw::Piece place, games, sill;
  Known<s_tg_seats> seats;
  Known<s_tg_cup> cup;
};
