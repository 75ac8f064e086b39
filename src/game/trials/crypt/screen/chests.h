// The chests of a victory, on a screen: they rise in a row across the last hall, one for each survivor, and open. They are of light, as
// is all in the crypt that bars nobody's way.
#pragma once
#include "engine/draw/scene.h"
#include "game/hub/screen/screen.h"

class CryptChests {
 public:
  explicit CryptChests(Screen& screen);
  void show(i64 count);

 private:
  void step();

  Screen& screen;
  draw::Piece all;
  std::vector<draw::Thing> chests, lids, lights;
  double since = 0;  // on the hub's clock
  bool sparkles = false;
};
