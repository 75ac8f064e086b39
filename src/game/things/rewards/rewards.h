// Server: what players are given for coming back each day and for bringing friends, and the gifts that wait for an account until it
// comes into the game. Accounts have them, not characters. The leading program keeps the book, `rewards.json`.
#pragma once
#include <set>
#include "engine/base/clock.h"
#include "engine/base/ref.h"
#include "game/hub/realm/book.h"
#include "game/things/rewards/gifts.h"

class Rewards {
 public:
  static constexpr i64 FRIENDS_LEVEL = 20;   // at which an invitation pays
  static constexpr i64 PACKS = 20;           // that one can be given for friends
  static constexpr i64 CODE_DAYS = 7;        // after its beginning an account may name who invited it
  explicit Rewards(Main& main);

  static constexpr const char* WAITS = "🎁 Ai un pachet de la invitații: îl primești la următoarea intrare în joc.";
  /// Is given to whoever plays for this account, now or when he next comes in. `note` tells him what for, `waits` that it is there
  /// for him while he plays on another program.
  void give(const std::string& account, Gift gift, std::string note, std::string title = {}, std::string waits = WAITS);
  /// What was given in this turn of the loop and `told`, the book that says so: the disk has both, or neither.
  void given_with(BookFile& told) { file.changed_with(told); }
  bool can_give() const { return file.ready(); }
  /// The code with which an account invites others; the website makes the same.
  static std::string code_of(std::string_view account);
  /// `account` was invited by whoever has this code. What to tell him.
  Task<std::string> invited(std::string account, std::string code);

  std::function<i64()> now = unix_seconds;
  Tasks tasks;

 private:
  struct Daily {
    std::string last;                        // the Romanian day of the last gift
    i64 streak = 0, total = 0;               // its place among the seven; how many there were
    static void fields(auto& r, auto&& f) { f("last", r.last, 10); f("streak", r.streak, 0, gifts::DAYS); f("total", r.total, 0, INT64_MAX); }
  };
  struct Invitation {
    std::string by;
    i64 at = 0;
    bool done = false;                       // it has paid
    bool gone = false;                       // who invited is no more; somebody else may have his name
    static void fields(auto& r, auto&& f) { f("by", r.by, 40); f("at", r.at); f("done", r.done); f("gone", r.gone); }
  };
  struct Waiting {
    Gift gift;
    std::string note, title;
    i64 day = 0;                             // of the seven, when it is a daily gift
    i64 slot = NOBODYS, number = 0;          // the character to whom it goes; above all that he was given before
    static constexpr i64 NOBODYS = -1;       // whoever of the account plays next
    static void fields(auto& r, auto&& f) {
      f("r", r.gift); f("note", r.note, 400); f("title", r.title, 60); f("day", r.day, 0, gifts::DAYS); f("slot", r.slot, NOBODYS, 3); f("n", r.number);
    }
  };
  struct Table {                             // all by accounts
    static constexpr i64 MOST = 1'000'000'000;
    std::map<std::string, Daily> daily;
    std::map<std::string, Invitation> refs;
    std::map<std::string, std::vector<Waiting>> pending;
    std::map<std::string, i64> count;        // friends who reached the level
    static void fields(auto& r, auto&& f) { f("daily", r.daily, MOST); f("refs", r.refs, MOST); f("pending", r.pending, MOST); f("count", r.count, MOST); }
  };

  void answer(const Fellow& who, const std::string& what, const std::string& arg);
  Task<> answer_code(std::string key, std::string account, std::string code);
  void tell_link(const Fellow& who) const;
  void reached(const std::string& account);
  Task<std::string> owner_of(std::string code);  // an account, or nothing
  std::string day(int from_today) const;     // the Romanian one
  /// All that is due to him. Before he has it the book says whose it is, and only once his file has it the book forgets it.
  Task<> hand_over(Ref<Player> p);
  void put_into(Player& p, const std::vector<Waiting>& all);
  void add(const std::string& account, Waiting one);  // to those that wait
  void forget(const std::string& account);            // whoever takes its name begins anew
  Task<> when_written(std::string account, std::string waits = WAITS);  // hands them over once the book is on the disk

  Main& main;
  Realm& realm;
  Book<Table> file;
  Table& book = file.now;
  std::unordered_map<std::string, std::string> codes;  // with their accounts, since `codes_at`
  size_t codes_of = 0;                       // so many accounts
  double codes_at = -100;                    // on the hub's clock
  bool making_codes = false;
  std::set<std::string> paying;              // accounts whose gifts are on their way to the disk
};
