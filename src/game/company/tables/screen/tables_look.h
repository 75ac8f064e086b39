// The tables before the inn as they stand there, with the board or the tiles of whoever plays.
#pragma once
#include "engine/draw/scene.h"
#include "game/company/tables/messages.h"
#include "game/hub/screen/known.h"

class TablesLook {
 public:
  explicit TablesLook(Screen& screen);

 private:
  void lay();

  Screen& screen;
  draw::ModelPtr model;
  draw::Piece place, games;
  Known<s_tg_seats> seats;
};
