#include "game/fight/skills/shots.h"
#include "engine/base/log.h"
#include "game/fight/credit/gains.h"
#include "game/fight/effects/blows.h"
#include "game/fight/melee/melee.h"
#include "game/fight/melee/styles.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/things/bag/report.h"

namespace {
const ShotRow& row(const Player& p) { return find_class(p.klass)->shot; }
/// What a hacker opened in it stays open longer.
void keep_open(Monster& m, double seconds) {
  if (m.conditions.on(Condition::EXPOSED)) m.conditions[Condition::EXPOSED].left += seconds;
  if (m.backdoor >= 0) m.conditions[Condition::CHARMED].left += seconds;
}
}  // namespace

bool Shots::ranged() {
  if (!row(me).anim) return false;
  if (me.klass != "hacker") return true;
  if (me.bag.mats["cd"] <= 0) return false;
  const Fighter* foe = me.target && me.target->alive() ? me.target.get() : me.melee->nearest(HACKERS_ARM);
  return !foe || distance(foe->position(), me.position()) > HACKERS_ARM;
}

void Shots::no_target(const std::string& text) {
  if (me.main.clock - told_at <= 1.5) return;
  told_at = me.main.clock;
  me.main.tell(me, text);
}

bool Shots::begin(bool said) {
  const ShotRow& r = row(me);
  if (const Fighter* picked = me.melee->picked()) {
    if (const double far = distance(picked->position(), me.position()); far >= r.reach) {
      if (said) no_target(phrase("Ținta aleasă e prea departe (%d m; bați până la %d m).", far, r.reach));
      return false;
    }
  }
  const Fighter* foe = me.melee->nearest(r.reach);
  if (!foe) {
    if (said) no_target("Nicio țintă în apropiere.");
    return false;
  }
  me.face(foe->position());
  if (me.main.clock > keep_until) count = 0;
  shooting = true;
  gone = timed = spoiled = cued = false;
  t = 0;
  rate = count > 0 ? QUICK_RATE : 1;
  show(me, Rhythm{me.id, count});
  me.play_anew(r.anim, r.rate * rate);
  return true;
}

void Shots::step(double dt, bool clicked) {
  const ShotRow& r = row(me);
  const double length = r.length / rate, window = length - SHOT_WINDOW * me.growth.timing_k();
  t += dt;
  me.stand();
  Fighter* foe = me.melee->nearest(r.reach + 2);
  if (!gone && foe) me.face(foe->position());
  if (!gone && t >= r.release / rate) {
    gone = true;
    if (foe) release(*foe);
  }
  if (t >= window && !cued) {
    cued = true;
    show(me, Cue{me.id});
  }
  if (clicked) (t >= window ? timed : spoiled) = true;
  const bool walks = glm::length(me.in.direction) > 0.3 && !me.conditions.on(Condition::ROOTED);
  if (gone && walks) {
    drop();
  } else if (t >= length) {
    shooting = false;
    if (!timed || spoiled) {
      count = 0;
      return;
    }
    ++count;
    keep_until = me.main.clock + 1.2;
    if (me.melee->nearest(r.reach)) begin(false);
  }
}

void Shots::release(Fighter& foe) {
  const ShotRow& r = row(me);
  const std::string& path = me.growth.path;
  if (me.klass == "hacker") {
    i64& discs = me.bag.mats["cd"];
    discs = std::max<i64>(0, discs - 1);
    tell_bag(me);
    if (discs == 0) me.main.tell(me, "Ai rămas fără CD-uri: lovești cu mănușile-taser până găsești altele (pică din monștri).");
  }
  if (count >= 2) {
    final_shot(foe);
    count = 0;
    return;
  }
  const Affliction lays = path == "focul" ? Affliction::BURN : path == "judecata" && count > 0 ? Affliction::DAZE : Affliction::NONE;
  const double mult = path == "soim" ? 1 + 0.2 * double(count) : 1, speed = std::string_view(r.missile) == "arrow" ? 34 : 24;
  missiles::shoot(me, foe, {.mult = mult, .speed = speed, .look = r.missile, .lays = lays});
}

void Shots::final_shot(Fighter& foe) {
  const ShotRow& r = row(me);
  const std::string& path = me.growth.path;
  const double k = me.growth.final_k();
  const std::string name(::final_shot(me.klass));
  show_over(me, 2.3, name + "!", Color(0.6, 0.85, 1));
  say("SERVER t=%.0f %s: %s", me.main.clock, me.label, name);

  if (path == "fiara") me.skills->call_wolf(6, me.growth.power(4));
  const auto foes = [&](size_t most) {
    std::vector<Ref<Fighter>> all{foe};
    me.melee->each_foe(r.reach, [&](Fighter& f) {
      if (all.size() >= most || &f == &foe || !f.alive()) return;
      if (distance(f.position(), me.position()) < r.reach) all.push_back(f);
    });
    return all;
  };
  if (me.klass == "vanator") {
    const auto at = foes(3);
    for (size_t i = 0; i < 3; ++i)
      missiles::shoot(me, *at[i % at.size()], {.mult = 1.4 * k, .speed = 38, .look = "arrow_big", .wait = 0.06 * double(i), .heavy = true});
  } else if (me.klass == "mag") {
    const Affliction lays = path == "gheata" ? Affliction::FREEZE : Affliction::CHILL;
    missiles::shoot(me, foe, {.mult = 1.8 * k, .speed = 26, .look = "arcane", .lays = lays, .burst = 3, .heavy = true});
  } else if (me.klass == "hacker") {
    const auto at = foes(path == "botnet" ? 5 : 3);
    const Affliction lays = path == "glitch" ? Affliction::STUN : path == "botnet" ? Affliction::VIRUS : Affliction::NONE;
    for (size_t i = 0; i < at.size(); ++i) {
      missiles::shoot(me, *at[i], {.mult = 1.3 * k, .speed = 30, .look = "cd", .lays = lays, .wait = 0.05 * double(i), .heavy = true});
      if (Monster* m = path == "glitch" ? at[i]->monster() : nullptr) keep_open(*m, 2);
    }
  } else {
    missiles::shoot(me, foe, {.mult = 1.6 * k, .speed = 28, .look = "holy", .burst = 2.5, .heavy = true});
    me.main.players_near(me.position(), 8, [&](Player& p) {
      const bool near = path == "lumina" && p.alive() && groups::allied(me, p) && distance(p.position(), me.position()) < 8;
      if (&p != &me && !near) return;
      const i64 gives = whole(0.06 * double(p.max_hp));
      me.skills->gather_light(std::min(gives, p.max_hp - p.hp));
      p.heal(gives);
      show(me.main, Healed{p.position()});
    });
  }
}
