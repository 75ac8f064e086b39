#include "game/people/player/screen/own_blow.h"
#include "game/fight/melee/styles.h"
#include "game/people/player/classes.h"
#include "game/people/player/screen/prediction.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double DRAWN = 0.6;  // of the way to the strike: what follows isn't slowed
constexpr double LATE = 0.2;   // seconds after which a word that was due won't come: the server refused
constexpr double AWAY = -0.5;  // who shoots while he runs from his foe makes another move

bool runs_from(const vec3& foe, const Player& p, const Wish& wish) {
  const dvec2 to(double(foe.x) - p.position().x, double(foe.z) - p.position().z);
  return length(wish.direction) > 0.5 && length(to) > 0 && dot(wish.direction / length(wish.direction), to / length(to)) < AWAY;
}
}  // namespace

void OwnBlow::begin(Player& p, const Wish& wish, double now, double lag) {
  if (anim) return;  // a hasty second click doesn't begin it anew
  const ShotRow& shot = find_class(p.klass)->shot;
  const bool hacker = p.klass == "hacker", near = wish.foe && distance(*wish.foe, p.position()) <= HACKERS_ARM;
  if (shot.anim && !(hacker && (near || p.bag.held("cd") <= 0))) {
    if (!wish.foe || runs_from(*wish.foe, p, wish)) return;
    anim = shot.anim;
    rate = shot.rate;
    turns = DRAWN * shot.release * shot.rate;
  } else {
    const BladeStyle& style = blade_style(p.bag);
    anim = style.blows[0].anim;
    rate = ATTACK_RATE * style.rate;
    turns = DRAWN * style.blows[0].hit;
  }
  Reported& r = p.pockets.of<Reported>();
  at = 0;
  due = now + lag;
  before = r.last.seq;
  word = -1;
  own = -2 - before;  // no number of the server's
  if (wish.foe) p.face(*wish.foe);
}

bool OwnBlow::step(Player& p, double now, double dt) {
  if (!anim) return false;
  Reported& r = p.pockets.of<Reported>();
  const bool his = r.last.anim == anim, acts = r.last.state & (PlayerRecord::ATTACKING | PlayerRecord::HELD);
  if (!answered() && his && r.last.seq != before) {
    word = r.last.seq;
    due = r.arrived;
  }
  const double there = answered() ? (now - due) * rate : std::min(0.0, (now - due) * rate);  // in the server's clip
  const bool over = answered() ? there >= turns || !his : now > due + LATE || acts || p.dead || r.last.anim == "hit";
  if (over) {
    anim = nullptr;
    return false;
  }
  r.anim = anim;
  r.seq = own;
  r.rate = rate * (turns - at) / (turns - there);
  at += r.rate * dt;
  return true;
}
