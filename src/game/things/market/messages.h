#pragma once
#include <map>
#include "engine/net/calls.h"

struct c_market {
  std::string what;  // view; put: a place of his bag, and what it costs; buy, cancel: a listing; collect
  i64 n = 0, price = 0;
  static constexpr Wire wire{"c_market", TO_SERVER, RELIABLE, rate(6, 12)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("n", m.n); f("price", m.price); }
};
struct s_market {  // the board as he sees it, the newest first
  struct Row {
    i64 n = 0;
    std::string item;
    i64 price = 0;
    std::string seller;
    bool own = false;
    static void fields(auto& r, auto&& f) { f("n", r.n); f("item", r.item, 200); f("price", r.price); f("seller", r.seller, 40); f("own", r.own); }
  };
  std::vector<Row> rows;
  i64 earned = 0;                               // what waits for him
  std::map<std::string, std::vector<i64>> sold;  // the last prices of what is listed or in his bag, by market::key, the oldest first
  static constexpr Wire wire{"s_market", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 120); f("earned", m.earned); f("sold", m.sold, 300, 6); }
};

namespace market {
/// Things with the same prices: bonuses and runes don't count.
std::string key(std::string_view id);
i64 median(std::vector<i64> prices);  // 0: there are none
}  // namespace market
