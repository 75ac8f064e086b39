// The one title that a character's name wears: of a feast, or won at the inn's tables.
//
//   main.services.need<Titles>().give(p, "Glas de clopot");
#pragma once
#include "game/hub/each_player.h"

struct Titled {  // on the character, with what his feasts have brought him
  std::string title, id;         // id: of the feast that he keeps now
  i64 year = 0, n = 0, day = 0;  // his deeds in it; the day of those that count once a day
  std::vector<std::string> done; // where he has been today
  i64 lucky = 0;                 // unix seconds of the village's clock until which the feast is good to him: a wreath on a roof, wormwood
  i64 hand = 0, row = 0;         // what he carries of it: garlic, threads, flowers, logs; how often in a row he was lucky; -1: this wreath has fallen
  static void fields(auto& r, auto&& f) {
    f("title", r.title, 60); f("id", r.id, 20); f("year", r.year, 0, 9999); f("n", r.n, 0, 1'000'000);
    f("day", r.day, 0, 100'000); f("done", r.done, 60, 60); f("hand", r.hand, 0, 100); f("row", r.row, -1, 100);
    f("lucky", r.lucky, 0, i64(1) << 40);
  }
};
struct s_titles {                // of those who play on this program
  struct Row {
    i64 peer = 0;
    std::string title;
    static void fields(auto& r, auto&& f) { f("peer", r.peer); f("title", r.title, 60); }
  };
  std::vector<Row> rows;
  static constexpr Wire wire{"s_titles", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 1000); }
};

/// Server.
class Titles {
 public:
  explicit Titles(Main& main);
  void give(Player& p, const std::string& title);  // nothing when his name wears it

 private:
  Main& main;
  PostedEach<s_titles> posted;
};
