// The reaper's skills: he cuts all about him and drinks their life.
#include "game/fight/melee/melee.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

namespace {
void scythe(const Cast& c) {
  Player& me = c.me;
  const double radius = c.row.radius + 0.4 * c.tier;
  i64 dealt = 0;
  const std::vector<Ref<Fighter>> all = foes_about(me, me.position(), radius);
  for (const Ref<Fighter>& foe : all) {
    if (!foe) continue;
    const i64 damage = me.melee->harm(c.row.mult * c.power);
    dealt += damage;
    foe->take_damage(damage, &me);
  }
  show(me.main, Scythed{me.id, me.position(), radius, c.tier});
  c.drink(dealt, c.row.part, 0.25);
  shot_log(me, phrase("scythe on %d", all.size()));
}

/// Spectral hands bring all of them before him.
void harvest(const Cast& c) {
  Player& me = c.me;
  const std::vector<Ref<Fighter>> all = foes_about(me, me.position(), c.row.radius + 0.5 * c.tier);
  show(me.main, Harvested{me.id, places(all), c.tier});
  shot_log(me, phrase("harvest pulled %d", all.size()));
  for (const Ref<Fighter>& foe : all) {
    if (!foe) continue;
    const vec3 way(foe->position().x - me.position().x, 0, foe->position().z - me.position().z);
    if (can_drag(me, *foe)) drag(*foe, me.position() + (length(way) < 0.01 ? c.forward() : normal(way)) * c.row.dist);
    foe->take_damage(me.melee->harm(c.row.mult * c.power), &me);
    if (foe) foe->afflict(Affliction::STUN, c.row.hold, 0, &me);
  }
}

void pact(const Cast& c) {
  const double seconds = c.row.seconds + c.tier;
  c.me.conditions.put(Condition::REAPING, seconds);
  show(c.me.main, PactMade{c.me.id, seconds, c.tier});
  show_over(c.me, 2.3, "Pactul morții!", Color(0.55, 0.75, 1));
}
}  // namespace

void reaper_skill(const Cast& c) {
  if (!c.now) return;
  const std::string_view kind = c.row.kind;
  if (kind == "scythe") scythe(c);
  if (kind == "harvest") harvest(c);
  if (kind == "pact") pact(c);
}
