// Server: what accounts have beside the game: the Patron's status until a day, and cosmetics, bought at the website or won at feasts. The
// leading program keeps the book; it counts at once for whoever plays, on every program.
#pragma once
#include "engine/base/ref.h"
#include "game/hub/realm/book.h"
#include "game/things/rewards/gifts.h"
#include "game/things/wardrobe/messages.h"
#include "game/things/wardrobe/wardrobe.h"

class Premium {
 public:
  explicit Premium(Main& main);

  /// On the leading program: the website's word on an account; false when it can't be kept.
  Task<bool> take(std::string account, Wardrobe::Word word);
  bool patron(std::string_view account) const;
  /// A feast's keepsake, his for good and worn at once. The first time his account is given this, too, with a note; later nothing.
  void grant_feast(const Player& who, const std::string& id, Gift with, std::string note);

  /// Whoever links the website sells there. `number`: of this purchase, the same each time that it is asked for.
  struct Sale {
    enum How : u8 { DONE, LATER, SILENT, NO_WAY } how = NO_WAY;  // LATER: its word will come by itself; NO_WAY: it wasn't even asked
    Wardrobe::Word word{};
  };
  std::function<Task<Sale>(std::string account, std::string item, std::string number)> shop;

 private:
  void answer(const Fellow& who, const std::string& what, const std::string& kind, const std::string& id);
  std::string buy(const Fellow& who, const std::string& id);
  Task<> purchase(Fellow who, std::string id);
  void gives_up(const Fellow& who, double since, const char* text);
  void tell_wardrobe(const Fellow& who) const;
  void show(Player& p) const;                // what he wears of it, to everybody
  void show_all() const;
  void look_round();

  Main& main;
  Realm& realm;
  Book<std::map<std::string, Wardrobe>> book;  // by account
  std::map<std::string, i64> prices;         // as the website said last
  std::map<std::string, double> buying;      // by account: since when he waits for an answer; the hub's clock

 public:
  Tasks tasks;
};
