// A screen without a picture, as stubborn as the real one: it logs in, follows its character from program to program, and comes back
// when one of them falls. It has no thread of its own.
#pragma once
#include <utility>
#include "engine/base/clock.h"
#include "engine/net/link.h"
#include "game/door/messages.h"
#include "game/hub/regions/messages.h"
#include "game/hub/snapshots/messages.h"
#include "../tests/support/version.h"

/// Where all of them log in.
struct Entrance {
  int port = 0;
  std::string certificate, password;
};

class Someone {
 public:
  Someone(const Entrance& door, std::string name) : name(std::move(name)), door(door) {
    calls.on<s_chars>([this](Peer, const s_chars&) { calls.send(SERVER, c_pick{0}); });
    calls.on<s_login>([this](Peer, const s_login& m) { m.ok ? enter() : not_let_in(m.why); });
    calls.on<s_region>([this](Peer, const s_region& m) {
      leave();
      ticket = m.token;
      set_out = seconds_now();
      link_to(int(m.port));
    });
    link_to(door.port);
  }
  Someone(const Someone&) = delete;

  /// All that it hears and says.
  void turn(double now) {
    for (Peers::Event e; link && link->next(e);) {
      if (e.kind == Peers::Event::LEFT) lost();
      else if (e.kind == Peers::Event::CAME) greet();
      else if (e.mode == SNAPSHOT) ++reports;
      else calls.take(e.peer, e.data);
    }
    if (!link && now >= again_at) link_to(port);
    calls.flush();
    if (link) link->turn();
    for (auto& [old, until] : parting) old->turn();
    std::erase_if(parting, [now](const auto& p) { return p.second < now; });
  }
  /// Ends the link, and comes again by his password after so many seconds.
  void go_away(double seconds) {
    leave();
    ticket.clear();
    came_by.clear();
    port = door.port;
    again_at = seconds_now() + seconds;
  }

  int at() const { return port; }                   // the port of the program where he plays, or which he tries
  const std::string name;
  Calls calls{TO_SCREEN};
  bool in = false;                                  // he plays
  i64 reports = 0;                                  // heard of the world around him
  std::function<void(double seconds)> came = [](double) {};  // he plays from now on; how long he was on his way from another program, 0: he wasn't
  std::function<void()> fell = [] {};               // his program, or the link to it: that is noticed some seconds late
  std::function<void(const std::string& why)> refused = [](const std::string&) {};

 private:
  static constexpr double AGAIN = 1, GOODBYE = 0.5;  // seconds

  void link_to(int to) {
    Link::Failure failure;
    port = to;
    link = Link::join({"127.0.0.1", to, door.certificate, true}, failure);
    calls.through(link.get());
  }
  void greet() {
    if (ticket.empty()) calls.send(SERVER, c_login{name, door.password, false, OWN_VERSION});
    else calls.send(SERVER, c_region{ticket, OWN_VERSION});
  }
  void enter() {
    in = true;
    came_by = std::exchange(ticket, {});
    came(set_out ? seconds_now() - std::exchange(set_out, 0) : 0);
  }
  void not_let_in(const std::string& why) {
    refused(why);
    lost();
  }
  /// With the ticket that brought him there, or would have, he may still play where he logged in.
  void lost() {
    if (std::exchange(in, false)) fell();
    const std::string way_back = port == door.port ? "" : ticket.empty() ? came_by : ticket;
    go_away(AGAIN);
    ticket = way_back;
  }
  void leave() {
    in = false;
    if (!link) return;
    calls.flush();
    calls.forget(SERVER);
    link->drop(SERVER);
    link->flush();
    calls.through(nullptr);
    parting.emplace_back(std::move(link), seconds_now() + GOODBYE);
  }

  const Entrance& door;
  std::unique_ptr<Link> link;
  std::vector<std::pair<std::unique_ptr<Link>, double>> parting;  // until when they may say goodbye
  std::string ticket, came_by;
  int port = 0;
  double again_at = 0, set_out = 0;
};
