#include "game/fight/screen/sight.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/ground/layers.h"

/// As wide as the picture where the eye is within a rock or a trunk: half of it would look broken.
static double opening_round_eye(const Screen& screen) {
  constexpr double WHOLE_PICTURE = 9;
  return screen.main.world.solids.overlap(dvec3(screen.view.camera.at), 0.2, WORLD).empty() ? 1 : WHOLE_PICTURE;
}

double opening(const Screen& screen) {
  constexpr double PICKED = 7, STRIKES = 4;  // metres from him: his own foe, and those who turn on him
  double reach = 0;
  const Mob* picked = screen.fight->picked.now();
  screen.fight->mobs.each([&](const Mob& m) {
    if (!m.last.alive) return;
    const double away = level_distance(m.at, screen.drawn_at);
    const bool strikes = away < STRIKES && std::abs(turn_to(m.facing, facing(screen.drawn_at - m.at))) < 0.6;
    if (strikes || (&m == picked && away < PICKED)) reach = std::max(reach, away + 0.5);
  });
  return std::max(opening_round_eye(screen), 1.3 * reach);  // the opening is narrower than high
}
