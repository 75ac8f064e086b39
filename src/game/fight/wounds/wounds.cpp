#include "game/fight/wounds/wounds.h"
#include "engine/base/switches.h"
#include "game/fight/effects/blows.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/felled.h"
#include "game/people/player/arrival.h"
#include "game/people/player/numbers.h"

namespace {
const Switch SWITCH{"--pvpk=1", "so much of a blow counts between players (0.4)"};
constexpr Color STEEL{0.6, 0.85, 1}, PALE{0.75, 0.9, 1}, RED{1, 0.35, 0.3}, GREEN{0.45, 0.95, 0.35}, FIRE{1, 0.6, 0.2};
constexpr double BETWEEN_PLAYERS = 0.4;  // so much of their blows counts

vec3 before_shield(const Player& p) { return p.position() + facing_of(p.motion.facing) * 0.45 + vec3(0, 1.2f, 0); }

/// Whether his shield, or the bastion, is between him and who strikes.
bool from_ahead(const Player& p, const Fighter& from) {
  const dvec2 way(from.position().x - p.position().x, from.position().z - p.position().z);
  return length(way) < 0.05 || std::abs(turn_to(p.motion.facing, std::atan2(way.x, way.y))) < BLOCK_ARC;
}

/// One of the pieces that cover him wears, by chance.
void wear_some(Player& p) {
  std::vector<std::string> worn;
  for (const char* slot : {"helmet", "armour", "gloves", "boots"}) if (p.bag.equip.contains(slot)) worn.push_back(slot);
  if (!worn.empty()) gear::wear(p, worn[size_t(p.main.chance.whole(0, i64(worn.size()) - 1))], 10);
}

/// Where he comes back.
vec3 return_place(const Player& p) {
  Main& main = p.main;
  if (const auto at = main.fights->rises_at.first(p)) return *at;
  if (const auto at = arrival_of_land(main.world.ground, p.position())) return *at;
  return arrival(main, main.chance.whole(0, Village::SPAWNS - 1));
}

Task<> rise_again(Ref<Player> who) {
  co_await after(4);
  if (!who || !who->dead) co_return;
  Player& p = *who;
  p.put(return_place(p));
  p.hp = p.max_hp;
  p.dead = false;
  p.play_anew("idle");
}
}  // namespace

bool Wounds::untouched() const { return me.conditions.on(Condition::UNTOUCHABLE) || me.main.clock < me.shelter_until; }

/// A blow on its way to him. Whatever stops a part of it leaves less.
struct Wounds::Blow {
  i64 damage;
  Fighter* from;           // nobody, or he fell by what came back to him
  Player* foe;             // the same, when another player strikes
  Ref<Fighter> warder{};   // whose ward took so much of it, and which part that is
  i64 warded = 0;
  double ward = 0;
  bool blocked = false;
};

bool Wounds::take(i64 damage, Fighter* from) {
  Player* striker = from ? from->player() : nullptr;
  Blow b{damage, from, striker == &me ? nullptr : striker};
  if (damage < 0 || !me.alive() || (b.foe && !me.main.fights->may_strike(*b.foe, me))) return false;
  for (Player* p : {&me, striker}) if (p) me.main.fights->attacked(*p);
  if (untouched()) return false;
  feel(b);
  ward(b);
  b.damage = std::max<i64>(1, nearest(scaled(me, Number::TAKEN, double(b.damage))));
  if (answer(b)) return false;
  const bool ahead = from && from_ahead(me, *from);
  if (ahead) throw_back(b);
  if (ahead && parries(b)) return false;
  if (!b.blocked && b.from && me.main.chance.real() < me.growth.dodge_chance()) {
    show_over(me, 2, "Eschivă", PALE);
    return false;
  }
  b.damage = std::max(std::max<i64>(1, whole(double(b.damage) * 0.1)), b.damage - me.gear.def_bonus);
  wear(b);
  if (b.foe && beaten(b)) return true;
  b.damage = gear::incoming(me, b.damage, b.from);
  credit(b);
  suffer(b);
  return true;
}

/// It reached him, whatever it does: others hear of it, and may halve it.
void Wounds::feel(Blow& b) {
  me.hurt_at = me.main.clock;
  halved = false;
  me.main.fights->hurt(me, b.from);
  if (halved) b.damage = std::max<i64>(1, b.damage / 2);
  if (!me.mount.empty() && me.mount != "mbear") me.get_off();
}

void Wounds::ward(Blow& b) const {
  const Conditions& on = me.conditions;
  b.warder = on[Condition::WARDED].from;
  b.ward = on.on(Condition::WARDED) ? on.power(Condition::WARDED) : 0;
  if (b.ward <= 0) return;
  const i64 passes = whole(double(b.damage) * (1 - b.ward));
  b.warded = b.damage - passes;
  b.damage = passes;
}

/// The steel answer catches the first blow, and remembers whose it was.
bool Wounds::answer(const Blow& b) {
  if (!me.conditions.on(Condition::WATCH) || !b.from || caught) return false;
  caught = true;
  countered = b.from;
  me.conditions.end(Condition::WATCH);
  show_over(me, 2.2, "Răspuns!", STEEL);
  show(me.main, Blocked{before_shield(me)});
  return true;
}

/// The bastion: a part of it comes back to who strikes.
void Wounds::throw_back(Blow& b) const {
  if (!me.conditions.on(Condition::BASTION)) return;
  const Ref<Fighter> striker = b.from;
  if (!b.foe) b.from->take_damage(std::max<i64>(1, whole(double(b.damage) * (0.45 + 0.05 * me.growth.tier(4)))), &me);
  if (!striker) b.from = nullptr;
  b.damage = std::max<i64>(1, whole(double(b.damage) * BASTION_PASSES));
  show(me.main, Blocked{before_shield(me)});
}

/// A raised guard lets a part of it through; just in time it lets nothing through, and true is the answer.
bool Wounds::parries(Blow& b) {
  if (!blocking || !b.from) return false;
  if (block_t <= me.growth.parry_window()) {
    parry(*b.from);
    return true;
  }
  b.damage = whole(double(b.damage) * (me.bag.equip.contains("shield") ? BLOCK_SHIELD : BLOCK_SWORD));
  b.blocked = true;
  show(me.main, Blocked{before_shield(me)});
  shot_log(me, phrase("blocked, %d gets through", b.damage));
  return false;
}

void Wounds::wear(const Blow& b) const {
  if (!b.blocked) me.melee->combo = 0;
  if (b.blocked) gear::wear(me, "shield", 20);
  else wear_some(me);
}

/// Between players less of it counts, and in a duel nobody dies: true when it has just been decided.
bool Wounds::beaten(Blow& b) const {
  b.damage = std::max<i64>(1, whole(double(b.damage) * me.main.args.real("--pvpk=", BETWEEN_PLAYERS)));
  if (b.damage < me.hp || !me.main.fights->beaten.first(me, *b.foe)) return false;
  show_over(me, 2, phrase("-%d", b.damage), RED);
  return true;
}

/// To whoever kept some of it from him.
void Wounds::credit(const Blow& b) {
  Player* warder = b.warder ? b.warder->player() : nullptr;
  me.main.fights->credit.defend(me, b.from, std::min(me.hp, b.damage), b.warded, warder);
  if (b.warded <= 0) return;
  if (b.from && me.main.clock - ward_shown > 0.3) {
    ward_shown = me.main.clock;
    show(me.main, WardHit{me.id, b.from->position()});
  }
  if (warder) warder->skills->gather_light(whole(double(b.damage) * b.ward / std::max(0.05, 1 - b.ward)));
}

void Wounds::suffer(const Blow& b) {
  lose(std::min(me.hp, b.damage), b.from);
  remember(b);
  gear::wounded(me, b.from);
  if (me.hp == 0) rescue();
  since_hurt = 0;
  show_over(me, 2, phrase("-%d", b.damage), RED);
  show(me, PlaySound{"hurt"});
  show(me, Shake{0.07});
  if (me.hp == 0) {
    die(b.from);
  } else if (!b.blocked && !me.melee->attacking && me.skills->under_way < 0 && !me.moves.now) {
    me.stagger = 0.3;
    me.play_anew("hit", 1.6);
  }
}

void Wounds::remember(const Blow& b) {
  log.push_back({me.main.clock, b.from ? b.from->title() : "", b.from ? b.from->current : "", b.damage});
  if (log.size() > 40) log.pop_front();
  if (const Monster* m = b.from ? b.from->monster() : nullptr) {
    auto& [sum, blows] = kinds[m->kind->key];
    sum += b.damage;
    ++blows;
  }
}

void Wounds::lose(i64 life, const Fighter* to) {
  me.hp -= life;
  if (const Player* rival = to ? to->player() : nullptr) rivals[rival->id] += life;
}

/// What keeps him from falling at the last moment.
void Wounds::rescue() {
  Conditions& on = me.conditions;
  if (on.on(Condition::SAVED)) {
    me.hp = 1;
  } else if (on.on(Condition::ASH)) {
    const double power = on.power(Condition::ASH);
    on.end(Condition::ASH);
    me.hp = std::max<i64>(1, whole(ASH_RISES * double(me.max_hp)));
    on.lengthen(Condition::UNTOUCHABLE, 1);
    show(me.main, Reborn{me.id, me.position()});
    show_over(me, 2.4, "Renaștere!", FIRE);
    missiles::burst_hits(me, me.position(), 6, me.melee->harm(3 * power), "fire", Affliction::BURN, 2);
  }
}

void Wounds::parry(Fighter& from) {
  const dvec3 way = me.way_to(from.position());
  me.main.fights->credit.withstood(from, me, 0);
  from.reel(1.1);
  from.push((length(way) < 0.05 ? dvec3(facing_of(me.motion.facing)) : way / length(way)) * 7.0);
  me.conditions.put(Condition::RIPOSTE, 2.5);
  since_hurt = 0;
  shot_log(me, "parried");
  show_over(me, 2.1, "Parare!", STEEL);
  show(me.main, Parried{before_shield(me)});
  show(me, PlaySound{"hit"});
  show(me, Shake{0.2});
  show(me, HitStop{0.1});
}

void Wounds::afflict(Affliction what, double seconds, i64 damage, Fighter* from) {
  const Player* foe = from ? from->player() : nullptr;
  if (!me.alive() || untouched() || (foe && foe != &me && !me.main.fights->may_strike(*foe, me))) return;
  const i64 bite = std::max<i64>(1, whole(double(damage) * 0.4));
  switch (what) {
    case Affliction::CHILL:
    case Affliction::FREEZE: chill(seconds, from); break;
    case Affliction::ROOT: lay(Condition::ROOTED, seconds, from); break;
    case Affliction::STUN:
    case Affliction::DAZE: lay(Condition::STUNNED, std::min(seconds, 2.0), from); break;
    case Affliction::POISON:
    case Affliction::BURN: poison(bite, std::max<i64>(1, whole(seconds)), from); break;
    case Affliction::VIRUS: poison(bite, 4, from); break;
    case Affliction::NONE: break;
  }
}
void Wounds::lay(Condition what, double seconds, Fighter* from) {
  Conditions::Row& row = me.conditions[what];
  if (seconds > row.left) row.left = seconds, row.from = from;
}
void Wounds::poison(i64 damage, i64 seconds, Fighter* from) {
  lay(Condition::POISONED, double(seconds), from);
  double& bite = me.conditions[Condition::POISONED].power;
  bite = std::max({bite, 1.0, double(damage)});
}
void Wounds::chill(double seconds, Fighter* from) { lay(Condition::CHILLED, seconds, from); }

void Wounds::run(double dt) {
  me.conditions.run({Condition::CHILLED, Condition::STUNNED, Condition::ROOTED}, dt);
  Conditions::Row& poison = me.conditions[Condition::POISONED];
  if (poison.left <= 0) return;
  poison_clock += dt;
  if (poison_clock < 1) return;
  poison_clock -= 1;
  poison.left = std::max(0.0, poison.left - 1);
  lose(std::min(me.hp - 1, whole(poison.power)), poison.from);
  show_over(me, 2, phrase("-%d", whole(poison.power)), GREEN);
  if (poison.left == 0) poison.power = 0;
}

void Wounds::die(Fighter* by) {
  if (me.dead) return;
  me.dead = true;
  me.main.fights->player_fell(me, by);
  show(me, !by ? Felled() : by->player() ? Felled{by->player()->label, true} : Felled{by->title()});
  me.melee->stop();
  me.moves.now = nullptr;
  me.skills->under_way = -1;
  me.skills->shots.drop();
  me.skills->lose_light();
  me.motion.body.velocity = dvec3(0);
  me.play_anew("death");
  me.main.tasks.run(rise_again(me));
}

// ---- as a fighter
void Player::take_damage(i64 damage, Fighter* from) { wounds->take(damage, from); }
void Player::afflict(Affliction what, double seconds, i64 damage, Fighter* from) { wounds->afflict(what, seconds, damage, from); }
void Player::stack_poison(i64 damage, double seconds, Fighter* from) { wounds->afflict(Affliction::POISON, seconds, damage, from); }
