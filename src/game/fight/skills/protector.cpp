// The protector's skills: what he heals becomes light that strikes.
#include "engine/base/contains.h"
#include "game/fight/credit/gains.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

namespace {
constexpr Color GREEN{0.45, 1, 0.5};
/// What really came back to him counts for who healed him, and becomes light.
void restore(const Cast& c, Player& whom, i64 amount) {
  const i64 missing = std::min(amount, whom.max_hp - whom.hp);
  whom.heal(amount);
  c.me.main.fights->credit.heal(&c.me, whom, missing);
  c.skills.gather_light(missing);
}

void heal(const Cast& c) {
  for (Player* p : c.allies(c.row.radius * (1 + 0.1 * c.tier))) {
    const i64 amount = whole(double(p->max_hp) * c.row.part * (1 + 0.02 * double(c.me.growth.sk_lv[size_t(c.slot)] - 1)));
    restore(c, *p, amount);
    p->conditions.end(Condition::POISONED);
    if (c.tier >= 2) p->energy = std::min(ENERGY_MAX, p->energy + 10 * c.tier);
    show_over(*p, 2.2, phrase("+%d", amount), GREEN);
    show(c.me.main, Healed{p->position(), c.tier});
  }
}

void ward(const Cast& c) {
  const double seconds = c.row.seconds + 2 * c.tier, part = std::min(0.65, c.row.part + 0.007 * double(c.me.growth.sk_lv[size_t(c.slot)] - 1));
  for (Player* p : c.allies(c.row.radius * (1 + 0.1 * c.tier))) {
    p->conditions.put(Condition::WARDED, seconds, part, c.me);
    show(c.me.main, Warded{p->position(), c.tier, p->id, seconds});
  }
  show_over(c.me, 2.3, "Scutul luminii!", Color(0.7, 0.88, 1));
}

void cross(const Cast& c) {
  Player& me = c.me;
  const double reach = c.row.radius + 0.5 * c.tier;
  const vec3 ahead = c.forward(), aside(ahead.z, 0, -ahead.x);
  std::vector<Ref<Fighter>> struck;
  me.melee->each_foe(reach + 1, [&](Fighter& f) {
    const vec3 off = f.position() - me.position();
    const double along = std::abs(dot(off, ahead)), across = std::abs(dot(off, aside));
    if (f.alive() && ((along < reach && across < 1) || (across < reach && along < 1) || std::hypot(along, across) < 2)) struck.push_back(f);
  });
  const HolyCross told{floor_at(me.main, me.position()), me.motion.facing, reach, c.tier, places(struck)};
  std::vector<hybrids::Struck> dealt;
  for (const Ref<Fighter>& foe : struck) {
    if (!foe) continue;
    dealt.push_back({foe, me.melee->harm(c.row.mult * c.power)});
    foe->take_damage(dealt.back().damage, &me);
    if (foe) foe->afflict(Affliction::STUN, 1.5 + 0.1 * c.tier, 0, &me);
  }
  Fighter* nearest = nullptr;
  for (const Ref<Fighter>& foe : struck)
    if (foe && foe->alive() && (!nearest || distance(foe->position(), me.position()) < distance(nearest->position(), me.position()))) nearest = foe;
  if (nearest) c.skills.spend_light(*nearest);
  hybrids::skill_struck(me, dealt, me.position(), reach);
  show(me.main, told);
  show(me, Shake{0.3});
}

/// Burns one after another; with an ally bound, whoever stands between them.
void beam(const Cast& c) {
  Player& me = c.me;
  const int burns = c.tier >= 2 ? 5 : 4, burn = c.done() - 1;  // the first comes with its moment
  if (burn < 0 || burn >= burns || c.t < c.row.at + 0.3 * burn) return;
  ++c.done();
  if (burn == 0) {
    const Fighter* foe = c.picked(14 + c.tier);
    Player* ally = beam_ally(me, c.row.aim);
    c.aim() = ally;
    const Fighter* at = ally ? ally : foe;
    if (at && level_distance(at->position(), me.position()) > 0.1) me.face(at->position());
    c.way() = me.motion.facing;
  }
  Player* ally = c.aim() ? c.aim()->player() : nullptr;
  if (ally && ally->alive()) me.face(ally->position());
  else ally = nullptr;
  const vec3 end = ally ? ally->position() : me.position() + facing_of(c.way()) * (14 + c.tier);
  std::vector<std::pair<double, Ref<Fighter>>> line;
  me.melee->each_foe(16 + c.tier, [&](Fighter& f) {
    const double along = along_line(f.position(), me.position(), end, 1 + 0.1 * c.tier);
    if (along >= 0 && f.alive()) line.push_back({along, f});
  });
  std::stable_sort(line.begin(), line.end(), [](auto& a, auto& b) { return a.first < b.first; });
  HolyBeam told{me.id, end, ally ? ally->id : -1, burn, burns, c.tier, {}};
  std::vector<hybrids::Struck> dealt;
  for (auto& [along, foe] : line) {
    if (!foe) continue;
    told.struck.push_back(foe->position());
    dealt.push_back({foe, me.melee->harm(c.row.mult * c.power)});
    foe->take_damage(dealt.back().damage, &me);
  }
  if (burn == 0) hybrids::skill_struck(me, dealt, (me.position() + end) * 0.5f, distance(me.position(), end) / 2);
  if (burn == 0)
    for (auto& [along, foe] : line)
      if (foe && foe->alive()) {
        c.skills.spend_light(*foe);
        break;
      }
  if (ally) restore(c, *ally, whole(double(ally->max_hp) * 0.03 * (1 + 0.1 * c.tier)));
  else if (!line.empty()) restore(c, me, whole(double(me.max_hp) * 0.015 * double(std::min<size_t>(2, line.size()))));
  show(me.main, told);
}

void hammer(const Cast& c) {
  Player& me = c.me;
  if (c.first) {
    c.aim() = c.picked(c.row.aim);
    show(me.main, HammerFalls{floor_at(me.main, c.aim() ? c.aim()->position() : c.ahead(4)), c.row.at, c.tier});
  }
  if (!c.now) return;
  const vec3 centre = c.aim() ? c.aim()->position() : c.ahead(4);
  const double radius = c.row.radius + 0.3 * c.tier;
  missiles::burst_round(me, centre, radius, c.row.mult * c.power, "holy", Affliction::NONE, c.tier);
  me.melee->each_foe(20, [&](Fighter& f) {
    if (f.alive() && level_distance(f.position(), centre) < radius) f.afflict(Affliction::STUN, c.row.hold + 0.2 * c.tier, 0, &me);
  });
  if (c.aim() && c.aim()->alive()) c.skills.spend_light(*c.aim());
  vec3 last = centre;
  std::vector<Ref<Fighter>> struck{c.aim()};
  for (int hop = 0; hop < 2; ++hop) {
    Fighter* next = nullptr;
    double least = 6 + 0.5 * c.tier;
    me.melee->each_foe(30, [&](Fighter& f) {
      const double far = distance(f.position(), last);
      if (!f.alive() || far >= least || contains(struck, Ref<Fighter>(f))) return;
      next = &f;
      least = far;
    });
    if (!next) return;
    const double in = 0.35 * (hop + 1);
    const i64 damage = me.melee->harm(c.row.mult * c.power * std::pow(c.row.part, hop + 1));
    c.skills.in_flight.push_back({in, *next, true, next->position(), 1.8, damage, "holy", Affliction::STUN, c.tier});
    show(me.main, HammerHops{last, next->position(), in, c.tier});
    struck.push_back(*next);
    last = next->position();
  }
}

void chains(const Cast& c) {
  Player& me = c.me;
  std::vector<Ref<Fighter>> held = c.foes(c.row.aim + c.tier);
  held.resize(std::min<size_t>(held.size(), 4));
  if (held.empty()) return;
  const double seconds = c.row.seconds + 0.3 * c.tier;
  const Chained told{me.id, places(held), seconds, c.tier};
  for (const Ref<Fighter>& foe : held) {
    if (!foe) continue;
    foe->afflict(Affliction::ROOT, seconds, 0, &me);
    foe->take_damage(me.melee->harm(c.row.mult * c.power), &me);
  }
  const i64 gives = whole(c.row.part * double(me.max_hp) * double(held.size()));
  me.heal(gives);
  show_over(me, 2.2, phrase("+%d", gives), GREEN);
  show(me.main, told);
}
}  // namespace

Player* beam_ally(Player& me, double reach) {
  Player* best = nullptr;
  int most = -1;
  double least = 2;
  me.main.players_near(me.position(), reach, [&](Player& p) {
    if (&p == &me || !p.alive() || !groups::allied(me, p) || distance(p.position(), me.position()) > reach) return;
    int between = 0;
    me.melee->each_foe(reach + 1, [&](Fighter& f) { between += f.alive() && along_line(f.position(), me.position(), p.position(), 1) >= 0; });
    const double life = double(p.hp) / double(p.max_hp);
    if ((between == 0 && life > 0.7) || between < most || (between == most && life >= least)) return;
    best = &p;
    most = between;
    least = life;
  });
  return best;
}

void protector_skill(const Cast& c) {
  const std::string_view kind = c.row.kind;
  if (kind == "beam") beam(c);
  if (kind == "hammer") hammer(c);
  if (!c.now) return;
  if (kind == "heal") heal(c);
  if (kind == "ward") ward(c);
  if (kind == "cross") cross(c);
  if (kind == "chains") chains(c);
  if (kind == "sanctuary") {
    const vec3 at = floor_at(c.me.main, c.me.position());
    const double seconds = c.row.seconds + c.tier;
    c.lay(GroundZone::SANCTUARY, at, c.row.radius + 0.5 * c.tier, seconds, 0.1);
    show(c.me.main, SanctuaryLaid{at, seconds, c.tier});
  }
  if (kind != "savior") return;
  for (Player* p : c.allies(c.row.radius + c.tier)) {
    p->conditions.put(Condition::SAVED, c.row.seconds + 0.5 * c.tier);
    show(c.me.main, Saved{p->id, c.row.seconds + 0.5 * c.tier, c.tier});
  }
}
