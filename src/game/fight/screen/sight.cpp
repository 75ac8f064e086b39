#include "game/fight/screen/sight.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/ground/layers.h"

/// What stands in the way as a whole opens as a whole: half a roof would look broken. As wide as the picture where the eye is within it.
static double opening_of_houses(const Screen& screen) {
  constexpr double WHOLE_PICTURE = 9, ROOF = 6, BESIDE = 0.8;  // metres that a house may stand beside the line of sight
  const Solids& all = screen.main.world.solids;
  const dvec3 eye(screen.view.camera.at);
  if (!all.overlap(eye, BESIDE, CAMERA).empty() || !all.overlap(eye, 0.2, WORLD).empty()) return WHOLE_PICTURE;
  return all.sweep(eye, dvec3(screen.scene.followed), BESIDE, CAMERA) ? ROOF : 1;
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
  return std::max(opening_of_houses(screen), 1.3 * reach);  // the opening is narrower than high
}
