#include "game/fight/effects/show.h"

std::vector<Peer> screens_in(const Main& main, const Closed& copy) {
  std::vector<Peer> all;
  for (const Player& p : main.players) if (!p.is_bot() && copy_at(dvec3(p.position())) == copy) all.push_back(p.id);
  return all;
}
