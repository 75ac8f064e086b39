// A region's program: its line to the main program, without which it doesn't go on for long.
#pragma once
#include <deque>
#include <set>
#include "game/hub/regions/line_end.h"

class Spine;

class Follower final : public LineEnd {
 public:
  static constexpr double ALONE = 20;                // seconds without the main program
  Follower(Main& main, const Spine& spine);

  void step(double dt) override;
  bool up(const std::string& program) const override;
  void ending() override;
  void sets_out(const Fellow& who) override;
  void let_go(const Ticket& ticket) override { tell(r_hop{ticket}); }
  void gave_up(const Fellow& who) override { tasks.run(part(who)); }
  Task<std::optional<Ticket>> claim(std::string token) override;

  // ---- for the features that all programs share
  bool leading() const override { return false; }
  std::string land() const override;
  i64 channel() const override;
  void each(const std::function<void(const Fellow&)>&) const override {}
  void ask(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg) override { insist(r_ask{book, who, what, arg}); }
  void question(const std::string& book, const Fellow& who, const std::string& what, const std::string& arg, Realm::Reply answer) override;
  void send(const std::string& key, const Wire& wire, const Bytes& record) override { insist(r_to_up{{key, wire.name, wire.mode, record}}); }
  void send_all(const Wire& wire, const Bytes& record) override { insist(r_all_up{{wire.name, wire.mode, record}}); }
  void pay(const std::string& key, i64 kreds) override { insist(r_pay_up{{key, kreds}}); }
  void copy(const std::string&, const Value&) override {}

 private:
  /// Without a line it is lost.
  template <Message M> void tell(const M& m) { if (linked) calls.send(SERVER, m); }
  /// It is said again on the next line unless the main program has heard it.
  template <Message M> void insist(M m, i64 question = 0) {
    tell(m);
    unheard.push_back({[this, m = std::move(m)] { tell(m); }, question});
  }
  void came(Peer) override;
  void left(Peer) override;
  Task<> part(Fellow who);                           // he leaves the game

  const Spine& spine;
  const std::string secret;
  bool linked = false, ends = false;
  double alone = 0, again = 0;                       // seconds: without a line; until the next attempt
  std::vector<std::string> programs;                 // those that are linked with the main one
  struct Unheard {
    std::function<void()> say_again;
    i64 question;                                    // its number; 0: nobody waits for an answer
  };
  std::deque<Unheard> unheard;                       // the oldest first
  struct Question {
    Realm::Reply answer;
    bool heard = false;
  };
  std::map<i64, Question> questions;                 // those without an answer
  i64 last_question;                                 // above those of earlier runs
  std::set<std::string> on_the_way;                  // characters who leave this program, but not the game
  std::map<std::string, Fellow> parting;             // who left the game, but isn't written down yet
  std::map<std::string, std::optional<Ticket>> answers;  // to claims, by token
};
