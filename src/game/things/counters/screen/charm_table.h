// The enchantress's table beside the bag: a thing lies on it, and its bonuses are bound, thrown again and compared.
#pragma once
#include <string>
#include <vector>
#include "game/things/bag/screen/bag_window.h"
#include "game/things/counters/enchantress.h"
#include "game/things/counters/screen/charm_scene.h"

class CharmTable {
 public:
  CharmTable(Screen& screen, BagWindow& bag);
  void put(i64 place);                       // of requests

 private:
  struct Offer {
    Bonuses old, fresh;
    i64 row = -1;                            // thrown again; -1: all
  };
  void hear(const s_ench& m);
  void follow();                             // the thing may have moved, and the player may have gone
  void drop_in_world(const Person& who);     // a thing let go over her or her table
  const Person* enchantress() const;         // who stands near enough
  void draw(const Rect& all);
  void draw_empty(Room& room);
  void draw_stone(const Rect& r);
  void draw_rows(Room& room);
  void draw_prices(const Rect& r);
  void draw_elements(const Rect& r);
  void draw_buttons(Room& room);
  void draw_offer(Room& room);
  void draw_offered(const Rect& r, size_t row);
  void pay(const char* what, i64 n);         // asks for it once the last one has been seen
  void answer(bool fresh);                   // to an offer
  void pick(size_t element);
  void throw_again(i64 row);
  bool spins(i64 row) const;
  bool works(double longer = 0) const;
  double flash(i64 row) const;
  void add_trial();

  Screen& screen;
  BagWindow& bag;
  CharmScene scene;
  i64 place = -1;
  std::string id;                            // what lies there
  bool offered = false;                      // new bonuses wait for his word
  Offer offer;
  std::vector<i64> spinning;                 // rows
  double answered_at = -9;                   // seconds
  int aim = 0;                               // a row is thrown among: 0 all, 1 the Valley's elements, 2 Cybercity's
  bool elements = false;                     // they are shown, for a thread
  int element = -1;                          // waits for the row that it replaces
};
