#include "engine/base/log.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/body.h"

/// On a screen physics moves the own body, and others only when they are asked to go by its steps.
void tell_physics(Screen& screen) {
  const bool all = placing(screen.main.args) != Placing::EACH_FRAME;
  i64 active = 0, pairs = 0;
  for (const Player& p : screen.main.players) {
    if (p.role == Role::PUPPET && !all) continue;
    const Body& b = p.motion.body;
    ++active;
    const dvec3 knees = b.position + dvec3(0, b.radius, 0);
    pairs += i64(screen.main.world.solids.overlap(knees, b.radius + 0.05, b.meets, {&b.self, 1}).size());  // what they and his feet touch
  }
  say("PHYSCOUNT active=%d pairs=%d islands=%d", active, pairs, active);  // characters don't bar each other: each moves for himself
}
