// Server: the whole game, on however many programs it runs. What all of them share (groups, guilds, friends) is kept by one, the
// leading program; whoever keeps it knows players only as fellows and speaks with them through this, so that it never matters
// where somebody plays:
//
//   realm.on("group", [this](const Fellow& who, const std::string& what, const std::string& arg) { ... });   // where it is kept
//   realm.ask("group", *player, "invite", name);                                                             // from anywhere
//   realm.share("groups", [this] { return to_value(table); }, [this](const Value& v) { ... });               // copies for the others
#pragma once
#include <functional>
#include <map>
#include <optional>
#include "engine/base/joined.h"
#include "engine/base/tasks.h"
#include "engine/net/calls.h"

class Main;
class Player;

/// Somebody in the game, as programs tell each other of him.
struct Fellow {
  std::string key;      // of the character, the same on every program: "ana#0"
  std::string account;  // its key
  i64 slot = 0;
  std::string label;
  i64 level = 1;
  std::string klass;
  i64 kreds = 0;
  std::string land;     // where he plays, for people: "Jungla"; empty in a whole world, and on his way from one program to another
  i64 channel = 0;
  std::string where() const { return phrase("%s CH%d", land, channel); }
  static void fields(auto& r, auto&& f) {
    f("key", r.key, 40); f("acc", r.account, 40); f("slot", r.slot, 0, 3);
    f("label", r.label, 40); f("level", r.level); f("klass", r.klass, 40); f("yang", r.kreds);
    f("land", r.land, 40); f("chan", r.channel);
  }
};

/// The other programs of a divided world, as whoever links them offers them.
class OtherPrograms {
 public:
  virtual ~OtherPrograms() = default;
  virtual bool leading() const = 0;                // this program keeps what all share
  virtual std::string land() const = 0;            // of this program
  virtual i64 channel() const = 0;
  virtual void each(const std::function<void(const Fellow&)>& f) const = 0;  // who plays there or is on his way; only the leading program knows
  virtual void ask(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg) = 0;  // the leading one
  virtual void question(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg, Later<std::optional<Value>> answer) = 0;
  virtual void send(const std::string& key, const Wire& wire, const Bytes& record) = 0;  // to his screen
  virtual void send_all(const Wire& wire, const Bytes& record) = 0;                      // to all screens there
  virtual void pay(const std::string& key, i64 kreds) = 0;
  virtual void copy(const std::string& book, const Value& text) = 0;                     // for all of them
};

class Realm {
 public:
  explicit Realm(Main& main);
  OtherPrograms* others = nullptr;  // none: the world is whole
  bool leading() const { return !others || others->leading(); }

  // ---- who is in the game
  /// Somebody left it, from whichever program; only the leading one is told. Who goes from one to another stays in the game.
  Joined<std::function<void(const Fellow&)>> left;
  void leaves(const Fellow& who) { if (!ends) left(who); }
  /// He fell out of it with his program, or was in it when this one began: he has left it unless he is back by then.
  void misses(const Fellow& who, double seconds);
  bool ends = false;                             // this program: whoever it puts out hasn't left the game
  static std::string key(const Player& p);
  Fellow fellow(const Player& p) const;
  Player* here(std::string_view key) const;      // when he plays on this program
  std::vector<Fellow> everyone() const;          // no bots; those of this program first
  void each(const std::function<void(const Fellow&)>& f) const;  // the same without copies: there may be thousands
  std::optional<Fellow> find(std::string_view key) const;
  /// By the name over his head, or else that of his account; in any letter case.
  std::optional<Fellow> named(std::string_view name) const;

  // ---- to reach them
  void tell(const std::string& key, std::string text);
  void mention(const std::string& key, std::string text);  // it waits until his fight is over
  /// News for those who play on this program; main.announce() is for all. `tag` names its channel in them: " (CH2)", nothing in a
  /// whole world.
  void tell_here(std::string text);
  std::string tag() const;
  template <Message M> void send(const std::string& key, const M& m) { send(key, M::wire, packed(m)); }
  /// To everybody who is in the world, on every program.
  template <Message M> void send_all(const M& m) { send_all(M::wire, packed(m)); }
  /// Kreds, or less of them when below 0; nobody has fewer than none.
  void pay(const std::string& key, i64 kreds);

  // ---- what all share
  using Answer = std::function<void(const Fellow& who, const std::string& what, const std::string& arg)>;
  void on(std::string book, Answer answer) { answers[std::move(book)] = std::move(answer); }
  /// Asks whoever keeps this book, here or on the leading program.
  void ask(const std::string& book, const Player& who, const std::string& what, const std::string& arg);
  /// Asks for what this program must know before it goes on, such as whether the guild's bank has paid:
  ///   const std::optional<Value> paid = co_await realm.question("bank", *player, "pay", "500");
  /// None: nobody can tell. The main program fell, and may have done it before.
  using Reply = Later<std::optional<Value>>;
  Reply question(const std::string& book, const Player& who, const std::string& what, const std::string& arg);
  /// Where the book is kept: gives each reply once, at once or when the disk has what it tells of.
  using Replies = std::function<void(const Fellow& who, const std::string& what, const std::string& arg, Reply reply)>;
  void on_question(std::string book, Replies how) { replies[std::move(book)] = std::move(how); }
  void reply(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg, Reply reply);
  /// This program itself has something for it, such as what was counted here: whoever answers hears it from nobody, without a key.
  void report(const std::string& book, const std::string& what, const std::string& arg);
  void answer(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg);
  /// `write` gives the book where it is kept, `read` takes a copy on the other programs.
  void share(std::string book, std::function<Value()> write, std::function<void(const Value&)> read) {
    books[std::move(book)] = {std::move(write), std::move(read)};
  }
  void changed(const std::string& book);         // the others need a new copy
  void take_copy(const std::string& book, const Value& text);
  void each_book(const std::function<void(const std::string& book, const Value& text)>& f) const;  // for a program that has just come

 private:
  template <Message M> static Bytes packed(const M& m) {
    Packer p;
    pack(p, m);
    return std::move(p.bytes);
  }
  void send(const std::string& key, const Wire& wire, const Bytes& record);
  void send_all(const Wire& wire, const Bytes& record);

  struct Book {
    std::function<Value()> write;
    std::function<void(const Value&)> read;
  };
  Main& main;
  std::map<std::string, Answer> answers;
  std::map<std::string, Replies> replies;
  std::map<std::string, Book> books;
};
