#include "game/fight/wounds/wounds.h"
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

bool Wounds::take(i64 damage, Fighter* from) {
  Main& main = me.main;
  Fights& fights = *main.fights;
  Player* foe = from ? from->player() : nullptr;
  const bool by_player = foe && foe != &me;
  if (damage < 0 || !me.alive() || (by_player && !fights.may_strike(*foe, me))) return false;
  for (Player* p : {&me, foe}) if (p) fights.attacked(*p);
  if (untouched()) return false;
  me.hurt_at = main.clock;
  halved = false;
  fights.hurt(me, from);
  if (halved) damage = std::max<i64>(1, damage / 2);
  if (!me.mount.empty() && me.mount != "mbear") me.get_off();

  Conditions& on = me.conditions;
  i64 warded = 0;
  const Ref<Fighter> warder = on[Condition::WARDED].from;
  const double ward = on.on(Condition::WARDED) ? on.power(Condition::WARDED) : 0;
  if (ward > 0) {
    const i64 passes = whole(double(damage) * (1 - ward));
    warded = damage - passes;
    damage = passes;
  }
  damage = std::max<i64>(1, nearest(scaled(me, Number::TAKEN, double(damage))));
  if (on.on(Condition::WATCH) && from && !caught) {
    caught = true;
    countered = from;
    on.end(Condition::WATCH);
    show_over(me, 2.2, "Răspuns!", STEEL);
    show(main, Blocked{before_shield(me)});
    return false;
  }
  const bool ahead = from && from_ahead(me, *from);
  if (on.on(Condition::BASTION) && ahead) {
    const Ref<Fighter> striker = from;
    if (!by_player) from->take_damage(std::max<i64>(1, whole(double(damage) * (0.45 + 0.05 * me.growth.tier(4)))), &me);
    if (!striker) from = nullptr;
    damage = std::max<i64>(1, whole(double(damage) * BASTION_PASSES));
    show(main, Blocked{before_shield(me)});
  }
  bool blocked = false;
  if (blocking && ahead && from) {
    if (block_t <= me.growth.parry_window()) {
      parry(*from);
      return false;
    }
    damage = whole(double(damage) * (me.bag.equip.contains("shield") ? BLOCK_SHIELD : BLOCK_SWORD));
    blocked = true;
    show(main, Blocked{before_shield(me)});
    shot_log(me, phrase("blocked, %d gets through", damage));
  }
  if (!blocked && from && main.chance.real() < me.growth.dodge_chance()) {
    show_over(me, 2, "Eschivă", PALE);
    return false;
  }
  damage = std::max(std::max<i64>(1, whole(double(damage) * 0.1)), damage - me.gear.def_bonus);
  if (!blocked) me.melee->combo = 0;
  if (blocked) gear::wear(me, "shield", 20);
  else wear_some(me);
  if (by_player) {
    damage = std::max<i64>(1, whole(double(damage) * main.args.real("--pvpk=", BETWEEN_PLAYERS)));
    if (damage >= me.hp && fights.beaten.first(me, *foe)) {
      show_over(me, 2, phrase("-%d", damage), RED);
      return true;
    }
  }
  damage = gear::incoming(me, damage, from);
  fights.credit.defend(me, from, std::min(me.hp, damage), warded, warder ? warder->player() : nullptr);
  if (warded > 0 && from && main.clock - ward_shown > 0.3) {
    ward_shown = main.clock;
    show(main, WardHit{me.id, from->position()});
  }
  if (warded > 0 && warder && warder->player()) warder->player()->skills->gather_light(whole(double(damage) * ward / std::max(0.05, 1 - ward)));

  lose(std::min(me.hp, damage), from);
  const std::string name = from ? from->title() : "";
  log.push_back({main.clock, name, from ? from->current : "", damage});
  if (log.size() > 40) log.pop_front();
  if (const Monster* m = from ? from->monster() : nullptr) {
    auto& [sum, blows] = kinds[m->kind->key];
    sum += damage;
    ++blows;
  }
  gear::wounded(me, from);
  if (me.hp == 0) rescue();
  since_hurt = 0;
  show_over(me, 2, phrase("-%d", damage), RED);
  show(me, PlaySound{"hurt"});
  show(me, Shake{0.07});
  if (me.hp == 0) {
    die(from);
  } else if (!blocked && !me.melee->attacking && me.skills->under_way < 0 && !me.moves.now) {
    me.stagger = 0.3;
    me.play_anew("hit", 1.6);
  }
  return true;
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
