// Server: the week's best at the inn's tables. It ends on Monday at 00:00 by the village's clock, and pays once, also after a week in
// which no server ran.
#pragma once
#include "game/company/tables/tables.h"
#include "game/land/year/folk.h"

class Tournament {
 public:
  Tournament(Main& main, Tables& tables);

  struct Entry {
    std::string name, account;
    i64 points = 0, wins = 0, reached = 0;       // reached: when he had as many, in unix time
    i64 over_house = 0;                          // wins over the house alone
    std::map<std::string, i64> over;             // wins over each person
    static void fields(auto& r, auto&& f) {
      f("name", r.name, 40); f("acc", r.account, 40);
      f("pts", r.points); f("wins", r.wins); f("at", r.reached);
      f("house", r.over_house); f("over", r.over, 10'000);
    }
  };
  using Game = std::map<std::string, Entry>;     // by names
  /// What a finished game brings: `people`: others at the table who were no house.
  static i64 points(bool won, bool mart, i64 people);
  /// The first three with enough points, in their order.
  static std::vector<const Entry*> best(const Game& game);

 private:
  struct Week {
    i64 week = 0;
    Game table, remi;
    s_tg_cup cup;
    static void fields(auto& r, auto&& f) { f("week", r.week); f("table", r.table, 100'000); f("remi", r.remi, 100'000); f("cup", r.cup); }
  };
  void count(const Tables::Result& r);
  void turn();                                   // of the week, once it has ended and its best can be paid
  void show_cup();                               // as the book has it now
  void show(const Fellow& who, s_tg_ranks& m);
  void forget(const std::string& account);
  Main& main;
  const Folk folk;
  Book<Week> book;
  Excerpt<s_tg_ranks::Tour> ahead;               // who leads now
  Posted<s_tg_cup> cup;
};
