#include "game/fight/effects/show.h"

std::vector<Peer> screens_in(const Main& main, const Closed& copy) {
  std::vector<Peer> all;
  for (const Player& p : main.players) if (!p.is_bot() && copy_at(dvec3(p.position())) == copy) all.push_back(p.id);
  return all;
}
void show_over(const Fighter& who, double metres, std::string text, Color color) {
  show(who.main, FloatText{who.position() + vec3(0, float(metres), 0), std::move(text), color});
}
