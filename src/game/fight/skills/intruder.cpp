// The skills of who is a hacker beside his class: he turns them, drinks their life, rewrites the air about them.
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

namespace {
i64 level_of(const Cast& c) { return c.me.growth.sk_lv[size_t(c.slot)]; }

void turn(const Cast& c) {
  Monster* m = c.foe ? c.foe->monster() : nullptr;
  if (!m || m->rank >= Kind::CHIEF || m->refuses(&c.me)) return;
  const double seconds = c.row.seconds + 0.3 * c.tier;
  m->charm(c.me, seconds, c.row.mult + 0.02 * double(level_of(c) - 1), c.row.speed);
  show(c.me.main, MonsterTurned{c.me.id, m->number, m->conditions[Condition::CHARMED].left, c.tier});
  shot_log(c.me, phrase("hacked %s for %.1f s", m->kind->key, seconds));
}

void drain(const Cast& c) {
  Player& me = c.me;
  const double part = c.row.part + 0.003 * double(level_of(c) - 1);
  std::vector<Ref<Fighter>> all = foes_about(me, me.position(), c.row.aim + 0.5 * c.tier);
  all.resize(std::min<size_t>(all.size(), 4));
  show(me.main, LifeDrained{me.id, places(all), c.tier});
  i64 dealt = 0;
  for (const Ref<Fighter>& foe : all) {
    if (!foe) continue;
    const bool chief = foe->monster() && foe->monster()->rank >= Kind::CHIEF;
    const i64 damage = whole(double(foe->max_hp) * part * (chief ? 0.25 : 1)) + me.melee->harm(c.row.mult * c.power);
    dealt += damage;
    foe->take_damage(damage, &me);
  }
  c.drink(dealt, 0.25, 0.2);
  shot_log(me, phrase("laptop drained %d from %d (%.1f%%)", dealt, all.size(), 100 * part));
}

void intercept(const Cast& c) {
  Player& me = c.me;
  const vec3 at = c.kept() ? c.kept()->position() : me.position();
  const double seconds = c.row.hold + 0.25 * c.tier;
  const std::vector<Ref<Fighter>> all = foes_about(me, at, c.row.radius + 0.3 * c.tier);
  show(me.main, Intercepted{at, places(all), seconds, c.tier});
  shot_log(me, phrase("intercepted %d", all.size()));
  for (const Ref<Fighter>& foe : all) {
    if (!foe) continue;
    foe->take_damage(me.melee->harm(c.row.mult * c.power), &me);
    if (foe) foe->afflict(Affliction::STUN, seconds, 0, &me);
  }
}
}  // namespace

void intruder_skill(const Cast& c) {
  if (!c.now) return;
  const std::string_view kind = c.row.kind;
  if (kind == "hack") turn(c);
  if (kind == "laptop") drain(c);
  if (kind == "intercept") intercept(c);
}
