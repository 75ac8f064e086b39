// Links without a network: a server and its screens in one process.
#pragma once
#include <deque>
#include <map>
#include <memory>
#include "engine/net/peers.h"

class Direct : public Peers {
 public:
  /// A new screen's end of a link with this server.
  std::unique_ptr<Direct> link(std::string address = "direct") {
    auto screen = std::make_unique<Direct>();
    const Peer id = screen->own = new_peer();
    screen->others[SERVER] = {this, id};
    others[id] = {screen.get(), SERVER, std::move(address)};
    events.push_back({Event::CAME, id});
    screen->events.push_back({Event::CAME, SERVER});
    return screen;
  }
  ~Direct() override { while (!others.empty()) drop(others.begin()->first); }

  bool next(Event& event) override {
    if (events.empty()) return false;
    event = std::move(events.front());
    events.pop_front();
    return true;
  }
  void send(Peer to, Mode mode, const Bytes& data) override {
    if (auto o = others.find(to); o != others.end()) o->second.end->events.push_back({Event::SAID, o->second.as, data, mode});
  }
  void flush() override {}
  void drop(Peer peer, bool = false) override {
    const auto o = others.find(peer);
    if (o == others.end()) return;
    const Other other = o->second;
    others.erase(o);
    events.push_back({Event::LEFT, peer});
    other.end->others.erase(other.as);
    other.end->events.push_back({Event::LEFT, other.as});
  }
  About about(Peer peer) const override { return others.count(peer) ? About{others.at(peer).address, 0} : About{}; }
  bool has_room(Peer) override { return ++asked % room_each == 0; }
  Peer me() const override { return own; }
  i64 room_each = 1;  // 4: the line is so full that it takes only every fourth time what needn't arrive

 private:
  struct Other {
    Direct* end;
    Peer as;  // how the other end knows this one
    std::string address{};
  };
  std::map<Peer, Other> others;
  std::deque<Event> events;
  Peer own = SERVER;
  i64 asked = 0;
};
