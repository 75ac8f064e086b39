#include "game/fight/melee/moves.h"
#include "engine/base/log.h"
#include "game/fight/effects/blows.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/missiles.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"

namespace {
constexpr Color STEEL{0.6, 0.85, 1}, GREY{0.8, 0.8, 0.8};

dvec3 wanted(const Player& p) { return p.conditions.on(Condition::ROOTED) ? dvec3(0) : dvec3(p.in.direction.x, 0, p.in.direction.y); }

/// Those keep his face to the foe, or turn him round.
bool keeps_facing(std::string_view key) {
  for (const char* k : {"retragere", "rotire", "aruncare", "dans", "salt_inapoi", "pas_arcan", "retragere_l"}) if (key == k) return true;
  return false;
}
/// Foes that a blow's stagger reaches: named before it lands, since it may throw them back.
std::vector<Ref<Fighter>> under(Player& p, const Scheme::Hit& hit) {
  std::vector<Ref<Fighter>> all;
  p.melee->each_foe(hit.reach, [&](Fighter& foe) {
    const dvec3 way = p.way_to(foe.position());
    const double far = length(way), off = std::abs(turn_to(std::atan2(p.moves.way.x, p.moves.way.z), std::atan2(way.x, way.z)));
    if (foe.alive() && far < hit.reach && (far < 0.9 || off < hit.arc)) all.push_back(foe);
  });
  return all;
}
void hit(Player& p, const Scheme::Hit& h) {
  const std::vector<Ref<Fighter>> reeling = h.stagger > 0 ? under(p, h) : std::vector<Ref<Fighter>>();
  p.melee->strike({h.power, h.reach, h.arc, h.knock, h.power >= 1.2});
  for (const Ref<Fighter>& foe : reeling) if (foe) foe->reel(h.stagger);
  const vec3 at = p.position() + vec3(p.moves.way);
  if (std::string_view(h.fx) == "slam") show(p.main, Slam{at});
  if (std::string_view(h.fx) == "vanish") show(p.main, Vanished{at});
}

/// He is gone from the eyes of all who hunted him.
void vanish(Player& p) {
  p.conditions.put(Condition::HIDDEN, 1.5);
  for (Monster& m : p.main.monsters) if (m.target == &p && m.alive()) m.lose(p);
  show(p.main, Vanished{p.position(), 1});
}
}  // namespace

namespace moves {
bool begin(Player& p, std::string_view key, const dvec3& way) {
  const Scheme& s = *find_scheme(key);
  Moves& m = p.moves;
  if (const double left = m.pause[&s]; left > 0) {
    show_over(p, 2.3, phrase("%s: încă %d s", s.name, whole(std::ceil(left))), GREY);
    return false;
  }
  if (p.energy < s.cost) return false;
  p.energy -= s.cost;
  m.pause[&s] = s.cd;
  m.now = &s;
  m.t = 0;
  m.struck = 0;
  p.melee->stop();
  p.wounds->blocking = false;
  if (Fighter* foe = p.melee->nearest(s.shot.at > 0 ? 20 : 6)) p.face(foe->position());
  else if (length(way) > 0.1 && !keeps_facing(key)) p.motion.facing = std::atan2(way.x, way.z);
  m.way = p.ahead();
  if (s.down > 0) p.motion.body.velocity.y = -s.down;
  p.play_anew(s.anim, s.rate);
  show_over(p, 2.3, std::string(s.name) + "!", STEEL);
  show(p, SchemeBegun{p.id, s.key});
  say("SERVER t=%.0f %s: %s", p.main.clock, p.label, s.name);
  return true;
}

void step(Player& p, double dt) {
  Moves& m = p.moves;
  const Scheme& s = *m.now;
  const bool first = m.t <= 0;
  const double before = m.t;
  m.t += dt;
  const auto due = [&](double moment) { return moment > 0 && before < moment && moment <= m.t; };
  if (first && *s.start) {
    const vec3 to = p.position() + vec3(m.way * s.carry.distance);
    if (std::string_view(s.start) == "blink") show(p.main, Blinked{p.position(), to});
    else show(p.main, ShadowStepped{p.id, p.position(), to});
  }
  if (due(s.shot.at)) {
    if (Fighter* foe = p.melee->nearest(20)) {
      p.face(foe->position());
      missiles::shoot(p, *foe, {.mult = s.shot.power, .speed = s.shot.speed, .look = s.shot.missile, .lays = affliction(s.shot.affliction)});
    }
  }
  if (due(s.burst.at)) missiles::burst_round(p, p.position(), s.burst.radius, s.burst.power, s.burst.fx, affliction(s.burst.affliction));
  if (first && s.heal > 0) {
    p.heal(whole(double(p.max_hp) * s.heal));
    show(p.main, Healed{p.position()});
  }
  const bool carried = s.carry.to > s.carry.from && m.t >= s.carry.from && m.t < s.carry.to;
  const dvec3 pace = carried ? m.way * (s.carry.distance / (s.carry.to - s.carry.from)) : dvec3(0);
  p.motion.body.velocity.x = pace.x;
  p.motion.body.velocity.z = pace.z;
  while (m.struck < s.hits.size() && s.hits[m.struck].power > 0 && s.hits[m.struck].at <= m.t) hit(p, s.hits[m.struck++]);
  drift(p.main.world, p.motion, dt);
  keep_in(p.main.world, p.motion, p.gait());
  if (m.t < s.len) return;
  if (std::string_view(s.key) == "spate" && p.growth.path == "umbra") vanish(p);
  m.now = nullptr;
  p.current.clear();
  if (p.motion.body.on_floor) p.motion.air_t = 0;
}

void count_down(Player& p, double dt) { for (auto& [move, left] : p.moves.pause) left = std::max(0.0, left - dt); }

const char* chain_end(const Player& p) {
  constexpr struct { const char *ahead, *back, *aside; } WARRIOR{"furtuna", "retragere", "rotire"}, ASSASSIN{"spate", "aruncare", "dans"};
  const dvec3 way = wanted(p);
  if (!steers_chains(p.klass) || length(way) <= 0.5) return nullptr;
  const auto& of = p.klass == "razboinic" ? WARRIOR : ASSASSIN;
  const double along = dot(way / length(way), p.ahead());
  return along > 0.5 ? of.ahead : along < -0.5 ? of.back : of.aside;
}

bool begin(Player& p, std::string_view key) { return begin(p, key, wanted(p)); }

bool begin_by_click(Player& p) {
  const Motion& m = p.motion;
  const dvec3 way = wanted(p);
  const bool warrior = p.klass == "razboinic", falls = !m.swimming && !m.body.on_floor && m.air_t > 0.05;
  if ((warrior || p.klass == "asasin") && falls && !p.melee->attacking) return begin(p, warrior ? "salt" : "cadere", way);
  if (p.wounds->blocking && p.bag.equip.contains("shield")) return begin(p, length(way) > 0.5 ? "napustire" : "izbitura", way);
  if (!p.skills->shots.ranged() || m.swimming || !m.body.on_floor || (p.skills->shots.shooting && !p.skills->shots.gone)) return false;
  const Fighter* foe = p.melee->nearest(find_class(p.klass)->shot.reach + 4);
  bool away = false;
  if (foe && length(way) > 0.5) {
    const dvec3 to = p.way_to(foe->position());
    away = length(to) > 0 && dot(way / length(way), to / length(to)) < -0.5;
  }
  for (const Scheme* s : class_schemes(p.klass)) {
    const std::string_view keys = s->keys;
    if (!(p.in.block && keys.starts_with("Shift")) && !(away && keys.starts_with("S ("))) continue;
    p.skills->shots.drop();
    return begin(p, s->key, way);
  }
  return false;
}
}  // namespace moves
