// Server: how it stops, and how players come back after a restart without noticing more than a pause. An operator's file `restart`
// in the data folder makes a stop a restart: each player gets a ticket, which lies in the folder `resume` until he is back.
#pragma once
#include <functional>
#include <map>
#include "engine/base/tasks.h"
#include "game/hub/regions/ticket.h"

class Main;

class Resume {
 public:
  static constexpr i64 LIFE = 600;  // seconds in which a ticket is good
  explicit Resume(Main& main);

  /// Ends the server in order. Asked again, it goes on with what it does.
  void stop();
  /// A ticket that is good for this program; it is used up unless it `stays`.
  std::optional<Ticket> take(const std::string& token, const std::string& program, bool stays = false);
  /// Whoever logs in needs no ticket any more.
  void forget(const std::string& account);
  void expire();

  Tasks tasks;

 private:
  Task<> hand_out_and_stop();
  void look();  // for tickets that other programs have written
  void remove_if(const std::function<bool(const Ticket&)>& which);

  Main& main;
  std::map<std::string, Ticket> tickets;  // by their tokens
  double looked = 0;                      // on the hub's clock
};
