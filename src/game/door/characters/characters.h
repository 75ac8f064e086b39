// Server: characters come from their files into the world and go back into them.
#pragma once
#include <optional>
#include "engine/base/joined.h"
#include "engine/base/tasks.h"
#include "engine/net/peers.h"
#include "game/hub/regions/ticket.h"

class Main;
class Player;

class Characters {
 public:
  struct Fresh { std::string race, klass; };  // what a new character was asked to be
  explicit Characters(Main& main) : main(main) {}

  /// The only road into the world. `revision`: of the account when he logged in; with a ticket he goes on where he was.
  /// False: he isn't in, and has been told why.
  Task<bool> enter(Peer peer, std::string account, i64 slot, std::optional<Fresh> fresh, std::string revision, std::optional<Ticket> ticket = {});
  /// Out of the world, and every screen is told. He is saved before.
  void take_out(Player& p);

  /// Nothing for bots and for accounts that are gone; else whether it reached the disk, once that is known.
  std::optional<Later<bool>> save(Player& p);
  void save_some();  // in every tick some, so that everybody is saved once in 1800
  std::vector<Later<bool>> save_all();
  /// Whether a new character of this account may be of this class.
  static bool may_be(Main& main, const std::string& account, std::string_view klass);

  /// Who is told when a body comes into this world or goes out of it; links come and go by `Main::came` and `gone`.
  Joined<std::function<void(Player&)>> entered, leaving;
  /// The same when he begins to play: not after a restart, nor when he comes over from another program.
  Joined<std::function<void(Player&)>> begins;
  /// Switches for trials may change who comes in here, before his screen hears of him: a feature joins with its own.
  Joined<std::function<void(Player&)>> tried;
  /// For all four; who names none comes with FIRST.
  enum Order {
    OWNS = -1,  // what he has is put right before anybody asks for it
    FIRST,
    RESTS,      // from now on he is out of any fight
    HELLO,      // what his screen is told at the start
    LAST
  };

  Tasks tasks;

 private:
  bool is_linked(Peer peer) const;  // nobody who waited is sure of it
  Task<> report_failure(Later<bool> written, std::string account);
  bool may_stand(const Ticket& t) const;
  void place(Player& p, dvec2 at);
  void welcome(Player& p, bool fresh, bool begins_now);
  Main& main;
};
