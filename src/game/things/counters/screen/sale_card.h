// Asks whether a thing shall be sold: what it is, and what the merchant pays.
#pragma once
#include <string>
#include "game/ui/screen/ui.h"

class BagWindow;
class Screen;

class SaleCard {
 public:
  SaleCard(Screen& screen, BagWindow& bag);
  bool asking() const;            // whether the player wants to be asked about ordinary things; the settings show it, too
  void set_asking(bool on);
  void ask(i64 place);            // of the bag
  bool is_open() const { return place >= 0; }

 private:
  void draw();
  void draw_thing(Room& room);
  void answer(bool sells);

  Screen& screen;
  BagWindow& bag;
  i64 place = -1;                 // none
  std::string id;                 // what was seen there
  i64 worth = 0;                  // kreds
  bool valuable = false, never_again = false;
  double opened_at = 0;
};
