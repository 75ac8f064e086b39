// Screens that come by several roads, as one set.
#pragma once
#include <array>
#include <memory>
#include <unordered_map>
#include "engine/net/peers.h"

class MixedPeers final : public Peers {
 public:
  MixedPeers(std::unique_ptr<Peers> one, std::unique_ptr<Peers> other) : roads{std::move(one), std::move(other)} {}

  bool next(Event& event) override {
    for (auto& road : roads) {
      if (!road->next(event)) continue;
      if (event.kind == Event::CAME) by_peer[event.peer] = road.get();
      if (event.kind == Event::LEFT) by_peer.erase(event.peer);
      return true;
    }
    return false;
  }
  void send(Peer to, Mode mode, const Bytes& data) override { if (Peers* p = road_of(to)) p->send(to, mode, data); }
  void flush() override { for (auto& road : roads) road->flush(); }
  void drop(Peer peer, bool at_once = false) override { if (Peers* p = road_of(peer)) p->drop(peer, at_once); }
  About about(Peer peer) const override { const Peers* p = road_of(peer); return p ? p->about(peer) : About(); }
  bool has_room(Peer peer) override { Peers* p = road_of(peer); return !p || p->has_room(peer); }
  Peer me() const override { return SERVER; }

 private:
  Peers* road_of(Peer peer) const { const auto at = by_peer.find(peer); return at == by_peer.end() ? nullptr : at->second; }
  std::array<std::unique_ptr<Peers>, 2> roads;
  std::unordered_map<Peer, Peers*> by_peer;
};
