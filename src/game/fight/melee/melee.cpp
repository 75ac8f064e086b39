#include "game/fight/melee/melee.h"
#include "engine/base/log.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/hybrids/hybrids.h"
#include "game/fight/melee/moves.h"
#include "game/fight/melee/styles.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/skills.h"
#include "game/fight/skills/subclasses.h"
#include "game/people/player/numbers.h"
#include "game/people/player/perks.h"

namespace {
constexpr double LUNGE = 3;           // metres a second, toward his foe before the blow lands
constexpr Color STEEL{0.6, 0.85, 1}, SHADOW{0.75, 0.6, 1}, GOLD{1, 0.85, 0.3};

double angle(const dvec3& a, const dvec3& b) { return std::abs(turn_to(std::atan2(a.x, a.z), std::atan2(b.x, b.z))); }
/// What his arm, level and things give to a blow, before anything multiplies it.
double raw_harm(const Player& p) { return double(p.main.chance.whole(30, 46)) + 4 * double(p.level) + double(p.gear.atk_bonus) + p.growth.harm(); }
}  // namespace

// ---- the chain

void Melee::turn_to_foe(double reach) { if (Fighter* foe = nearest(reach)) me.face(foe->position()); }

void Melee::start_attack() {
  me.main.fights->attacked(me);
  attacking = true;
  t = 0;
  hit_done = false;
  if (blow == 0) {
    timed = 0;
    first_click = me.in.clicks;
    ends = nullptr;
    style = &blade_style(me.bag);
  }
  const bool on_time = in_time && !spoiled && blow > 0;  // a chain's first blow owes nothing to an older click
  timed += on_time;
  chain_rate = on_time ? QUICK_RATE : 1;
  in_time = spoiled = cued = false;
  turn_to_foe(4);
  me.play_anew(style->blows[size_t(blow)].anim, ATTACK_RATE * style->rate * chain_rate);
}

void Melee::stop() {
  attacking = false;
  blow = 0;
}
void Melee::falter() {
  attacking = false;
  ends = nullptr;
}

bool Melee::step(double dt, bool clicked) {
  const BladeStyle::Blow& now = style->blows[size_t(blow)];
  const int last = int(style->blows.size()) - 1;
  t += dt * ATTACK_RATE * style->rate * chain_rate * (me.conditions.on(Condition::FRENZY) ? 1 + FRENZY_QUICKER : 1);

  if (blow < last) {
    const double width = style->timing * me.growth.timing_k(), opens = now.chain - TIMING_BEFORE * width, closes = now.chain + TIMING_AFTER * width;
    if (t >= opens && !cued) {
      cued = true;
      show(me, Cue{me.id});
    }
    if (clicked && t < opens) spoiled = true;
    else if (clicked && t <= closes) in_time = true;
  }

  me.stand();
  if (!hit_done) {
    if (Fighter* foe = nearest(4)) {
      me.face(foe->position());
      if (level_distance(foe->position(), me.position()) > 1.25) {
        const dvec3 way = me.ahead() * LUNGE;
        me.motion.body.velocity.x = way.x;
        me.motion.body.velocity.z = way.z;
      }
    }
    if (t >= now.hit) {
      hit_done = true;
      if (blow == last && timed == last) final_blow(now);
      else strike({now.harm, Strike::REACH + now.reach, Strike::ARC + now.arc, now.knock, now.harm >= 2});
    }
  }

  // Who clicks faster than his blade has asked for the chain's end with his third click: it comes as soon as the second blow has landed.
  const bool may_end = blow == 1 ? hit_done : blow == 2 && !hit_done && t < 0.25, hasty = blow < 2 && me.in.clicks >= first_click + 2;
  if (clicked && (may_end || hasty)) if (const char* move = moves::chain_end(me)) ends = move;
  if (me.conditions.on(Condition::ROOTED)) ends = nullptr;  // no move carries him off
  const bool asked = ends;
  if (may_end && asked && moves::begin(me, std::exchange(ends, nullptr))) return true;

  if (t >= now.chain && hit_done && (me.in.attack || in_time || asked) && !me.skills->shots.ranged()) {
    blow = blow == last ? 0 : blow + 1;
    start_attack();
  } else if (t >= now.end - 0.05) {
    stop();
    me.current.clear();
  }
  return false;
}

void Melee::final_blow(const BladeStyle::Blow& now) {
  const double k = me.growth.final_k();
  strike({FINAL_MULT * now.harm * k, Strike::REACH + now.reach + 0.3, Strike::ARC + now.arc + 0.3, std::max(FINAL_KNOCK, now.knock) * k, true, true});
  me.conditions.put(Condition::FINAL, FINAL_KEEP);
  if (me.growth.path == "furie") twin_in = 0.25;
  say("SERVER t=%.0f %s: a final blow (combo %d)", me.main.clock, me.label, combo);
  show_over(me, 2.3, "Lovitură de final!", STEEL);
  show(me.main, FinalBlow{me.id, me.position() + vec3(me.ahead() * 1.3) + vec3(0, 0.9f, 0)});
}

void Melee::count_down(double dt) {
  combo_t += dt;
  if (combo_t > COMBO_KEEP) combo = 0;
}

void Melee::run_twin(double dt) {
  if (twin_in < 0) return;
  twin_in -= dt;
  if (twin_in >= 0 || me.dead) return;
  show(me.main, TwinCut{me.id});
  strike({FINAL_MULT * 0.6 * me.growth.final_k(), Strike::REACH + 0.6, Strike::ARC + 0.4, 10, true, true});
  me.heal(whole(double(me.max_hp) * 0.08));
}

// ---- strikes

bool Melee::breaks_guards() const { return heavy_now || (me.moves.now && me.skills->under_way < 0); }

void Melee::strike(Strike s) {
  heavy_now = s.final;
  deal(s);
  heavy_now = false;
}

void Melee::deal(Strike s) {
  Main& main = me.main;
  Conditions& on = me.conditions;
  const bool from_shadow = on.on(Condition::HIDDEN), riposte = on.on(Condition::RIPOSTE), frenzy = on.on(Condition::FRENZY);
  if (on.on(Condition::WAR_CRY)) s.mult *= on.power(Condition::WAR_CRY);
  if (riposte) s.mult *= 2;
  if (frenzy && 2 * me.hp < me.max_hp) s.mult *= 1 + FRENZY_HARDER;
  s.mult *= 1 + std::min(COMBO_MAX_BONUS, double(combo) * 0.01);
  if (me.race == "noapte" && main.night() > 0.5) s.mult *= 1.1;
  if (from_shadow) {
    s.mult *= 3;
    on.end(Condition::HIDDEN);
  }

  const dvec3 forward = me.ahead();
  std::vector<hybrids::Struck> met;
  each_foe(s.reach, [&](Fighter& foe) {
    if (!foe.alive()) return;
    const dvec3 way = me.way_to(foe.position());
    const double far = length(way);
    if (far >= s.reach || (far >= 0.9 && angle(forward, way) >= s.arc)) return;
    const Ref<Fighter> whom = foe;
    const vec3 at = foe.position() + vec3(0, 0.55f, 0);
    const i64 damage = whole(raw_harm(me) * s.mult * bonus_k());
    foe.take_damage(damage, &me);
    met.push_back({whom, damage});
    show(main, Sparks{at, true});
    if (!whom) return;
    envenom(foe, damage);
    if (me.growth.path == "zid" && me.moves.is_shield_move()) foe.afflict(Affliction::STUN, 1.5, 0, &me);
    if (me.growth.path == "otrava" && (me.moves.now || s.final)) foe.stack_poison(std::max<i64>(1, whole(double(damage) * 0.12)), 5, &me);
    foe.push((far < 0.05 ? forward : way / far) * s.knock);
  });
  hybrids::skill_struck(me, met, me.position() + vec3(forward * 1.3), s.reach);
  if (met.empty()) return;

  ++combo;
  combo_t = 0;
  gear::wear(me, "weapon", 60);
  i64 dealt = 0;
  for (const hybrids::Struck& m : met) dealt += m.damage;
  if (frenzy && dealt > 0) me.heal(dealt / 4);
  if (from_shadow) show_over(me, 2.3, "Din umbră!", SHADOW);
  if (riposte) {
    on.end(Condition::RIPOSTE);
    show_over(me, 2.3, "Contraatac!", STEEL);
  }
  if (me.skills->under_way < 0) for (size_t i = 0; i < std::min<size_t>(3, met.size()); ++i) hybrids::plain_blow(me, met[i].who, met[i].damage);
  const bool heavy = s.heavy || from_shadow || riposte;
  show(me, PlaySound{"hit"});
  show(me, Shake{heavy ? 0.38 : 0.22});
  show(me, HitStop{heavy ? 0.13 : 0.08});
}

double Melee::bonus_k() {
  const Conditions& on = me.conditions;
  const double totem = on.on(Condition::TOTEM) ? 1 + on.power(Condition::TOTEM) : 1, pact = on.on(Condition::REAPING) ? 1 + PACT_HARM : 1;
  const double k = (1 + me.gear.bonus('a') / 100) * totem * pact;
  const double chance = raised(me, Number::CRITICAL, me.gear.bonus('c'));
  if (chance <= 0 || me.main.chance.real(0, 100) >= chance) return k;
  show_over(me, 2.6, "Critic!", GOLD);
  return k * 1.8;
}
double Melee::against_chiefs() const { return raised(me, Number::CHIEFS, me.gear.bonus('b')) + (has_perk(me, "vanator") ? 12 : 0); }

void Melee::envenom(Fighter& foe, i64 damage) {
  if (me.conditions.on(Condition::VENOM)) foe.afflict(Affliction::POISON, 5, whole(double(damage) * me.conditions.power(Condition::VENOM)), &me);
}

i64 Melee::harm(double mult) {
  const double base = raw_harm(me);
  const double cry = me.conditions.on(Condition::WAR_CRY) ? me.conditions.power(Condition::WAR_CRY) : 1;
  return whole(scaled(me, Number::HARM, base * mult * find_class(me.klass)->harm * cry * bonus_k()));
}

// ---- his foes

bool Melee::can_harm(const Fighter& foe) const {
  if (!foe.alive()) return false;
  const Player* other = foe.player();
  return !other || me.main.fights->may_strike(me, *other);
}

void Melee::each_foe(const vec3& about, double reach, const std::function<void(Fighter&)>& visit) {
  std::vector<Ref<Fighter>> near;  // a blow may kill, and a death raise somebody new
  me.main.monsters_near(about, reach, [&](Monster& m) { near.push_back(m); });
  std::sort(near.begin(), near.end(), [](const Ref<Fighter>& a, const Ref<Fighter>& b) { return a->monster()->number < b->monster()->number; });
  std::vector<Player*> enemies;
  me.main.fights->enemies(me, enemies);
  for (Player* p : enemies) near.push_back(p);
  for (const Ref<Fighter>& foe : near) if (foe && !me.main.fights->walled_off(foe->position(), me.position())) visit(*foe);
}
void Melee::each_foe(double reach, const std::function<void(Fighter&)>& visit) { each_foe(me.position(), reach, visit); }

Fighter* Melee::picked() {
  if (Fighter* t = me.target; t && (!t->alive() || me.main.fights->walled_off(t->position(), me.position()))) me.target = nullptr;
  return me.target;
}

Fighter* Melee::nearest(double reach) {
  if (Fighter* t = picked(); t && distance(t->position(), me.position()) < reach) return t;
  Fighter* best = nullptr;
  const auto look = [&](Fighter& f) {
    const double d = distance(f.position(), me.position());
    if (d >= reach || !f.alive() || me.main.fights->walled_off(f.position(), me.position())) return;
    best = &f;
    reach = d;
  };
  me.main.monsters_near(me.position(), reach, look);
  std::vector<Player*> enemies;
  me.main.fights->enemies(me, enemies);
  for (Player* p : enemies) look(*p);
  return best;
}
