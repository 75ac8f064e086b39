#include "game/fight/skills/skills.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/credit/gains.h"
#include "game/fight/fights.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/devices.h"
#include "game/fight/skills/effects.h"
#include "game/fight/skills/paths.h"
#include "game/fight/skills/subclasses.h"
#include "game/fight/wounds/wounds.h"
#include "game/people/player/clips.h"
#include "game/people/player/numbers.h"

namespace {
const Switch SWITCH{"--shotlog", "each blow and its runes are told"};
constexpr double SIGHT = 18;  // metres to whom a skill is aimed

bool is_one_of(std::string_view kind, std::initializer_list<const char*> all) {
  return std::any_of(all.begin(), all.end(), [&](const char* k) { return kind == k; });
}
bool is_warriors(const Player& p, int slot) { return p.klass == "razboinic" && slot < 6; }

/// Skills that want somebody at most so far away, and what he is told who has nobody there.
struct Range {
  enum Says : u8 { FAR, NO_FOE, NO_MONSTER, NO_VICTIM } says;
  const char* kind;
  double slack = 0;
  bool by_tier = false;
};
constexpr Range RANGES[] = {
    {Range::FAR, "leap", 0.5}, {Range::FAR, "behind", 0.5}, {Range::FAR, "cloud", 0.5}, {Range::FAR, "pack", 0.5, true}, {Range::FAR, "hammer"},
    {Range::FAR, "freeze"}, {Range::FAR, "blizzard"}, {Range::FAR, "mark"}, {Range::FAR, "netlag"}, {Range::FAR, "rift"},
    {Range::NO_FOE, "chains"}, {Range::NO_FOE, "clones", 0, true}, {Range::NO_FOE, "laptop"}, {Range::NO_FOE, "intercept"}, {Range::NO_FOE, "harvest"},
    {Range::NO_MONSTER, "exploit"}, {Range::NO_MONSTER, "hack"}, {Range::NO_VICTIM, "scythe"},
};
std::string too_far(Range::Says says, double metres) {
  switch (says) {
    case Range::FAR: return phrase("Ținta e prea departe (cel mult %d m).", metres);
    case Range::NO_FOE: return phrase("Niciun dușman destul de aproape (cel mult %d m).", metres);
    case Range::NO_MONSTER: return phrase("Niciun monstru destul de aproape (cel mult %d m).", metres);
    default: return phrase("Niciun dușman în raza coasei (%d m).", metres);
  }
}
}  // namespace

const SkillRow* Skills::row(int slot) const {
  const auto own = skills_of(*find_class(me.klass));
  if (slot >= 0 && size_t(slot) < own.size()) return &own[size_t(slot)];
  const PathRow* path = find_path(me.growth.path);
  if (!path || slot < 4 || slot >= Growth::SLOTS) return nullptr;
  if (slot < 6) return &path->skills[slot - 4];
  const SubclassRow* sub = find_subclass(me.growth.subclass);
  return sub ? &sub->skills[slot - 6] : nullptr;
}
double Skills::full_pause(int slot) const { return scaled(me, Number::PAUSES, row(slot)->cd * me.growth.pause_k(slot)); }

// ---- the beginning

std::string Skills::refusal(int slot, Fighter* foe) const {
  const SkillRow& skill = *row(slot);
  const std::string_view kind = skill.kind;
  const int tier = me.growth.tier(slot);
  const bool at_foe = is_one_of(kind, {"bolt", "pierce", "pack", "meteor", "leap", "behind", "cloud", "clones", "mark", "freeze", "blizzard",
                                       "hammer", "chains"});
  if (at_foe && !foe) return "Nu e nicio țintă aproape.";
  if (kind == "beam" && !foe && !beam_ally(me, skill.aim)) return "Nu e nicio țintă și niciun aliat aproape.";
  if (kind == "laptop" && me.main.clock - me.hurt_at < 2) return "Laptopul cere 2 s în care să nu fii lovit.";
  if (kind == "chain" && !devices::infected_near(me.main, me.position(), skill.aim + tier)) {
    return phrase("Niciun dușman infectat aproape (cel mult %d m).", skill.aim);
  }
  for (const Range& r : RANGES) {
    if (kind != r.kind) continue;
    const double most = skill.aim + r.slack + (r.by_tier ? tier : 0);
    if (!foe || (r.says == Range::NO_MONSTER && !foe->monster()) || distance(foe->position(), me.position()) > most) return too_far(r.says, skill.aim);
  }
  if (is_one_of(kind, {"hack", "exploit"}) && foe->monster()->kind->ai == Kind::NONE) return "Ținta asta nu luptă: nu o poți întoarce.";
  if (kind == "hack" && foe->monster()->rank >= Kind::CHIEF) return "Căpeteniile au firewall: telefonul nu le poate întoarce.";
  return {};
}

std::string Skills::use(int slot) {
  const SkillRow* skill = row(slot);
  const Motion& m = me.motion;
  if (!skill || me.dead || me.downed || under_way >= 0 || m.swimming || !m.body.on_floor) return {};
  const bool warrior = is_warriors(me, slot);
  if (warrior && (me.moves.now || me.conditions.on(Condition::STUNNED))) return {};
  if (std::string_view(skill->kind) == "node" && me.pockets.of<Devices>().node.left > 0) {  // the same key bursts it
    if (!me.conditions.on(Condition::STUNNED)) devices::burst_node(me);
    return {};
  }
  if (pause[size_t(slot)] > 0) return phrase("%s: încă %d s.", std::string(skill->name), whole(std::ceil(pause[size_t(slot)])));
  if (skill->shield && !me.bag.equip.contains("shield")) return phrase("Pentru %s îți trebuie un scut.", std::string(skill->name));
  const bool linked = warrior && me.conditions.on(Condition::FINAL);
  const i64 cost = linked ? whole(skill->cost) / 2 : whole(skill->cost);
  if (me.energy < double(cost)) return phrase("Nu ai destulă energie pentru %s.", std::string(skill->name));
  const int tier = me.growth.tier(slot);
  const double reach = !warrior ? SIGHT : slot == 2 ? skill->aim + 2 * tier : std::string_view(skill->kind) == "execute" ? 8 : 4.5;
  Fighter* foe = me.melee->nearest(reach);
  if (!warrior) if (std::string why = refusal(slot, foe); !why.empty()) return why;

  me.energy -= double(cost);
  if (linked) {
    me.conditions.end(Condition::FINAL);
    show_over(me, 2.3, "Înlănțuire!", Color(0.6, 0.85, 1));
  }
  pause[size_t(slot)] = full_pause(slot);
  under_way = slot;
  ++uses;
  t = 0;
  done = 0;
  met.clear();
  aim = foe;
  was_hidden = me.conditions.on(Condition::HIDDEN);
  me.melee->stop();
  me.wounds->blocking = false;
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
      to = floor_at(me.main, foe->position() + normal(way) * 1.1, 0.1);
    }
    if (kind == "cloud") to = floor_at(me.main, foe->position());
    if (kind == "roll") {
      me.conditions.lengthen(Condition::UNTOUCHABLE, 0.55 + 0.05 * tier);
      to = me.position() - forward * (skill->dist + 0.5 * tier);
      show(me.main, LeafRoll{me.id, me.position(), tier});
    }
  }
  me.play_anew(skill->anim, skill->rate);
  show(me.main, SkillBegun{me.id, slot, tier, std::string(hybrids::element(me))});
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
    constexpr std::pair<const char*, void (*)(const Cast&)> CLASSES_DO[] = {
        {"vanator", hunter_skill}, {"mag", mage_skill}, {"ocrotitor", protector_skill}, {"asasin", assassin_skill}, {"hacker", hacker_skill}};
    constexpr std::pair<const char*, void (*)(const Cast&)> SUBS_DO[] = {
        {"secerator", reaper_skill}, {"totemist", totem_skill}, {"evocator", summoner_skill}, {"hacker", intruder_skill}};
    if (slot < 6) for (auto [klass, act] : CLASSES_DO) if (me.klass == klass) act(c);
    if (slot >= 6) for (auto [sub, act] : SUBS_DO) if (me.growth.subclass == sub) act(c);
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
  const dvec3 way = me.way_to(to());
  if (t < from || t >= until || length(way) <= 0.15) return;
  dvec3 pace = way / std::max(0.03, until - t);
  if (length(pace) > top) pace *= top / length(pace);
  me.motion.body.velocity.x = pace.x;
  me.motion.body.velocity.z = pace.z;
}
vec3 Cast::forward() const { return facing_of(me.motion.facing); }
vec3 Cast::ahead(double metres, double up) const { return me.position() + forward() * metres + vec3(0, float(up), 0); }
Fighter* Cast::picked(double reach) const { return me.melee->nearest(reach); }
std::vector<Ref<Fighter>> Cast::foes(double reach) const {
  std::vector<Ref<Fighter>> all;
  me.melee->each_foe(reach, [&](Fighter& f) { if (f.alive() && distance(f.position(), me.position()) <= reach) all.push_back(f); });
  std::stable_sort(all.begin(), all.end(), [&](auto& a, auto& b) { return distance(a->position(), me.position()) < distance(b->position(), me.position()); });
  return all;
}
void shot_log(const Player& p, const std::string& what) { if (p.main.args.has("--shotlog")) say("SERVER t=%.1f %s: %s", p.main.clock, p.label, what); }
std::vector<vec3> places(const std::vector<Ref<Fighter>>& all) {
  std::vector<vec3> at;
  for (const Ref<Fighter>& f : all) if (f) at.push_back(f->position());
  return at;
}
std::vector<Player*> Cast::allies(double reach) const {
  std::vector<Player*> all;
  me.main.players_near(me.position(), reach, [&](Player& p) {
    if (p.alive() && groups::allied(me, p) && distance(p.position(), me.position()) <= reach) all.push_back(&p);
  });
  return all;
}
Fighter* Cast::kept() const { return aim() && aim()->alive() ? aim().get() : foe; }
void Cast::throw_bolt() const {
  if (!foe) return;
  missiles::shoot(me, *foe, {.mult = row.mult * power, .speed = row.speed, .look = row.fx,
                             .lays = affliction(row.status), .burst = row.burst + 0.4 * tier, .step = tier});
}
void Cast::drink(i64 dealt, double part, double most) const {
  if (dealt <= 0) return;
  const i64 gives = std::min(whole(double(dealt) * part), whole(double(me.max_hp) * most));
  me.heal(gives);
  show_over(me, 2.2, phrase("+%d", gives), Color(0.45, 1, 0.5));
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
  me.conditions.run({Condition::HIDDEN, Condition::WARDED, Condition::VENOM, Condition::UNTOUCHABLE, Condition::REAPING, Condition::TOTEM}, dt);
  if (me.klass == "hacker") devices::run(me, dt);
  missiles::fly(me, dt);
  hybrids::run(me, dt);
  if (!zones.empty()) run_zones(dt);
  run_companions(dt);
  if (!clouds.empty()) run_clouds(dt);
  if (!traps.empty()) run_traps(dt);
}

void Skills::call_wolf(double seconds, double power) {
  Conditions::Row& wolf = me.conditions[Condition::WOLF];
  const bool here = wolf.left > 0;
  wolf.left = std::max(wolf.left, seconds);
  wolf.power = 0.75 * std::max(1.0, power);
  wolf_bite = 0.6;
  if (here) show(me.main, WolfStays{me.id, wolf.left});
  else show(me.main, WolfCalled{me.id, seconds});
}
void Skills::call_guardian(double seconds, double power) {
  me.conditions.put(Condition::SPIRIT, seconds, power);
  guardian_blow = 0.6;
}

/// A creature of light fights at his side. Where it struck, if it did now.
std::optional<vec3> Skills::strikes_beside(Condition who, double& next, double every, double dt) {
  next -= dt;
  if (next > 0 || me.dead) return {};
  next = every;
  Fighter* foe = me.melee->picked();
  if (!foe || distance(foe->position(), me.position()) >= SIGHT) foe = me.melee->nearest(14);
  if (!foe) return {};
  const vec3 at = foe->position();
  foe->take_damage(me.melee->harm(me.conditions.power(who)), &me);
  return at;
}
void Skills::run_companions(double dt) {
  if (me.conditions.on(Condition::WOLF)) {
    const bool over = me.conditions.run(Condition::WOLF, dt);
    if (const auto at = strikes_beside(Condition::WOLF, wolf_bite, 1.05, dt)) show(me.main, WolfBites{me.id, *at});
    if (over) show(me.main, WolfGoes{me.id});
  }
  if (me.conditions.on(Condition::SPIRIT)) {
    const bool over = me.conditions.run(Condition::SPIRIT, dt);
    if (const auto at = strikes_beside(Condition::SPIRIT, guardian_blow, 1, dt)) show(me.main, GuardianStrikes{me.id, *at});
    if (over) show(me.main, GuardianGoes{me.id});
  }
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
  show(me.main, FloatText{at + vec3(0, 2.6f, 0), phrase("Lumina adunată! %d", damage), Color(1, 0.92, 0.55)});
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
