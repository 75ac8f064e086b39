#include "game/hub/snapshots/intake.h"
#include "game/hub/guard/guard.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/hub/snapshots/messages.h"

namespace {
constexpr double SILENCE = 3;  // seconds
struct Heard { double at = 0; };
}  // namespace

void take_input(Main& main) {
  main.calls.on<c_input>([&main](Peer from, const c_input& m) {  // its numbers are finite: others are refused
    Player* p = main.player(from);
    if (!p) return;
    const vec2 wanted{float(m.dx), float(m.dz)};
    const double length = std::hypot(m.dx, m.dz);
    p->in.direction = length > 1 ? vec2(float(m.dx / length), float(m.dz / length)) : wanted;
    p->in.attack = m.attack;
    p->in.jump = m.jump;
    p->in.block = m.block;
    p->in.clicks = main.guard->clicks(*p, m.clicks);
    p->pockets.of<Heard>().at = main.clock;
  });
}

void let_go_of_silent(Main& main) {
  for (Player& p : main.players)
    if (const Heard* heard = p.pockets.find<Heard>(); heard && main.clock > heard->at + SILENCE) p.in = {.clicks = p.in.clicks};
}
