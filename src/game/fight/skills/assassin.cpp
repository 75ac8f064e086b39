// The assassin's skills.
#include "engine/base/contains.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

namespace {
constexpr Color SHADOW{0.75, 0.6, 1};

void leap(const Cast& c) {
  if (c.first) show(c.me.main, ShadowStepped{c.me.id, c.me.position(), c.to(), c.tier});
  c.carry(0.02, 0.24, 48);
  if (!c.now) return;
  show(c.me.main, ShadowPierced{c.ahead(0.8), c.me.motion.facing, c.tier});
  hybrids::show_skin(c.me, c.ahead(0.8));
  missiles::burst_round(c.me, c.ahead(0.8), c.row.radius + 0.3 * c.tier, c.row.mult * c.power, "shadow", Affliction::STUN, c.tier);
  c.me.conditions.end(Condition::HIDDEN);
}

/// He whirls through them and cuts each once.
void whirl(const Cast& c) {
  Player& me = c.me;
  if (c.first) {
    show(me.main, BladeWhirl{me.id, 0.72, c.tier});
    hybrids::show_skin(me, me.position());
  }
  c.carry(0.06, 0.78, 13);
  if (c.t <= 0.06 || c.t >= 0.82) return;
  for (const Ref<Fighter>& foe : c.foes(1.7)) {
    auto& cut = c.met();
    if (!foe || contains(cut, foe)) continue;
    cut.push_back(foe);
    const vec3 at = foe->position();
    const i64 damage = me.melee->harm(c.row.mult * c.power);
    foe->take_damage(damage, &me);
    hybrids::skill_struck(me, {{foe, damage}}, at, 1.7);
    show(me.main, Sparks{at + vec3(0, 0.6f, 0), c.tier >= 2});
    if (!foe) continue;
    foe->reel(0.7 + 0.2 * c.tier);
    if (me.conditions.on(Condition::VENOM)) me.melee->envenom(*foe, me.melee->harm(c.row.mult));
  }
}

void hide(const Cast& c) {
  Player& me = c.me;
  me.conditions.put(Condition::HIDDEN, c.row.seconds + c.tier);
  for (Monster& m : me.main.monsters) if (m.target == &me && m.alive()) m.lose(me);
  show(me.main, Vanished{me.position(), c.tier});
}

void behind(const Cast& c) {
  Player& me = c.me;
  if (c.first) {
    c.was_hidden() = me.conditions.on(Condition::HIDDEN);
    show(me.main, ShadowStepped{me.id, me.position(), c.to(), c.tier});
    show(me.main, Vanished{me.position(), c.tier});
    me.put(c.to());
    keep_in(me.main.world, me.motion, me.gait());
    if (const Fighter* foe = c.aim()) me.face(foe->position());
  }
  Fighter* foe = c.aim();
  if (!c.now || !foe || !me.melee->can_harm(*foe)) return;
  const Ref<Fighter> whom = foe;
  const vec3 at = foe->position();
  me.conditions.end(Condition::HIDDEN);
  me.melee->heavy_now = c.was_hidden();
  foe->take_damage(me.melee->harm(c.row.mult * c.power * (c.was_hidden() ? 2 : 1)), &me);
  me.melee->heavy_now = false;
  if (whom && me.conditions.on(Condition::VENOM)) me.melee->envenom(*foe, me.melee->harm(c.row.mult));
  show(me.main, ShadowPierced{c.ahead(0.7), me.motion.facing, c.tier});
  show(me.main, Sparks{at + vec3(0, 0.6f, 0), true});
  show(me, HitStop{0.1});
  if (!c.was_hidden()) return;
  me.conditions.put(Condition::HIDDEN, 1 + 0.3 * c.tier);
  show_over(me, 2.3, "Din umbră!", SHADOW);
}

void clones(const Cast& c) {
  Player& me = c.me;
  const std::vector<Ref<Fighter>> prey = c.foes(c.row.aim + c.tier);
  if (prey.empty()) return;
  const int count = 3 + c.tier;
  ShadowClones told{me.id, {}, c.tier};
  const auto strike = [&](Fighter& foe, double in, double mult) {
    c.skills.in_flight.push_back({in, foe, true, foe.position(), 0, me.melee->harm(mult * c.power), "shadow", Affliction::NONE, c.tier});
  };
  for (int i = 0; i < count; ++i) {
    Fighter& foe = *prey[size_t(i) % prey.size()];
    const double angle = me.motion.facing + PI + (i - 1) * TAU / count;
    const vec3 at = floor_at(me.main, foe.position() + facing_of(angle));
    told.clones.push_back({at, facing(foe.position() - at)});
    for (int k = 0; k < 3; ++k) {
      const double in = 0.28 + 0.3 * k + 0.05 * i;
      strike(foe, in, c.row.mult);
      for (const Ref<Fighter>& other : prey) {
        if (other.get() != &foe && distance(other->position(), foe.position()) <= 1.6) strike(*other, in, 0.5 * c.row.mult);
      }
    }
  }
  show(me.main, told);
}

void cloud(const Cast& c) {
  const double radius = c.row.radius + 0.4 * c.tier, seconds = c.row.seconds + c.tier;
  c.skills.clouds.push_back({c.to(), radius, seconds, 0.3, std::max<i64>(1, c.me.melee->harm(c.row.mult * c.power)), c.tier});
  show(c.me.main, Missile{"venom_vial", c.me.position() + vec3(0, 1.5f, 0), c.to() + vec3(0, 0.3f, 0), 0.35, c.tier});
  show(c.me.main, VenomCloudLaid{c.to(), radius, seconds, c.tier});
}

/// All that poison and fire would still do to them, at once.
void detonate(const Cast& c) {
  Player& me = c.me;
  int burst = 0;
  for (const Ref<Fighter>& foe : c.foes(c.row.radius + c.tier)) {
    if (!foe) continue;
    Conditions::Row& poison = foe->conditions[Condition::POISONED];
    if (poison.left <= 0 || poison.power <= 0) continue;
    const i64 harm = whole(poison.power * poison.left * c.row.mult * c.power);
    const vec3 at = foe->position();
    poison.left = poison.power = 0;
    me.melee->heavy_now = true;
    foe->take_damage(std::max<i64>(1, harm), &me);
    me.melee->heavy_now = false;
    show(me.main, VenomBurst{at, c.tier});
    ++burst;
  }
  show(me.main, VenomBurst{me.position(), c.tier});
  show_over(me, 2.3, burst ? phrase("Explozia de venin! (%d)", burst) : "Niciun dușman otrăvit aproape", SHADOW);
}
}  // namespace

void assassin_skill(const Cast& c) {
  const std::string_view kind = c.row.kind;
  if (kind == "leap") leap(c);
  if (kind == "slide") whirl(c);
  if (kind == "behind") behind(c);
  if (!c.now) return;
  if (kind == "stealth") hide(c);
  if (kind == "clones") clones(c);
  if (kind == "cloud") cloud(c);
  if (kind == "detonate") detonate(c);
  if (kind != "poison") return;
  c.me.conditions.put(Condition::VENOM, c.row.seconds + 3 * c.tier, 0.12 + 0.004 * double(c.me.growth.sk_lv[size_t(c.slot)] - 1));
  show_over(c.me, 2.3, "Lame otrăvite!", Color(0.5, 1, 0.4));
  show(c.me.main, VenomOnBlades{c.me.position(), c.tier});
}
