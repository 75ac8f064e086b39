// Server: players go over to the program of the land in which they stand, or to another channel of it.
#pragma once
#include "engine/base/ref.h"
#include "engine/base/tasks.h"
#include "engine/net/peers.h"
#include "game/hub/regions/ticket.h"

class Main;
class Player;
class Spine;

class Hops {
 public:
  explicit Hops(Main& main);
  void check();                                             // whoever has left this program's land goes over
  /// Why not; empty when he goes.
  std::string switch_channel(Player& p, i64 channel);
  /// `kind`: as a ticket's.
  void send_over(Player& p, const std::string& dest, const std::string& kind = "walk");

  /// What a screen came with; none when it is good for nothing, after some seconds.
  Task<std::optional<Ticket>> claim(std::string token);
  /// The same with the place where he is to stand here, if it was made out to a program that didn't answer.
  Ticket placed(Ticket t) const;
  void explain(const Ticket& t, Peer peer) const;           // why he stands there
  void gave_up(const Ticket& t);                            // he didn't come in with it after all
  /// He has come into the game, not over from another program: the fullest channels are spared.
  void spread(Player& p);

  Tasks tasks;

 private:
  std::string with_room(const std::string& program) const;
  Task<> go(Peer peer, Ticket ticket, Later<bool> written);
  Main& main;
  Spine& spine;
};
