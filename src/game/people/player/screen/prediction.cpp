#include "game/people/player/screen/prediction.h"
#include "engine/base/log.h"
#include "game/hub/main.h"
#include "game/people/player/classes.h"
#include "game/people/player/schemes.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double TRAIL = 1.5;  // seconds
constexpr double TOLERATED = 0.3, FAR_OFF = 3, LOST = 50;  // metres between him here and there

constexpr double AIMING = 0.35;  // seconds

bool is_shield_step(const std::string& anim) { return anim == "sh_guard" || anim == "sh_walk" || anim == "sh_back" || anim.starts_with("sh_side"); }

/// Shown by the server while it moves him by rules that no screen runs.
bool is_led(const Player& p, const std::string& anim) {
  if (anim == "sit" || anim == "dance" || anim == "idle_stick" || anim == "throw" || anim == "shout") return true;
  if (anim.starts_with("sk_") || anim.starts_with("sw_") || (anim.starts_with("sh_") && !is_shield_step(anim))) return true;
  const ClassRow& c = *find_class(p.klass);
  if (p.klass == "razboinic") return false;
  for (const SkillRow& s : skills_of(c)) if (anim == s.anim) return true;
  for (const Scheme* s : class_schemes(p.klass)) if (anim == s->anim) return true;
  return false;
}
/// What the server shows of a body that goes by itself: his own screen knows better.
bool is_gait(const std::string& anim) {
  for (const char* a : {"run", "ride", "swim", "fall", "dive", "rise", "land", "jump"}) if (anim == a) return true;
  return false;
}
}  // namespace

bool Prediction::free(const Player& p, const Wish& wish) const {
  const PlayerRecord& r = p.pockets.find<Reported>()->last;
  const bool goes = length(wish.direction) > 0.01;
  if (p.dead || r.state & (PlayerRecord::ATTACKING | PlayerRecord::HELD) || is_led(p, r.anim) || stands_to_strike(p, wish)) return false;
  return r.anim != "hit" || goes;
}

/// The server stands him for a blow or a shot: he doesn't run on here until its word arrives.
bool Prediction::stands_to_strike(const Player& p, const Wish& wish) const {
  if (!p.motion.body.on_floor || p.motion.swimming) return false;
  const ShotRow& shot = find_class(p.klass)->shot;
  if (!shot.anim) return wish.attack;
  return aiming > 0 || p.pockets.find<Reported>()->last.anim == shot.anim || (wish.attack && wish.foe && length(wish.direction) < 0.3);
}

/// The server would begin a plain blow now, as far as is known here.
bool Prediction::may_strike(const Player& p, const Wish& wish) const {
  const PlayerRecord& r = p.pockets.find<Reported>()->last;
  const bool stands = p.motion.body.on_floor && !p.motion.swimming && p.mount.empty();
  return stands && !wish.shield && !p.dead && !(r.state & (PlayerRecord::ATTACKING | PlayerRecord::HELD)) && !is_led(p, r.anim) && r.anim != "hit";
}

void Prediction::step(Player& p, const Wish& wish, double now, double lag, double dt) {
  Reported& r = p.pockets.of<Reported>();
  Motion& m = p.motion;
  const dvec3 before = m.body.position;
  const bool goes = length(wish.direction) > 0.01;

  aiming = std::max(0.0, aiming - dt);
  if (wish.attack && !attacked) {
    if (wish.foe && m.body.on_floor) aiming = AIMING;
    if (may_strike(p, wish)) blow.begin(p, wish, now, lag);
  }
  attacked = wish.attack;

  const bool draws_back = blow.step(p, now, dt);
  if (draws_back && !blow.answered()) {
    m.body.velocity = dvec3(0);  // here he will strike, though the server still tells of where he was
  } else if (!draws_back && free(p, wish)) {
    if (!m.body.on_floor) m.body.velocity.y -= Motion::GRAVITY * dt;
    Gait gait = p.gait();
    gait.chilled = r.last.state & PlayerRecord::CHILLED;
    gait.blocking = is_shield_step(r.last.anim) || r.last.anim == "block";
    const Begun begun = walk(p.main.world, m, wish.direction, wish.jump, gait, dt);
    keep_in(p.main.world, m, gait);
    trail.push_back({now, m.body.position});
    while (trail.size() > 2 && trail.front().time < trail.back().time - TRAIL) trail.pop_front();
    still = goes ? 0 : still + dt;
    correct(p, lag, dt);
    m.facing = goes ? std::atan2(wish.direction.x, wish.direction.y) : r.last.facing;
    show(p, goes, begun);
  } else {
    const dvec3 there = r.last.position;
    pulls.worst_gap = std::max(pulls.worst_gap, length(there - m.body.position));
    m.body.position += (there - m.body.position) * std::min(1.0, 16 * dt);
    m.body.velocity = dvec3(0);
    if (r.last.state & PlayerRecord::HELD) trail.clear();  // a lift carries him: where he was before says nothing
    m.facing = r.last.facing;
    if (!draws_back) r.anim = r.last.anim, r.rate = r.last.rate, r.seq = blow.number(r.last.seq);
  }

  const double against = goes ? -dot(m.body.position - before, dvec3(wish.direction.x, 0, wish.direction.y) / length(wish.direction)) : 0;
  if (against > 0.04) {
    ++pulls.backs;
    pulls.back_m += against;
  }
}

dvec3 Prediction::at_time(double time, dvec3 otherwise) const {
  if (trail.empty()) return otherwise;
  for (size_t i = trail.size(); i-- > 0;) {
    if (trail[i].time > time) continue;
    if (i + 1 == trail.size()) return trail[i].at;
    const Place &a = trail[i], &b = trail[i + 1];
    return a.at + (b.at - a.at) * clamp((time - a.time) / std::max(b.time - a.time, 1e-6), 0, 1);
  }
  return trail.front().at;
}

/// The server's report is held against where he was here when it was true.
void Prediction::correct(Player& p, double lag, double dt) {
  const Reported& r = p.pockets.of<Reported>();
  Body& b = p.motion.body;
  const dvec3 there = r.last.position, off = there - at_time(r.arrived - lag, b.position);
  const double far = length(off);
  pulls.worst_gap = std::max(pulls.worst_gap, far);
  gap += (off - gap) * std::min(1.0, 2 * dt);

  dvec3 by{0};
  if (far > LOST) {
    b.position = there;
    b.velocity = dvec3(0);
    trail.clear();
    gap = dvec3(0);
    return;
  }
  if (far > FAR_OFF + 0.15 * std::hypot(b.velocity.x, b.velocity.z)) {
    ++pulls.snaps;
    if (p.main.args.has("--autotest")) {
      say("SNAP t=%.1f here (%.1f, %.1f, %.1f) server (%.1f, %.1f, %.1f) anim %s", p.main.clock,
          b.position.x, b.position.y, b.position.z, there.x, there.y, there.z, r.last.anim);
    }
    by = off;
    gap = dvec3(0);
  } else if (still > lag + 0.15) by = off * std::min(1.0, 6 * dt);
  else if (length(gap) > TOLERATED) {
    by = gap * (1 - TOLERATED / length(gap)) * std::min(1.0, 1.5 * dt);
    gap -= by;
  }
  if (length(by) < 1e-4) return;
  b.position += by;
  for (Place& past : trail) past.at += by;  // the history agrees with him, or the same gap would be mended twice
}

void Prediction::show(Player& p, bool goes, Begun begun) const {
  Reported& r = p.pockets.of<Reported>();
  const Motion& m = p.motion;
  auto put = [&](const char* anim, double rate, bool anew = false) {
    const Begun shown = p.ridden({anim, rate});
    if (r.anim != shown.anim || anew) ++r.seq;
    r.anim = shown.anim;
    r.rate = shown.rate;
  };
  if (begun.anim) { put(begun.anim, begun.rate, true); return; }
  if (m.dive_t > 0 || m.rise_t > 0 || (m.took_off > 0 && !m.swimming)) return;
  if (const Begun own = gait_shown(m, goes); own.anim) put(own.anim, own.rate);
  else if (is_gait(r.last.anim)) put("idle", 1);
  else put(r.last.anim.c_str(), r.last.rate);
}
