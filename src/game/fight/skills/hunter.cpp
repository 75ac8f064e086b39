// The hunter's skills.
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/skills.h"

namespace {
vec3 bow(const Cast& c) { return c.ahead(0.5, 1.45); }

/// One arrow through everybody on its line, each weaker than the one before.
void pierce(const Cast& c) {
  Player& me = c.me;
  const Fighter* picked = me.target;  // however far
  if (const Fighter* f = picked && picked->alive() ? picked : c.foe) me.face(f->position());
  const double reach = c.row.reach + c.tier;
  const vec3 end = c.ahead(reach);
  std::vector<std::pair<double, Ref<Fighter>>> line;
  me.melee->each_foe(reach + 1, [&](Fighter& f) {
    if (const double along = along_line(f.position(), me.position(), end, 0.9 + 0.08 * c.tier); along >= 0 && f.alive()) line.push_back({along, f});
  });
  std::stable_sort(line.begin(), line.end(), [](auto& a, auto& b) { return a.first < b.first; });
  i64 damage = me.melee->harm(c.row.mult * c.power);
  if (me.conditions.on(Condition::HIDDEN)) {
    damage *= 3;
    me.conditions.end(Condition::HIDDEN);
  }
  PiercingArrow told{bow(c), bow(c) + c.forward() * reach, reach / c.row.speed, c.tier, {}};
  std::vector<hybrids::Struck> struck;
  double share = 1;
  for (auto& [along, foe] : line) {
    const double in = along * reach / c.row.speed;
    c.skills.in_flight.push_back({in, foe, true, foe->position(), 0, whole(double(damage) * std::max(0.5, share)), "arrow_big", Affliction::NONE, c.tier});
    told.struck.push_back({foe->position(), in});
    struck.push_back({foe, whole(double(damage) * std::max(0.5, share))});
    share *= 1 - c.row.part;
  }
  show(me.main, told);
  if (!struck.empty()) hybrids::skill_struck(me, struck, c.ahead(reach / 2), reach / 2);
}

void rain(const Cast& c) {
  const Fighter* foe = c.picked(20);
  dvec3 way = c.forward();
  double far = c.row.dist;
  if (foe) {
    const dvec3 to = c.me.way_to(foe->position());
    far = std::min(far, length(to));
    if (length(to) > 0.1) way = to / length(to);
  }
  const vec3 at = floor_at(c.me.main, c.me.position() + vec3(way * far));
  const double seconds = c.row.seconds + 0.5 * c.tier, radius = c.row.radius + 0.3 * c.tier;
  c.lay(GroundZone::RAIN, at, radius, seconds, 0.35);
  show(c.me.main, ArrowRain{at, radius, seconds, c.tier});
  if (!hybrids::live(c.me)) return;
  std::vector<hybrids::Struck> under;
  for (const Ref<Fighter>& who : foes_about(c.me, at, radius)) under.push_back({who, c.me.melee->harm(c.row.mult * c.power)});
  hybrids::skill_struck(c.me, under, at, radius);
}

void trap(const Cast& c) {
  const vec3 at = floor_at(c.me.main, c.ahead(1));
  c.skills.traps.push_back({at, 30, c.me.melee->harm(c.row.mult * c.power), c.row.hold + 0.5 * c.tier, c.tier, hybrids::carried(c.me)});
  show(c.me.main, TrapLaid{at, 30, c.tier});
  hybrids::show_skin(c.me, at);
}

void pack(const Cast& c) {
  Player& me = c.me;
  Fighter* foe = me.target;
  if (!foe || !foe->alive() || distance(foe->position(), me.position()) >= c.row.aim + 1 + c.tier) foe = me.melee->nearest(c.row.aim + 0.5 + c.tier);
  if (!foe) return;
  const vec3 at = foe->position();
  const double run = clamp(distance(at, me.position()) / 30, 0.15, 0.5);
  me.melee->each_foe(20 + c.tier, [&](Fighter& f) {
    if (!f.alive() || level_distance(f.position(), at) >= c.row.radius + 0.3 * c.tier) return;
    const auto bite = [&](double in, double mult, Affliction lays) {
      c.skills.in_flight.push_back({in, f, true, f.position(), 0, me.melee->harm(mult * c.power), "wolf", lays, c.tier});
    };
    bite(run, c.row.mult, Affliction::ROOT);
    bite(run + 0.8, 0.45, Affliction::NONE);
    bite(run + 1.5, 0.45, Affliction::NONE);
  });
  show(me.main, WolfPack{me.id, me.position(), at, run, c.row.hold, c.tier});
}

void charged(const Cast& c) {
  Player& me = c.me;
  if (c.first) show(me.main, ChargeDrawn{me.id, c.row.at, c.tier});
  if (!c.now) return;
  if (const Fighter* foe = me.melee->nearest(c.row.reach)) me.face(foe->position());
  const vec3 end = c.ahead(c.row.reach);
  std::vector<Ref<Fighter>> line;
  me.melee->each_foe(c.row.reach + 1, [&](Fighter& f) { if (f.alive() && along_line(f.position(), me.position(), end, 1.3) > 0) line.push_back(f); });
  me.melee->heavy_now = true;
  for (const Ref<Fighter>& foe : line) if (foe) foe->take_damage(me.melee->harm(c.row.mult * c.power), &me);
  me.melee->heavy_now = false;
  show(me.main, PierceLine{bow(c), bow(c) + c.forward() * c.row.reach, c.tier});
  show(me, Shake{0.2});
}

void mark(const Cast& c) {
  Fighter* foe = c.picked(c.row.aim);
  if (!foe) return;
  if (Monster* m = foe->monster()) m->mark(c.row.seconds + 2 * c.tier, c.row.part + 0.03 * c.tier);
  show(c.me.main, Missile{"arrow", c.me.position() + vec3(0, 1.45f, 0), foe->position() + vec3(0, 1, 0), 0.12, c.tier});
}
}  // namespace

void hunter_skill(const Cast& c) {
  const std::string_view kind = c.row.kind;
  if (kind == "roll") c.carry(0, 0.5, 18);
  if (kind == "charged") charged(c);
  if (!c.now) return;
  if (kind == "pierce") pierce(c);
  if (kind == "rain") rain(c);
  if (kind == "trap") trap(c);
  if (kind == "wolf") c.skills.call_wolf(c.row.seconds + 2 * c.tier, c.power);
  if (kind == "pack") pack(c);
  if (kind == "mark") mark(c);
}
