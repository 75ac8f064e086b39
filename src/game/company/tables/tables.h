// Server: four tables stand before the inn. Who sits down plays table or remi with whoever sits there, or with the house.
#pragma once
#include "game/company/tables/games.h"
#include "game/hub/posted.h"
#include "game/hub/realm/book.h"
#include "game/land/places/inn/tables.h"

class Tables {
 public:
  static constexpr double REACH = 3.2;  // metres
  static constexpr const char* HOUSE = "Hangița";
  explicit Tables(Main& main);
  bool plays(const Player& p) { const Table* t = of(p).first; return t && t->play && t->play->won < 0; }
  /// A finished game, for whoever keeps count of them; on the leading program.
  struct Result {
    struct Who {
      std::string name, account;     // without an account: the house
      static void fields(auto& r, auto&& f) { f("name", r.name, 40); f("acc", r.account, 40); }
    };
    Who winner;
    std::string game;
    bool mart = false;
    std::vector<Who> others;
    static void fields(auto& r, auto&& f) { f("won", r.winner); f("game", r.game, 8); f("mart", r.mart); f("others", r.others, 4); }
  };
  Joined<std::function<void(const Result&)>> finished;
  Joined<std::function<void(const Fellow&, s_tg_ranks&)>> standings;  // what else he sees with them; on the leading program

 private:
  struct Seat {
    std::string key, name;          // of the character; without a key: the house
    int late = 0;                   // turns that the house had to play for him
    double away = 0;                // seconds
    bool lost = false;              // she keeps his place
    bool house() const { return key.empty() || lost; }
  };
  struct Table {
    std::string game;               // empty: nobody sits there
    std::vector<Seat> seats;
    std::unique_ptr<TableGame> play;
    double turn_ends = 0, house_acts = 0, clears = 0;  // on the hub's clock
  };
  void hear(Player& p, const c_tg& m);
  void sit(Player& p, const std::string& game);
  void start(Table& t);
  void leave(Table& t, size_t seat, const char* why = "");
  void clear(Table& t);
  void act(Table& t, const c_tg& wish, Player* p = nullptr);
  void step(Table& t, double dt);
  void rest(Player& p, size_t table, size_t seat) const;
  void end(Table& t);
  void tell(const Table& t);
  s_tg seen(const Table& t, i64 seat) const;
  std::pair<Table*, size_t> of(const Player& p);
  size_t nearest(const Player& p) const;
  void count(const Result& r);

  struct Score {
    i64 games = 0, won = 0, mart = 0;
    static void fields(auto& r, auto&& f) { f("games", r.games); f("won", r.won); f("mart", r.mart); }
  };
  struct Scores {                   // of one player
    Score table, remi;
    static void fields(auto& r, auto&& f) { f("table", r.table); f("remi", r.remi); }
  };
  Main& main;
  Realm& realm;
  std::array<Table, std::size(inn::TABLES)> tables;
  Book<std::map<std::string, Scores>> scores;
  Excerpt<std::vector<s_tg_ranks::Row>> best;
  Posted<s_tg_seats> seats;
};
