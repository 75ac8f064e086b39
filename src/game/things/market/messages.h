#pragma once
#include <map>
#include "engine/net/calls.h"

/// What he looks at: of these kinds of things, from that row on.
struct Shelf {
  std::vector<i64> kinds;  // the catalogue's numbers; none: of everything
  i64 first = 0;
  static constexpr size_t ROWS = 120, KINDS = 2000;
  bool operator==(const Shelf&) const = default;
  static void fields(auto& s, auto&& f) { f("kinds", s.kinds, KINDS, 0, 65535); f("first", s.first, 0, 1'000'000'000); }
};
struct c_market {
  std::string what;  // view; put: a place of his bag, and what it costs; buy, cancel: a listing; collect
  i64 n = 0, price = 0;
  Shelf shelf{};     // to be seen afterwards
  static constexpr Wire wire{"c_market", TO_SERVER, RELIABLE, rate(6, 12)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("n", m.n); f("price", m.price); f("shelf", m.shelf); }
};
struct s_market {  // a shelf of the board, the newest first
  struct Row {
    i64 n = 0;
    std::string item;
    i64 price = 0;
    std::string seller;
    bool own = false;
    static void fields(auto& r, auto&& f) { f("n", r.n); f("item", r.item, 200); f("price", r.price); f("seller", r.seller, 40); f("own", r.own); }
  };
  std::vector<Row> rows;
  Shelf shelf;
  i64 count = 0;                                // of all rows that it would have
  i64 earned = 0;                               // what waits for him
  i64 cut = 0;                                  // what the village keeps of his sales, in thousandths
  std::map<std::string, std::vector<i64>> sold;  // the last prices of what is listed or in his bag, by market::key, the oldest first
  static constexpr Wire wire{"s_market", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("rows", m.rows, Shelf::ROWS); f("shelf", m.shelf); f("count", m.count); f("earned", m.earned);
    f("cut", m.cut, 0, 1000); f("sold", m.sold, 300, 6);
  }
};

namespace market {
/// Things with the same prices: bonuses and runes don't count.
std::string key(std::string_view id);
i64 median(std::vector<i64> prices);  // 0: there are none
}  // namespace market
