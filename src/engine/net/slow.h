// A slow, uneven, leaky line: everything goes through other peers, but late. For tests and trials.
#pragma once
#include <algorithm>
#include <deque>
#include <functional>
#include <memory>
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/net/peers.h"

class SlowPeers final : public Peers {
 public:
  struct Line {
    double lag = 0;     // seconds there and back
    double jitter = 0;  // seconds at most that something is later still; nothing overtakes
    double loss = 0;    // share of the unreliable messages that never arrive
  };
  SlowPeers(std::unique_ptr<Peers> through, Line line, std::function<double()> clock = seconds_now, u64 seed = fresh_seed())
      : through(std::move(through)), line(line), clock(std::move(clock)), chance(seed) {}

  bool next(Event& event) override {
    for (Event e; through->next(e);) if (!lost(e.mode)) in.push_back({due(in), std::move(e)});
    if (in.empty() || in.front().due > clock()) return false;
    event = std::move(in.front().what);
    in.pop_front();
    return true;
  }
  void send(Peer to, Mode mode, const Bytes& data) override { if (!lost(mode)) out.push_back({due(out), {to, mode, data}}); }
  void drop(Peer peer, bool at_once = false) override { out.push_back({due(out), {peer, RELIABLE, {}, at_once ? AT_ONCE : AFTER_ALL}}); }
  void flush() override {
    for (; !out.empty() && out.front().due <= clock(); out.pop_front()) {
      const Order& o = out.front().what;
      if (o.end) through->drop(o.peer, o.end == AT_ONCE);
      else through->send(o.peer, o.mode, o.data);
    }
    through->flush();
  }
  About about(Peer peer) const override {
    About a = through->about(peer);
    a.round_trip += line.lag;
    return a;
  }
  bool has_room(Peer peer) override { return through->has_room(peer); }
  bool met_stranger() const override { return through->met_stranger(); }
  Peer me() const override { return through->me(); }

 private:
  enum End : u8 { NOT, AFTER_ALL, AT_ONCE };
  struct Order { Peer peer; Mode mode; Bytes data; End end = NOT; };
  template <class T> struct Late { double due; T what; };
  bool lost(Mode mode) { return mode != RELIABLE && chance.real() < line.loss; }
  template <class T> double due(const std::deque<Late<T>>& before) {
    const double t = clock() + line.lag / 2 + line.jitter * chance.real();
    return before.empty() ? t : std::max(t, before.back().due);
  }

  std::unique_ptr<Peers> through;
  const Line line;
  const std::function<double()> clock;  // seconds
  Random chance;
  std::deque<Late<Event>> in;
  std::deque<Late<Order>> out;
};
