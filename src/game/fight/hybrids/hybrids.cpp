#include "game/fight/hybrids/hybrids.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/fight/fights.h"
#include "game/fight/hybrids/effects.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/things/runes/runes.h"

namespace hybrids {
namespace {
using Foes = std::vector<Ref<Fighter>>;

struct Falling { double left; vec3 at; i64 damage; std::string element; };  // a cube
struct Echo {
  double left;
  Foes whom;
  i64 damage;
  std::string element;
  bool plain;  // of a plain blow
  vec3 at{0};
  double radius = 0;
  int step = 0;
};
struct Plague { Ref<Fighter> whom; double left, next; i64 damage; int leaps; std::string element; };

/// On who strikes.
struct Runes {
  std::vector<Falling> cubes;
  std::vector<Echo> echoes;
  std::vector<Plague> plagues;
  double starter_at = -1;  // on the hub's clock: when a starter rune may act again
  i64 last_use = -1;       // of the skill, whose chip has acted
};
struct MoonHeld { double next = -1; };  // on who is struck: when the Moon may hold him again

runes::Engraved held(const Player& p) { return runes::of(p.bag.worn("weapon")); }
i64 share(i64 damage, double part) { return std::max<i64>(1, whole(double(damage) * part)); }
bool chance(Player& p, double percent) { return p.main.chance.real(0, 100) < percent; }
bool may_touch(const Player& p, Fighter& whom) { return !whom.player() || p.main.fights->may_strike(p, *whom.player()); }
vec3 chest(Fighter& f) { return f.position() + vec3(0, float(0.9 * std::max(1.0, 0.8 * (f.monster() ? f.monster()->size : 1))), 0); }
std::vector<vec3> chests(const Foes& all) {
  std::vector<vec3> at;
  for (const Ref<Fighter>& f : all) if (f) at.push_back(chest(*f));
  return at;
}
Foes others(Player& p, const Fighter& whom, double radius) {
  Foes all = foes_about(p, whom.position(), radius);
  std::erase_if(all, [&](const Ref<Fighter>& f) { return f.get() == &whom; });
  return all;
}
void drink(Player& p, i64 life) { if (p.alive()) p.heal(life); }

/// What the element does to whom it meets.
void touch(Player& p, const Ref<Fighter>& whom, std::string_view element, i64 damage, bool strong) {
  if (!whom || !may_touch(p, *whom)) return;
  if (element == runes::MOON) {
    MoonHeld& moon = whom->pockets.of<MoonHeld>();
    if (p.main.clock < moon.next) return;
    moon.next = p.main.clock + 3;
    whom->afflict(Affliction::ROOT, strong ? 1.5 : 1.2, 0, &p);
  } else if (element == runes::SUN) {
    constexpr double HARDER = 0.08;
    Monster* m = whom->monster();
    if (m && !(m->conditions.on(Condition::MARKED) && m->conditions.power(Condition::MARKED) > HARDER)) m->mark(3, HARDER);
  } else if (element == runes::FIRE) {
    whom->afflict(Affliction::BURN, strong ? 4 : 3, share(damage, strong ? 0.2 : 0.15), &p);
  } else if (element == runes::ICE) {
    whom->afflict(Affliction::CHILL, strong ? 3 : 2.5, 0, &p);
    if (strong && chance(p, 25)) whom->afflict(Affliction::FREEZE, 1.5, 0, &p);
  } else if (element == runes::STORM) {
    if (strong) whom->afflict(Affliction::DAZE, 0.6, 0, &p);
  } else if (element == runes::BLOOD) {
    drink(p, share(damage, strong ? 0.1 : 0.04));
  }
}

void starter(Player& p, Fighter& whom, std::string_view rune, i64 damage) {
  double& next = p.pockets.of<Runes>().starter_at;
  if (damage <= 0 || !p.alive() || !whom.alive() || whom.player() || p.main.clock < next) return;
  next = p.main.clock + 3;
  const vec3 at = chest(whom);
  if (rune == runes::SPARK) whom.take_damage(1, &p);
  else drink(p, 1);
  show(p.main, RuneSeed{std::string(rune), at});
}

void rune_strikes(Player& p, const Ref<Fighter>& whom, const std::string& rune, i64 damage) {
  const vec3 at = chest(*whom);
  if (rune == runes::STORM) {
    if (!chance(p, 20)) return;
    const Foes near = others(p, *whom, 6);
    if (near.empty()) return;
    show(p.main, StormLeaps{rune, at, chest(*near[0])});
    near[0]->take_damage(share(damage, 0.4), &p);
  } else if (rune == runes::BLOOD) {
    touch(p, whom, rune, damage, false);
    if (chance(p, 35)) show(p.main, BloodDrunk{rune, at, p.id});
  } else if (chance(p, rune == runes::MOON || rune == runes::SUN ? 22 : 25)) {
    touch(p, whom, rune, damage, false);
    show(p.main, RuneStrikes{rune, at});
  }
}

void chip_strikes(Player& p, const Ref<Fighter>& whom, const std::string& chip, const std::string& rune, i64 damage) {
  if (!chance(p, chip == runes::GLITCH ? 15 : 25)) return;
  const vec3 at = chest(*whom);
  if (chip == runes::GLITCH) {
    p.pockets.of<Runes>().echoes.push_back({0.35, {whom}, share(damage, 0.5), rune, true});
  } else if (chip == runes::PIXEL) {
    Foes near = others(p, *whom, 1.9);
    near.resize(std::min<size_t>(near.size(), 4));
    show(p.main, PixelsPop{chip, at, rune});
    for (const Ref<Fighter>& foe : near) if (foe) foe->take_damage(share(damage, 0.3), &p);
  } else if (chip == runes::LASER) {
    const vec3 to = whom->position() - p.position(), way = std::hypot(to.x, to.z) < 0.05 ? facing_of(p.motion.facing) : normal(vec3(to.x, 0, to.z));
    show(p.main, LaserPierces{chip, at, at + way * 5.f});
    for (const Ref<Fighter>& foe : others(p, *whom, 5.5)) {
      const vec3 off = foe->position() - whom->position();
      const double along = dot(off, way);
      if (along <= 0 || length(vec3(off.x, 0, off.z) - way * along) >= 0.9) continue;
      foe->take_damage(share(damage, 0.45), &p);
      break;
    }
  } else if (chip == runes::VIRUS) {
    const Foes near = others(p, *whom, 4);
    show(p.main, VirusLeaps{chip, at, near.empty() ? at : chest(*near[0])});
    whom->stack_poison(share(damage, 0.1), 5, &p);
    if (!near.empty()) near[0]->stack_poison(share(damage, 0.1), 5, &p);
  }
}

void infect(Player& p, const Ref<Fighter>& whom, i64 damage, int leaps, const std::string& element, double seconds) {
  if (!whom || !whom->alive()) return;
  std::vector<Plague>& all = p.pockets.of<Runes>().plagues;
  for (Plague& sick : all)
    if (sick.whom == whom) {
      sick.left = std::max(sick.left, seconds);
      return;
    }
  all.push_back({whom, seconds, 1, damage, leaps, element});
  show(p.main, PlagueMark{element, whom->position(), seconds});
}

// ---- the chips of a transformed skill

void rain(Player& p, const std::string& element, const vec3& at, double radius, i64 damage, int step) {
  const double wide = std::max(1.1 * radius, 2.6);
  const int count = 6 + 2 * step;
  PixelRain told{element, at, {}, {}, step};
  for (int i = 0; i < count; ++i) {
    const double way = p.main.chance.real(0, TAU), far = wide * std::sqrt(p.main.chance.real()), in = 0.25 + 0.9 * i / count + p.main.chance.real(0, 0.08);
    told.spots.push_back(floor_at(p.main, at + facing_of(way) * far));
    told.times.push_back(in);
    p.pockets.of<Runes>().cubes.push_back({in, told.spots.back(), share(damage, 0.3), element});
  }
  show(p.main, told);
}

void beams(Player& p, const std::string& element, const std::vector<Struck>& hits, const vec3& at, double radius, i64 damage, const Carried& by) {
  const std::string_view form = by.form;
  LaserBeams told{element, at + vec3(0, 1, 0), {}, by.step};
  const auto fan = [&](std::initializer_list<double> turns, double far) {
    for (const double turn : turns) told.to.push_back(told.from + facing_of(p.motion.facing + turn) * far);
  };
  if (form == "bolt" || form == "volley") {
    told.from = p.position() + vec3(0, 1.3f, 0);
    for (const Struck& hit : hits) {
      if (!hit.who || told.to.size() == 3) continue;
      const vec3 way = hit.who->position() - p.position();
      told.to.push_back(told.from + (std::hypot(way.x, way.z) < 0.05 ? facing_of(p.motion.facing) : normal(vec3(way.x, 0, way.z))) * 14.f);
    }
  } else if (form == "nova") fan({0, PI / 3, 2 * PI / 3, PI, 4 * PI / 3, 5 * PI / 3}, 2 * radius);
  else if (form == "meteor" || form == "trap") fan({PI / 4, 3 * PI / 4, 5 * PI / 4, 7 * PI / 4}, 2.2 * std::max(radius, 2.5));
  else {
    told.from = p.position() + vec3(0, 1.1f, 0);
    if (form == "smash") fan({0, 0.45, -0.45}, 9);
    else fan({0}, 9);
  }
  show(p.main, told);
  Foes met;
  for (const vec3& to : told.to) {
    const vec3 way(to.x - told.from.x, 0, to.z - told.from.z);
    const double far = length(way);
    for (const Ref<Fighter>& foe : foes_about(p, told.from, far + 0.95)) {
      if (!foe || contains(met, foe)) continue;
      const vec3 off = foe->position() - told.from;
      const double along = clamp(dot(off, way) / (far * far), 0, 1);
      if (length(vec3(off.x, 0, off.z) - way * along) >= 0.95) continue;
      met.push_back(foe);
      foe->take_damage(share(damage, 0.5), &p);
      touch(p, foe, element, whole(0.5 * double(damage)), false);
    }
  }
}

// ---- what follows later

void land(Player& p, const Falling& cube) {
  for (const Ref<Fighter>& foe : foes_about(p, cube.at, 1.4)) {
    if (!foe) continue;
    foe->take_damage(cube.damage, &p);
    touch(p, foe, cube.element, cube.damage, false);
  }
}
void echo(Player& p, const Echo& e) {
  Foes living = e.whom;
  std::erase_if(living, [&](const Ref<Fighter>& f) { return !f || !p.melee->can_harm(*f); });
  if (!e.plain) show(p.main, GlitchEcho{e.element, e.at, e.radius, chests(living), e.step});
  for (const Ref<Fighter>& foe : living) {
    if (!foe) continue;
    if (e.plain) show(p.main, BlowEchoes{e.element, chest(*foe)});
    foe->take_damage(e.damage, &p);
    if (!e.plain) touch(p, foe, e.element, e.damage, true);
  }
}

void bite(Player& p, Plague& sick) {
  std::vector<Plague>& all = p.pockets.of<Runes>().plagues;
  const Plague now = sick;
  now.whom->take_damage(now.damage, &p);
  touch(p, now.whom, now.element, now.damage, false);
  if (!now.whom || now.leaps <= 0 || !chance(p, 50)) return;
  for (const Ref<Fighter>& next : others(p, *now.whom, 5.5)) {
    if (std::any_of(all.begin(), all.end(), [&](const Plague& s) { return s.whom == next; })) continue;
    --sick.leaps;
    show(p.main, PlagueLeaps{now.element, chest(*now.whom), chest(*next)});
    infect(p, next, now.damage, now.leaps - 1, now.element, now.left + 0.5);  // from here on `sick` may have moved
    return;
  }
}
}  // namespace

// ---- which skill

std::vector<int> open_slots(const Player& p) {
  constexpr std::string_view NO_ATTACKS[] = {"blink", "roll", "heal", "ward", "poison", "stealth", "rollback"};
  std::vector<int> slots;
  for (int slot = 0; slot < (p.klass == "razboinic" ? 3 : 4); ++slot) {
    const SkillRow* skill = p.skills->row(slot);
    if (skill && !contains(NO_ATTACKS, skill->kind)) slots.push_back(slot);
  }
  return slots;
}
int chosen(const Player& p) {
  const runes::Engraved on = held(p);
  const std::vector<int> slots = is_hybrid(on) ? open_slots(p) : std::vector<int>();
  if (slots.empty()) return -1;
  return contains(slots, int(on.skill)) ? int(on.skill) : slots[0];
}
bool live(const Player& p) { return p.skills->under_way >= 0 && p.skills->under_way == chosen(p); }
std::string_view element(const Player& p) { return live(p) ? held(p).rune : std::string_view(); }

namespace {
const char* form(const Player& p) {
  const int slot = p.skills->under_way;
  if (p.klass == "razboinic") return std::array{"smash", "cleave", "dash"}[size_t(std::clamp(slot, 0, 2))];
  constexpr std::pair<std::string_view, const char*> FORMS[] = {
      {"volley", "volley"}, {"flood", "volley"}, {"nova", "nova"}, {"node", "nova"}, {"cross", "nova"},
      {"meteor", "meteor"}, {"rain", "meteor"}, {"trap", "trap"}, {"leap", "dash"}, {"slide", "slide"}};
  for (const auto& [kind, form] : FORMS) if (kind == p.skills->row(slot)->kind) return form;
  return "bolt";
}
}  // namespace

Carried carried(const Player& p) {
  if (live(p)) return {Carried::HYBRID, p.skills->uses, form(p), p.growth.tier(p.skills->under_way)};
  const runes::Engraved on = held(p);
  return {p.skills->under_way < 0 && (!on.rune.empty() || !on.chip.empty()) ? Carried::RUNES : Carried::NOTHING};
}
std::string look(const Player& p, const std::string& plain) {
  const std::string rune(element(p));
  return rune.empty() ? plain : (plain.starts_with("arrow") ? "arrow_" : "r_") + rune;
}

// ---- blows

void plain_blow(Player& p, const Ref<Fighter>& whom, i64 damage) {
  const runes::Engraved on = held(p);
  if (!whom || (on.rune.empty() && on.chip.empty())) return;
  const std::string rune(on.rune), chip(on.chip);
  if (p.main.args.has("--shotlog")) say("SERVER t=%.2f %s: plain blow with %s%s", p.main.clock, p.label, rune, chip);
  if (const runes::Engraving* r = runes::find(rune); r && r->starter()) return starter(p, *whom, rune, damage);
  if (!rune.empty()) rune_strikes(p, whom, rune, damage);
  if (!chip.empty() && whom) chip_strikes(p, whom, chip, rune, damage);
}

void skill_struck(Player& p, const std::vector<Struck>& hits, const vec3& at, double radius) {
  if (live(p)) skill_struck(p, hits, at, radius, carried(p));
}
void skill_struck(Player& p, const std::vector<Struck>& hits, const vec3& at, double radius, const Carried& by) {
  const runes::Engraved on = held(p);
  if (!is_hybrid(on) || by.what != Carried::HYBRID) return;
  const std::string element(on.rune), chip(on.chip);
  i64 most = 0;
  Foes met;
  for (const Struck& hit : hits) {
    most = std::max(most, hit.damage);
    if (!hit.who) continue;
    met.push_back(hit.who);
    touch(p, hit.who, element, hit.damage, true);
  }
  if (most <= 0) most = p.melee->harm(1);
  if (chip == runes::VIRUS) for (const Ref<Fighter>& foe : met) infect(p, foe, share(most, 0.15), 3, element, 4 + by.step);

  Runes& own = p.pockets.of<Runes>();
  if (std::exchange(own.last_use, by.use) == by.use) return;
  if (p.main.args.has("--shotlog")) {
    const std::string name(runes::hybrid_name(element, chip));
    say("SERVER t=%.2f %s: hybrid %s (%s) on %d foes", p.main.clock, p.label, name, by.form, hits.size());
  }
  if (chip == runes::PIXEL) rain(p, element, at, radius, most, by.step);
  if (chip == runes::LASER) beams(p, element, hits, at, radius, most, by);
  if (chip != runes::GLITCH) return;
  own.echoes.push_back({0.65, met, share(most, 0.45), element, false, at, radius, by.step});
  show(p.main, GlitchMark{element, at, radius});
}

void show_skin(Player& p, const vec3& at, int cut) {
  const std::string rune(element(p));
  if (rune.empty()) return;
  show(p.main, RuneSkin{rune, form(p), floor_at(p.main, at), p.motion.facing, p.growth.tier(p.skills->under_way), cut, p.id});
}

void run(Player& p, double dt) {
  Runes* own = p.pockets.find<Runes>();
  if (!own) return;
  const auto due = [dt](auto& all) {
    std::remove_reference_t<decltype(all)> now;
    std::erase_if(all, [&](auto& one) {
      if ((one.left -= dt) > 0) return false;
      now.push_back(one);
      return true;
    });
    return now;
  };
  for (const Falling& cube : due(own->cubes)) land(p, cube);
  for (const Echo& e : due(own->echoes)) echo(p, e);
  for (size_t i = own->plagues.size(); i-- > 0;) {  // who catches it now comes after these
    Plague& sick = own->plagues[i];
    sick.left -= dt, sick.next -= dt;
    if (sick.left <= 1e-6 || !sick.whom || !p.melee->can_harm(*sick.whom)) {
      own->plagues.erase(own->plagues.begin() + long(i));
    } else if (sick.next <= 0) {
      sick.next = 1;
      bite(p, sick);
    }
  }
}
}  // namespace hybrids
