// Server: what the game's website says that an account has: the Patron's status until a day, and cosmetics. It counts at once for whoever
// plays, on every program.
#pragma once
#include <map>
#include <string>
#include <vector>
#include "game/hub/realm/book.h"

class Premium {
 public:
  explicit Premium(Main& main);

  /// All that an account has, as the website says it.
  struct Word {
    i64 patron = 0;                          // until then; Unix seconds
    std::vector<std::string> owned{};
    std::map<std::string, std::string> on{};
    double at = 0;                           // when it was said: an older word than the last is none. 0: always counts
    i64 durod = -1;                          // the website's money; -1: as it was
    static void fields(auto& r, auto&& f) { f("patron", r.patron); f("owned", r.owned); f("on", r.on); f("at", r.at); f("durod", r.durod, -1, INT64_MAX); }
  };
  /// On the leading program; false when it can't be kept.
  Task<bool> take(std::string account, Word word);
  bool patron(std::string_view account) const;

 private:
  struct Account {
    i64 patron = 0;
    std::vector<std::string> owned{};
    std::map<std::string, std::string> on{};
    double at = 0;
    i64 durod = 0;
    std::vector<std::string> feast{};        // won in the game
    static void fields(auto& r, auto&& f) { f("patron", r.patron); f("owned", r.owned); f("on", r.on); f("at", r.at); f("durod", r.durod); f("feast", r.feast); }
  };
  void show() const;                         // on everybody who plays here

  Main& main;
  Book<std::map<std::string, Account>> book;  // by account

 public:
  Tasks tasks;
};
