// The main program of a divided world: it starts the others and starts anew who falls, knows who plays where, and holds the tickets
// of those who go from one program to another.
#pragma once
#include <map>
#include "game/hub/regions/line_end.h"

class Spine;

class Leader final : public LineEnd {
 public:
  static constexpr double TICKET_LIFE = 30;          // seconds
  Leader(Main& main, const Spine& spine, std::unique_ptr<Lines> lines);

  void step(double dt) override;
  bool up(const std::string& program) const override;
  void ending() override;
  void sets_out(const Fellow& who) override;
  void let_go(const Ticket& ticket) override;
  void gave_up(const Fellow& who) override { out(who.key); }
  Task<std::optional<Ticket>> claim(std::string token) override;

  /// All programs that ran before this one are linked again: nobody plays of whom it doesn't know.
  bool knows_all() const;
  bool plays(const std::string& account) const;      // on another program, or on his way
  i64 count(const std::string& program) const;       // players there
  i64 elsewhere() const { return i64(ghosts.size()); }  // players who aren't here
  i64 pick_channel(const std::string& region) const; // for who comes into the game
  /// Who logs in needs no ticket any more.
  void forget(const std::string& account);

  // ---- for the features that all programs share
  bool leading() const override { return true; }
  std::string land() const override;
  i64 channel() const override { return 1; }
  void each(const std::function<void(const Fellow&)>& f) const override;
  void ask(const std::string&, const Fellow&, const std::string&, const std::string&) override {}  // it is the one who answers
  void question(const std::string&, const Fellow&, const std::string&, const std::string&, Realm::Reply) override {}
  void send(const std::string& key, const Wire& wire, const Bytes& record) override;
  void send_all(const Wire& wire, const Bytes& record) override;
  void pay(const std::string& key, i64 kreds) override;
  void copy(const std::string& book, const Value& text) override;

 private:
  struct Ghost {                                     // somebody in the game, but not here
    Fellow who;
    std::string program;                             // empty on his way
    bool away = false;                               // no message finds him there
    std::vector<r_to> waiting;                       // until one does
  };
  struct Child {
    i64 number = 0;                                  // the system's; 0: we haven't started it
    bool older = false;                              // it ran before this program did, and isn't linked yet
  };
  struct Held {
    Ticket ticket;
    double until = INFINITY;                         // on the hub's clock
    std::vector<r_to> waiting{};                     // since he fell out of his program
  };
  void left(Peer peer) override;
  void hello(Peer from, const r_hello& m);
  void arrived(const std::string& program, const Fellow& who);
  void came_here(const Player& p);
  void out(const std::string& key, bool fell = false);  // he isn't in the game any more; fell: with his program
  void send(const r_to& m);
  void pay_later(const std::string& key, i64 kreds);
  void write_off();                                  // those who never arrived
  void tell_programs();
  void count_seats();
  std::string program_of(Peer peer) const;           // empty before its hello
  template <Message M> void send_to(const std::string& program, const M& m) {
    if (const auto l = links.find(program); l != links.end()) calls.send(l->second, m);
  }
  template <Message M> void send_others(const M& m, const std::string& but = {}) {
    for (const auto& [program, peer] : links) if (program != but) calls.send(peer, m);
  }

  Task<> tell_all(r_all m, std::string from);
  Task<> tell(r_to m);
  Task<> pay(r_pay m);
  Task<> answer(r_ask m);
  Task<> answer(std::string program, r_question m);
  Task<> answer(std::string program, std::string token);
  Task<std::optional<Ticket>> take(std::string token, std::string program);
  std::optional<Ticket> find(const std::string& token, const std::string& program);

  bool runs(const std::string& program) const;
  void look_after_children();
  void start(const std::string& program);

  const Spine& spine;
  std::map<std::string, Peer> links;                 // by program
  std::map<std::string, Child> children;
  std::map<std::string, Ghost> ghosts;               // by the character's key
  std::map<std::string, Held> tickets;               // by token, of those on their way
  std::map<std::string, Held> last;                  // by the character's key: with which he came to where he is
  double look_in = 0.5;                              // seconds until the next look after the children
  double count_in = 1;                               // and until players are counted
};
