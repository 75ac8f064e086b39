// The totem bearer's skills: powers that stand in the ground.
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

void totem_skill(const Cast& c) {
  if (!c.now) return;
  const std::string what = c.row.fx;
  const vec3 at = floor_at(c.me.main, c.ahead(1.5));
  const double seconds = c.row.seconds + c.tier;
  if (what == "war") c.lay(GroundZone::WAR, at, c.row.radius + 0.3 * c.tier, seconds, 0.1);
  if (what == "bind") c.lay(GroundZone::BIND, at, c.row.radius + 0.4 * c.tier, seconds, 0.1);
  if (what == "life") c.lay(GroundZone::LIFE, at, 0, seconds, 0.1);
  show(c.me.main, TotemSet{what, at, seconds, c.tier});
  shot_log(c.me, "totem " + what);
}
