// The window of the village's market. What stands there is what the server last told; a second click in the bag beside it puts up a thing.
#pragma once
#include "game/hub/screen/known.h"
#include "game/things/market/messages.h"
#include "game/ui/windows/screen/windows.h"

class MarketWindow {
 public:
  explicit MarketWindow(Screen& screen);
  void try_out(std::string_view step);  // of `--market=`: "put:0:500", "buy", "unequip", or any other word for the market
  void offer(const Rect& foot);         // on the card of what a finger looks at

 private:
  void draw(Room& room);
  void draw_sale(Room& room);
  void draw_own(const Rect& strip);
  void draw_search(const Rect& r);
  void draw_list(const Rect& r);
  void draw_row(const Rect& r, const s_market::Row& row);
  void draw_earned(const Rect& r);
  bool covered() const;
  void ask(const char* what, i64 n = 0, i64 price = 0);
  bool waits() const;                        // for the server's answer
  bool sell(i64 place);                      // true: the click was for the market
  const std::vector<i64>* prices(std::string_view id) const;  // at which such things were sold; null when he isn't told

  Screen& screen;
  UI& ui;
  Windows::Pane& pane;
  Known<s_market> board;
  double asked_at = -9, told_at = 0;
  bool in_sight = false;                     // its prices, when a row was pressed
  std::string price, words, about;           // words: what he looks for
  Shelf shelf;                               // that he wants to see
  i64 suggested = 0, page = 0;
  i64 chosen = -1, first = 0, looked = -1;   // on a phone: the place of what he would sell; the first of his things in sight; the listing whose card he reads
};
