#include "game/fight/skills/skills.h"
#include "game/company/groups/gains.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/paths.h"
#include "game/fight/wounds/wounds.h"
#include "game/people/player/clips.h"

namespace {
constexpr double SIGHT = 18;  // metres to whom a skill is aimed

bool is_one_of(std::string_view kind, std::initializer_list<const char*> all) {
  return std::any_of(all.begin(), all.end(), [&](const char* k) { return kind == k; });
}
bool is_warriors(const Player& p, int slot) { return p.klass == "razboinic" && slot < 6; }

struct Range {
  const char* kind;
  double reach;
  bool by_tier;
  const char* refusal;
};
constexpr Range RANGES[] = {
    {"leap", 10.5, false, "Ținta e prea departe (cel mult 10 m)."},    {"behind", 12.5, false, "Ținta e prea departe (cel mult 12 m)."},
    {"cloud", 12.5, false, "Ținta e prea departe (cel mult 12 m)."},   {"pack", 14.5, true, "Ținta e prea departe (cel mult 14 m)."},
    {"hammer", 14, false, "Ținta e prea departe (cel mult 14 m)."},    {"chains", 10, false, "Niciun dușman destul de aproape (cel mult 10 m)."},
    {"freeze", 16, false, "Ținta e prea departe (cel mult 16 m)."},    {"blizzard", 16, false, "Ținta e prea departe (cel mult 16 m)."},
    {"mark", 20, false, "Ținta e prea departe (cel mult 20 m)."},      {"clones", 8, true, "Niciun dușman destul de aproape (cel mult 8 m)."},
};
}  // namespace

const SkillRow* Skills::row(int slot) const {
  const auto own = skills_of(*find_class(me.klass));
  if (slot >= 0 && size_t(slot) < own.size()) return &own[size_t(slot)];
  const PathRow* path = find_path(me.growth.path);
  return path && (slot == 4 || slot == 5) ? &path->skills[slot - 4] : nullptr;
}
double Skills::full_pause(int slot) const { return row(slot)->cd * me.growth.pause_k(slot); }

// ---- the beginning

std::string Skills::refusal(int slot, Fighter* foe) const {
  const SkillRow& skill = *row(slot);
  const std::string_view kind = skill.kind;
  const int tier = me.growth.tier(slot);
  if (is_one_of(kind, {"bolt", "pierce", "pack", "meteor", "leap", "behind", "cloud", "clones", "mark", "freeze", "blizzard", "hammer", "chains"}) && !foe) return "Nu e nicio țintă aproape.";
  if (kind == "beam" && !foe && !beam_ally(me)) return "Nu e nicio țintă și niciun aliat aproape.";
  for (const Range& r : RANGES) if (kind == r.kind && distance(foe->position(), me.position()) > r.reach + (r.by_tier ? tier : 0)) return r.refusal;
  return {};
}

std::string Skills::use(int slot) {
  const SkillRow* skill = row(slot);
  const Motion& m = me.motion;
  if (!skill || me.dead || me.downed || under_way >= 0 || m.swimming || !m.body.on_floor) return {};
  const bool warrior = is_warriors(me, slot);
  if (warrior && (me.moves.now || me.conditions.on(Condition::STUNNED))) return {};
  if (pause[size_t(slot)] > 0) return fill("%s: încă %d s.", std::string(skill->name), whole(std::ceil(pause[size_t(slot)])));
  if (skill->shield && !me.bag.equip.contains("shield")) return fill("Pentru %s îți trebuie un scut.", std::string(skill->name));
  const bool linked = warrior && me.conditions.on(Condition::FINAL);
  const i64 cost = linked ? whole(skill->cost) / 2 : whole(skill->cost);
  if (me.energy < double(cost)) return fill("Nu ai destulă energie pentru %s.", std::string(skill->name));
  const int tier = me.growth.tier(slot);
  const double reach = !warrior ? SIGHT : slot == 2 ? 12 + 2 * tier : std::string_view(skill->kind) == "execute" ? 8 : 4.5;
  Fighter* foe = me.melee->nearest(reach);
  if (!warrior) if (std::string why = refusal(slot, foe); !why.empty()) return why;

  me.energy -= double(cost);
  if (linked) {
    me.conditions.end(Condition::FINAL);
    show(me.main, FloatText{me.position() + vec3(0, 2.3f, 0), "Înlănțuire!", Color(0.6, 0.85, 1)});
  }
  pause[size_t(slot)] = full_pause(slot);
  under_way = slot;
  t = 0;
  done = 0;
  met.clear();
  aim = foe;
  was_hidden = me.conditions.on(Condition::HIDDEN);
  me.melee->stop();
  shots.shooting = false;
  const std::string_view kind = skill->kind;
  if (foe && kind != "slide" && kind != "roll") me.face(foe->position());
  const vec3 forward = facing_of(me.motion.facing);
  if (warrior) {
    constexpr double AHEAD[] = {1.6, 1.2, 7, 0, 0, 1};
    to = foe ? foe->position() - forward * 1.2 : me.position() + forward * AHEAD[slot];
  } else {
    to = me.position() + forward * (skill->dist + (kind == "slide" ? 0.7 * tier : 0));
    if (kind == "leap") to = foe->position() - normal(foe->position() - me.position()) * 1.0;
    if (kind == "behind") {
      vec3 way = foe->position() - me.position();
      way.y = 0;
      to = me.main.world.ground.on_ground(foe->position() + normal(way) * 1.1, 0.1);
      if (std::abs(to.y - me.position().y) > 3) to.y = foe->position().y + 0.1f;  // on a tower's floor he stays on it
    }
    if (kind == "cloud") to = me.main.world.ground.on_ground(foe->position(), 0);
    if (kind == "roll") {
      me.conditions.lengthen(Condition::UNTOUCHABLE, 0.55 + 0.05 * tier);
      to = me.position() - forward * (skill->dist + 0.5 * tier);
      show(me.main, LeafRoll{me.id, me.position(), tier});
    }
  }
  me.play_anew(skill->anim, skill->rate);
  show(me.main, SkillBegun{me.id, slot, tier, ""});
  return {};
}

// ---- the one under way

void Skills::step(double dt) {
  const int slot = under_way;
  const SkillRow& skill = *row(slot);
  t += dt;
  const bool first = t <= dt + 0.0001, now = done == 0 && t >= skill.at;
  const Cast c{me, *this, skill, slot, me.growth.tier(slot), me.growth.power(slot), dt, t, first, now, me.melee->nearest(SIGHT)};
  bool over;
  me.stand();
  if (is_warriors(me, slot)) {
    over = warrior_skill(c);
  } else {
    if (now) done = 1;
    using Act = void (*)(const Cast&);
    constexpr std::pair<const char*, Act> CLASS_ACTS[] = {{"vanator", hunter_skill}, {"mag", mage_skill}, {"ocrotitor", protector_skill}, {"asasin", assassin_skill}};
    for (auto [klass, act] : CLASS_ACTS) if (me.klass == klass) act(c);
    const std::string_view kind = skill.kind;
    const double length = kind == "meteor" ? skill.at + 0.9 : clips::seconds(skill.anim) / std::max(0.1, skill.rate);
    over = kind == "stealth" ? t >= 0.3 : t >= std::max(0.9 * length, skill.at + 0.15);
  }
  if (under_way != slot) return;  // he fell meanwhile
  if (std::string_view(skill.kind) != "bastion" || !me.conditions.on(Condition::BASTION)) {
    drift(me.main.world, me.motion, dt);
    keep_in(me.main.world, me.motion, me.gait());
  }
  if (!over) return;
  under_way = -1;
  me.current.clear();
}

void Cast::carry(double from, double until, double top) const {
  me.stand();
  const dvec3 way(double(to().x) - me.position().x, 0, double(to().z) - me.position().z);
  if (t < from || t >= until || length(way) <= 0.15) return;
  dvec3 pace = way / std::max(0.03, until - t);
  if (length(pace) > top) pace *= top / length(pace);
  me.motion.body.velocity.x = pace.x;
  me.motion.body.velocity.z = pace.z;
}
vec3 Cast::forward() const { return facing_of(me.motion.facing); }
vec3 Cast::ahead(double metres, double up) const { return me.position() + forward() * metres + vec3(0, float(up), 0); }
Fighter* Cast::picked(double reach) const {
  if (Fighter* f = me.target; f && f->alive() && distance(f->position(), me.position()) < reach) return f;
  return me.melee->nearest(reach);
}
std::vector<Ref<Fighter>> Cast::foes(double reach) const {
  std::vector<Ref<Fighter>> all;
  me.melee->each_foe(reach, [&](Fighter& f) { if (f.alive() && distance(f.position(), me.position()) <= reach) all.push_back(f); });
  std::stable_sort(all.begin(), all.end(), [&](auto& a, auto& b) { return distance(a->position(), me.position()) < distance(b->position(), me.position()); });
  return all;
}
std::vector<Player*> Cast::allies(double reach) const {
  std::vector<Player*> all;
  me.main.players_near(me.position(), reach, [&](Player& p) { if (p.alive() && groups::allied(me, p) && distance(p.position(), me.position()) <= reach) all.push_back(&p); });
  return all;
}
void Cast::poisoned_blades(Fighter& foe, i64 damage) const {
  if (me.conditions.on(Condition::VENOM)) foe.afflict(Affliction::POISON, 5, whole(double(damage) * me.conditions.power(Condition::VENOM)), &me);
}

double along_line(const vec3& who, const vec3& a, const vec3& b, double width) {
  const dvec2 line(b.x - a.x, b.z - a.z), to(who.x - a.x, who.z - a.z);
  const double long_ = length(line);
  if (long_ <= 0) return -1;
  const double along = dot(to, line) / (long_ * long_);
  return along < 0 || along > 1 || length(to - line * along) >= width ? -1 : along;
}

// ---- what stays behind

void Skills::tick(double dt) {
  me.conditions.run({Condition::HIDDEN, Condition::WARDED, Condition::VENOM, Condition::UNTOUCHABLE}, dt);
  missiles::fly(me, dt);
  if (!zones.empty()) run_zones(dt);
  run_wolf(dt);
  if (!clouds.empty()) run_clouds(dt);
  if (!traps.empty()) run_traps(dt);
}

/// Foes about a place, named before any of them is struck.
static std::vector<Ref<Fighter>> about(Player& me, const vec3& at, double radius) {
  std::vector<Ref<Fighter>> all;
  me.melee->each_foe(radius + distance(me.position(), at), [&](Fighter& f) { if (f.alive() && level_distance(f.position(), at) < radius) all.push_back(f); });
  return all;
}

void Skills::run_zones(double dt) {
  std::vector<GroundZone> pulses;
  for (GroundZone& z : zones) {
    z.left -= dt;
    z.next -= dt;
    if (z.next > 0) continue;
    z.next = 0.5;
    pulses.push_back(z);
  }
  std::erase_if(zones, [](const GroundZone& z) { return z.left <= 0; });
  for (const GroundZone& z : pulses) {
    const bool wall = z.kind == GroundZone::FIREWALL;
    const double radius = z.kind == GroundZone::RAIN ? 4 + 0.3 * z.tier : 6 + 0.5 * z.tier;
    for (const Ref<Fighter>& foe : about(me, z.at, radius)) {
      if (!foe) continue;
      const dvec3 off(double(foe->position().x) - z.at.x, 0, double(foe->position().z) - z.at.z);
      const double along = dot(off, z.axis);
      if (wall && (std::abs(along) >= 4.5 + 0.5 * z.tier || length(off - z.axis * along) >= 1.4)) continue;
      foe->take_damage(z.harm, &me);
      if (!foe) continue;
      if (wall) foe->afflict(Affliction::BURN, 3, std::max<i64>(1, z.harm / 4), &me);
      else foe->afflict(Affliction::CHILL, z.kind == GroundZone::RAIN ? 0.8 : 1.5, 0, &me);
    }
    if (z.kind != GroundZone::SANCTUARY) continue;
    me.main.players_near(z.at, radius, [&](Player& p) {
      if (!p.alive() || !groups::allied(me, p) || p.hp >= p.max_hp || level_distance(p.position(), z.at) >= radius) return;
      const i64 gives = std::max<i64>(1, whole(0.02 * double(p.max_hp))), missing = p.max_hp - p.hp;
      p.heal(gives);
      me.main.fights->credit.heal(&me, p, std::min(gives, missing));
      gather_light(std::min(gives, missing));
    });
  }
}

void Skills::run_clouds(double dt) {
  std::vector<VenomCloud> pulses;
  for (VenomCloud& c : clouds) {
    c.left -= dt;
    c.next -= dt;
    if (c.next > 0) continue;
    c.next = 1;
    pulses.push_back(c);
  }
  std::erase_if(clouds, [](const VenomCloud& c) { return c.left <= 0; });
  for (const VenomCloud& c : pulses)
    for (const Ref<Fighter>& foe : about(me, c.at, c.radius)) {
      if (!foe) continue;
      foe->stack_poison(c.harm, 5, &me);
      foe->afflict(Affliction::CHILL, 1.4, 0, &me);
    }
}

void Skills::run_traps(double dt) {
  std::vector<Trap> sprung;
  for (Trap& trap : traps) trap.left -= dt;
  std::erase_if(traps, [&](const Trap& trap) {
    const bool springs = !about(me, trap.at, 1.6).empty();
    if (!springs && trap.left > 0) return false;
    if (springs) sprung.push_back(trap);
    show(me.main, TrapGone{trap.at, springs, trap.tier});
    return true;
  });
  for (const Trap& trap : sprung) {
    for (const Ref<Fighter>& foe : about(me, trap.at, trap.tier < 2 ? 1.6 : 2.4 + 0.4 * trap.tier)) {
      if (!foe) continue;
      foe->take_damage(trap.harm, &me);
      if (foe) foe->afflict(Affliction::ROOT, trap.hold, 0, &me);
      if (trap.tier < 2) break;
    }
  }
}

void Skills::call_wolf(double seconds, double power) {
  Conditions::Row& wolf = me.conditions[Condition::WOLF];
  const bool here = wolf.left > 0;
  wolf.left = std::max(wolf.left, seconds);
  wolf.power = std::max(1.0, power);
  wolf_bite = 0.6;
  if (here) show(me.main, WolfStays{me.id, wolf.left});
  else show(me.main, WolfCalled{me.id, seconds});
}
void Skills::run_wolf(double dt) {
  if (!me.conditions.on(Condition::WOLF)) return;
  const bool over = me.conditions.run(Condition::WOLF, dt);
  wolf_bite -= dt;
  if (wolf_bite <= 0 && !me.dead) {
    wolf_bite = 1.05;
    Fighter* foe = me.target;
    if (!foe || !foe->alive() || distance(foe->position(), me.position()) >= 18) foe = me.melee->nearest(14);
    if (foe) {
      const vec3 at = foe->position();
      foe->take_damage(me.melee->harm(0.75 * me.conditions.power(Condition::WOLF)), &me);
      show(me.main, WolfBites{me.id, at});
    }
  }
  if (over) show(me.main, WolfGoes{me.id});
}

void Skills::reward_exploit() {
  me.energy = std::min(ENERGY_MAX, me.energy + 10);
  pause[1] = std::max(0.0, pause[1] - 4);
}

// ---- a protector's light

constexpr double LIGHT_CAP = 0.5, LIGHT_K = 2;  // share of his greatest life that he holds; what a release makes of it

void Skills::gather_light(i64 amount) {
  if (me.klass != "ocrotitor" || !me.alive() || amount <= 0) return;
  light = std::min(whole(double(me.max_hp) * LIGHT_CAP), light + amount);
  tell_light();
}
i64 Skills::spend_light(Fighter& on) {
  if (light == 0 || !on.alive()) return 0;
  const i64 damage = std::max<i64>(1, whole(double(light) * LIGHT_K * (on.player() ? 0.5 : 1)));
  const vec3 at = on.position();
  light = 0;
  tell_light();
  me.melee->heavy_now = true;
  on.take_damage(damage, &me);
  me.melee->heavy_now = false;
  show(me.main, LightReleased{me.id, at, damage});
  show(me.main, FloatText{at + vec3(0, 2.6f, 0), fill("Lumina adunată! %d", damage), Color(1, 0.92, 0.55)});
  return damage;
}
void Skills::lose_light() {
  light = 0;
  tell_light();
}
void Skills::tell_light() {
  const int quarters = int(std::clamp<i64>(whole(4 * double(light) / std::max(1.0, double(me.max_hp) * LIGHT_CAP)), 0, 4));
  if (quarters == light_told) return;
  light_told = quarters;
  show(me.main, LightGathered{me.id, quarters});
}
