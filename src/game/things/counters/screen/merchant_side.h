// The merchant's side of the bag: his wares, the class sets, and the counter on which things are laid to be sold.
#pragma once
#include "engine/base/joined.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/counters/screen/sale_card.h"

class MerchantSide {
 public:
  MerchantSide(Screen& screen, BagWindow& bag);
  void sell(i64 place);                            // asks first when that is wanted, or the thing is dear
  Joined<std::function<void(Room&)>> more;         // what other features sell here, below his wares

  SaleCard card;

 private:
  void draw(const Rect& all);
  void draw_wares(Room& room);
  void draw_mounts(Room& room);
  void draw_sets(Room& room);
  void draw_counter(const Rect& all);
  void goods(const Rect& r, i64 number, i64 price, const BagWindow::Told& about);
  bool owns(std::string_view piece) const;

  Screen& screen;
  BagWindow& bag;
  bool sets = false;                               // in place of the wares
  i64 page = 0;
  i64 armed_mount = -1;                            // a second click buys it
};
