// The summoner's skills: spirits that fight for him.
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

void summoner_skill(const Cast& c) {
  if (!c.now) return;
  Player& me = c.me;
  const std::string_view kind = c.row.kind;
  if (kind == "spirit") {
    c.skills.call_guardian(c.row.seconds + c.tier, c.row.mult * c.power);
    show(me.main, GuardianCalled{me.id, c.row.seconds + c.tier, c.tier});
  }
  if (kind == "rift") {
    const vec3 at = c.kept() ? c.kept()->position() : floor_at(me.main, c.ahead(6));
    const double seconds = c.row.seconds + 0.1 * c.tier;
    c.lay(GroundZone::RIFT, at, c.row.radius + 0.4 * c.tier, seconds, 0);
    show(me.main, RiftOpens{at, seconds, c.tier});
  }
  if (kind == "orbit") {
    c.lay(GroundZone::ORBIT, me.position(), c.row.radius + 0.3 * c.tier, c.row.seconds + c.tier, 0.2);
    show(me.main, SpiritsCircle{me.id, c.row.seconds + c.tier, c.tier});
  }
}
