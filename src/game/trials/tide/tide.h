// The neon tide. Where people hunt decides how far Cybercity spills over the Valley: as it rises, rifts open there, and the beasts about
// them grow stronger and carry microchips.
#pragma once
#include <array>
#include "game/hub/posted.h"
#include "game/hub/realm/book.h"

class Monster;

struct s_tide {
  struct Rift {
    i64 index = 0;
    vec3 at{0};
    i64 left = 0;                        // beasts that must still fall
    static void fields(auto& r, auto&& f) { f("i", r.index, 0, 4); f("at", r.at); f("left", r.left, 0, 1000); }
  };
  double level = 0;
  std::vector<Rift> rifts;
  std::vector<i64> touched;              // monsters, by their numbers
  static constexpr Wire wire{"s_tide", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("lv", m.level, -1, 1); f("rifts", m.rifts, 5); f("touched", m.touched, 40, 0, 10'000); }
};

/// Of the whole world.
struct TideTable {
  double city = 0, land = 0;             // kills, of which half are forgotten in three days
  std::optional<double> held;            // by an administrator's word
  bool high = false;                     // it has risen, and people were told
  double level() const;                  // -1 to 1
  i64 rifts(double slack = 0) const;     // that it calls for; those that stand end only below it, so that none opens and closes every minute
  /// What people hear of it; nothing when it crossed no border.
  std::string add(i64 city_kills, i64 land_kills, bool minute);
  static void fields(auto& r, auto&& f) { f("c", r.city); f("n", r.land); f("force", r.held); f("high", r.high); }
};

/// Server.
class Tide {
 public:
  explicit Tide(Main& main);
  void push_back(i64 kills) { land += kills; }  // the land has won something back

 private:
  struct Rift {
    vec3 at{0};
    i64 left = 0;
    std::vector<Monster*> beasts;        // none: it is shut
    double shut_until = 0;               // on the hub's clock
  };
  void fell(Monster& m, Player* by);
  void report();
  void check();
  void open(size_t i);
  void close(Rift& r);
  void seal(size_t i, const std::vector<Player*>& by);
  std::string command(Player& p, std::string_view arg);
  s_tide told() const;

  Main& main;
  Realm& realm;
  Book<TideTable> book;
  std::array<Rift, 5> rifts;
  i64 city = 0, land = 0;                // kills here since the last report
  const i64 seal_kills;
  Posted<s_tide> posted{main, [this] { return told(); }};
};
