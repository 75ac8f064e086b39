#include "game/fight/screen/sight.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"

double opening_for_fight(const Screen& screen) {
  constexpr double PICKED = 7, STRIKES = 4;  // metres from him: his own foe, and those who turn on him
  double reach = 0;
  const Mob* picked = screen.fight->picked.now();
  screen.fight->mobs.each([&](const Mob& m) {
    if (!m.last.alive) return;
    const double away = level_distance(m.at, screen.drawn_at);
    const bool strikes = away < STRIKES && std::abs(turn_to(m.facing, facing(screen.drawn_at - m.at))) < 0.6;
    if (strikes || (&m == picked && away < PICKED)) reach = std::max(reach, away + 0.5);
  });
  return std::max(1.0, 1.3 * reach);  // the opening is narrower than high
}
