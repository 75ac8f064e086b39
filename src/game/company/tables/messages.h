// The tables before the inn, between screens and the server.
#pragma once
#include "engine/net/calls.h"

struct c_tg {
  /// open; sit and "table" or "remi"; start; leave; roll; move and from, die, or a tile to throw; draw and 0 or 1; lay and formations, or
  /// tiles onto formation a, in front of it when b isn't 0; ranks
  std::string what, text;
  i64 a = 0, b = 0;
  std::vector<std::vector<std::string>> tiles;
  static constexpr Wire wire{"c_tg", TO_SERVER, RELIABLE, rate(6, 12)};
  static void fields(auto& m, auto&& f) { f("what", m.what, 8); f("text", m.text, 8); f("a", m.a, -1, 200); f("b", m.b, 0, 30); f("tiles", m.tiles, 5, 14, 3); }
};
/// A table as one of those at it may see it.
struct s_tg {
  std::string game;              // "table", "remi"; empty: he has left
  i64 seat = -1;                 // -1: he only looks
  std::vector<std::string> names;  // by their seats
  i64 turn = -1, won = -1;       // seats
  double left = 0;               // seconds of that turn
  bool live = false, mart = false;
  // table, in his own numbers
  std::vector<i64> mine, his, dice;
  std::vector<std::array<i64, 2>> can;  // from, die
  // remi
  std::vector<std::string> hand;
  std::vector<i64> counts;       // of all hands
  std::vector<std::vector<std::string>> rows;
  std::string last, must;        // the tile last thrown; the one that he took of them, and lays in this turn or throws back
  i64 pile = 0;
  bool opened = false, drawn = false;
  static constexpr Wire wire{"s_tg", TO_SCREEN};
  static void fields(auto& m, auto&& f) {
    f("g", m.game, 8); f("seat", m.seat, -1, 3); f("names", m.names, 4, 40); f("turn", m.turn, -1, 3);
    f("won", m.won, -1, 3); f("left", m.left, 0, 60); f("live", m.live); f("mart", m.mart); f("mine", m.mine, 26, 0, 15);
    f("his", m.his, 26, 0, 15); f("dice", m.dice, 4, 1, 6); f("can", m.can, 60); f("hand", m.hand, 110, 3);
    f("counts", m.counts, 4, 0, 106); f("rows", m.rows, 40, 14, 3); f("last", m.last, 3); f("must", m.must, 3);
    f("pile", m.pile, 0, 106); f("opened", m.opened); f("drawn", m.drawn);
  }
};
struct s_tg_seats {              // who sits where, for all who pass
  struct Table {
    std::string game;
    std::vector<std::string> names;
    static void fields(auto& r, auto&& f) { f("g", r.game, 8); f("names", r.names, 4, 40); }
  };
  std::vector<Table> tables;
  static constexpr Wire wire{"s_tg_seats", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("tables", m.tables, 4); }
};
struct s_tg_cup {                // last week's winners, for all who pass the inn
  std::string table, remi;       // empty: nobody
  static constexpr Wire wire{"s_tg_cup", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("table", m.table, 40); f("remi", m.remi, 40); }
};
struct s_tg_ranks {
  struct Row {
    std::string name;
    i64 won = 0, games = 0, mart = 0;
    static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("won", r.won); f("games", r.games); f("mart", r.mart); }
  };
  struct Tour {                  // the week's tournament
    struct Entry {
      std::string name;
      i64 points = 0;
      static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("points", r.points); }
    };
    double left = 0;             // seconds
    std::vector<Entry> table, remi;
    std::array<i64, 2> mine{};   // his own points at table and at remi
    static void fields(auto& r, auto&& f) { f("left", r.left); f("table", r.table, 10); f("remi", r.remi, 10); f("mine", r.mine); }
  };
  std::vector<Row> rows;
  Tour tour;
  static constexpr Wire wire{"s_tg_ranks", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("rows", m.rows, 10); f("tour", m.tour); }
};
