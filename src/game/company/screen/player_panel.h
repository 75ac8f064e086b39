// Another player whom one clicked: who he is, how he fares, and what one can do with him.
#pragma once
#include <array>
#include "engine/base/ref.h"
#include "engine/canvas/controls.h"

class CompanyView;
class Player;
class Screen;

class PlayerPanel {
 public:
  PlayerPanel(Screen& screen, CompanyView& company);

 private:
  bool press(vec2 pixel);          // true: he was selected, and the press is no blow
  Player* under(vec2 pixel) const;
  void draw(Room& below);
  void draw_buttons(Room& row, const Player& p);

  Screen& screen;
  CompanyView& company;
  Ref<Player> selected;
  double rests[3]{};               // on the interface's clock: until then no second invitation, friend or duel
};
