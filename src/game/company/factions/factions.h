// Server: who belongs to which faction, what he wins for it in the Rift, and which of the two wins the week.
#pragma once
#include "game/company/factions/messages.h"
#include "game/company/factions/rules.h"
#include "game/hub/each_player.h"
#include "game/hub/realm/book.h"

class Duels;

class Factions {
 public:
  Factions(Main& main, Duels& duels);

 private:
  std::string join(Player& p, const std::string& key);  // why not; empty: he has
  std::string fell(Player& killer, const Player& fallen);  // what that brings, for people
  std::string speak(Player& p, std::string_view text);
  void open(const Player& p) const;                     // the window, on his screen
  void tell_main(const Player& p) const;                // to which he belongs: it knows people by their keys alone
  s_faction told(const Player& p) const;
  bool won(const Player& p) const;
  void forget_streaks();

  // ---- on the leading program
  struct Table {
    i64 week = 0;                                       // counted from the first Monday of Unix time
    factions::Counts score;
    std::string won;                                    // the last week; empty: neither
    factions::Counts n;                                 // members
    static void fields(auto& r, auto&& f) { f("week", r.week); f("score", r.score, 8); f("won", r.won, 8); f("n", r.n, 8); }
  };
  void keep(const Fellow& who, const std::string& what, const std::string& arg);
  void turn_week();
  void belongs(const std::string& who, const std::string& key);  // to that one; empty: to none any more

  Main& main;
  Realm& realm;
  Book<Table> book;
  Book<std::map<std::string, std::string>> members;     // whose faction is which, by the characters' keys
  PostedEach<s_fac_tags> tags;
  std::map<std::pair<std::string, std::string>, double> felled;  // who felled whom, and when on the hub's clock
};
