// What one account has and wears of the cosmetics: the rules, without a server.
#pragma once
#include <vector>
#include "game/things/wardrobe/cosmetics.h"

struct Wardrobe {
  /// All that an account has, as the website says it.
  struct Word {
    i64 patron = 0;                          // until then; Unix seconds
    std::vector<std::string> owned{};
    cosmetics::Worn on{};
    double at = 0;                           // when it was said; 0: always counts
    i64 durod = -1;                          // the website's money; -1: as it was
    std::string note{};                      // for the player
    std::map<std::string, i64> prices{};     // of all that is sold; none: as they were
    static void fields(auto& r, auto&& f) {
      f("patron", r.patron); f("owned", r.owned); f("on", r.on); f("at", r.at);
      f("durod", r.durod, -1, INT64_MAX); f("note", r.note, 400); f("prices", r.prices);
    }
  };
  struct Purchase {                          // that the website hasn't answered: asked again with the same number, it takes no second price
    std::string number;
    double at = 0;                           // when it was asked for
    static void fields(auto& r, auto&& f) { f("ref", r.number, 40); f("at", r.at); }
  };

  i64 patron = 0;
  std::vector<std::string> owned{};          // bought
  cosmetics::Worn on{};
  double at = 0;                             // of the last change: what the website said before doesn't undo what he put on since
  double said = -1;                          // of its last word: an older one is none; -1: as `at`
  i64 durod = 0;
  std::vector<std::string> feast{};          // won in the game: the website can't take it away
  std::map<std::string, Purchase> open{};    // by what is to be bought
  static void fields(auto& r, auto&& f) {
    f("patron", r.patron); f("owned", r.owned); f("on", r.on); f("at", r.at);
    f("said", r.said, -1, 1e12); f("durod", r.durod); f("feast", r.feast); f("open", r.open, 100);
  }

  bool has(const std::string& id) const;
  void take(Word word);                      // the website's; nothing for an older one
  std::string wear(const std::string& kind, const std::string& id, double now);  // why not; no `id` takes the kind off
  bool win(const std::string& id, double now);  // a keepsake, which he then wears; false: he has it, or it is none
  std::string refuses(const std::string& id) const;  // to buy it
};
