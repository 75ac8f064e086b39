// Server: the village's market. Who stands there puts up things of his bag, anybody buys them, and what the seller earned waits on the
// board until one of his characters takes it. The leading program keeps the board. Each change of it goes to the disk together with the
// characters whom it concerns.
#pragma once
#include <array>
#include <set>
#include "game/hub/realm/book.h"
#include "game/things/market/messages.h"

/// What each kind was last sold for and when, by market::key. There are thousands of kinds: copies share all that wasn't sold since.
class LastPrices {
 public:
  using Last = std::vector<std::array<i64, 2>>;  // the oldest first
  Last of(const std::string& key) const;
  void add(const std::string& key, i64 price);
  friend Value to_value(const LastPrices& prices);
  friend bool from_value(const Value& v, LastPrices& prices);

 private:
  using Part = std::map<std::string, Last>;
  size_t part(const std::string& key) const { return std::hash<std::string>()(key) % parts.size(); }
  void set(const std::string& key, Last last);
  std::vector<std::shared_ptr<const Part>> parts{256, std::make_shared<const Part>()};
};

class Market {
 public:
  static constexpr size_t MOST = 120, PER_SELLER = 8;
  static constexpr i64 DEAREST = 99'999'999, AWAY = 60 * 86400;  // seconds: who stays away for longer keeps his offers, but nobody else out
  explicit Market(Main& main);
  /// Why the server must not go on: a sale was cut short, and nobody can finish it.
  std::string damaged() const;
  s_market view(const Fellow& who, const Shelf& shelf) const;

 private:
  static constexpr size_t LONGEST = 1'000'000;  // a file may hold more than is taken now: nobody loses what he put up
  struct Listing {
    i64 n = 0;
    std::string item;
    i64 price = DEAREST;            // nobody buys what has lost its price; its seller takes it back
    std::string account, seller;  // its key; his name when he put it up
    int kind = 0;                   // the catalogue's number of the thing; not in the file
    static void fields(auto& r, auto&& f) { f("n", r.n); f("item", r.item, 200); f("price", r.price, 1, DEAREST); f("acc", r.account, 40); f("who", r.seller, 40); }
  };
  struct Board {
    std::vector<Listing> listings;  // the oldest first
    std::map<std::string, i64> earned;  // by accounts
    i64 next = 1;                   // no number is given twice
    LastPrices sold;
    static void fields(auto& r, auto&& f) { f("listings", r.listings, LONGEST); f("earned", r.earned, 1'000'000'000); f("next", r.next, 1, INT64_MAX); f("sold", r.sold); }
  };
  // These tell why not. What was done is told once the disk has it.
  std::string trade(Player& p, const c_market& m);
  std::string put(Player& p, i64 place, i64 price);
  std::string buy(Player& p, i64 n);
  std::string cancel(Player& p, i64 n);
  std::string collect(Player& p);
  void done(Player& p, std::string text, const std::vector<Player*>& others = {}, const std::string& for_them = {});

  std::vector<Listing>::iterator listing(i64 n);
  std::vector<Player*> here(const std::string& account) const;  // its characters on this program
  i64 cut(const std::string& account) const;                    // what the village keeps of his sales, in thousandths
  size_t forget(const std::function<bool(const std::string& account)>& gone);  // so many rows
  void forget_ended();
  size_t taken() const;                                         // of the board's places
  static Task<> watch_absent(Market& of);

  Main& main;
  Realm& realm;
  const bool whole;                                             // no sale is half done
  Book<Board> book;
  Board& board = book.now;
  std::set<std::string> absent;                                 // sellers who have stayed away for so long
  std::map<std::string, Later<bool>> under_way;                 // by accounts: one trade each that isn't on the disk yet, or it falls behind

 public:
  Tasks tasks;
};
