#include "game/fight/monster/monster.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/fight/duties/acts.h"
#include "game/fight/monster/list.h"
#include "game/fight/monster/rare.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/main.h"
#include "game/land/district/place.h"
#include "game/land/ground/layers.h"
#include "game/people/player/player.h"

namespace {
const Switch SWITCH{"--mobhp=0.2", "monsters have so much life"};
constexpr double FAR = 170;   // metres from every player: nobody sees it
constexpr double LOST = -40;  // metres over the ground

/// Drawn into a fight or wounded: until it has gone home and healed it is stepped however far everybody is.
bool is_roused(const Monster& m) { return m.alive() && m.kind->ai != Kind::NONE && (m.state != Monster::State::WANDER || m.hp < m.max_hp); }

/// Whatever brought it under the ground, nobody could find it there.
void rescue(Monster& m) {
  const vec3 at = m.position();
  if (!m.alive() || at.y > m.main.world.ground.height_at(at.x, at.z) + LOST) return;
  say("SERVER %s (%d) fell out of the world at (%.0f, %.0f, %.0f): put back home", m.kind->key, m.number, at.x, at.y, at.z);
  m.put(m.home);
}

/// How wide and high its body is.
void shape(const Kind& kind, double size, Body& body) {
  const Kind::Look& look = kind.look;
  body.radius = clamp(0.3 * size, 0.22, 0.9);
  body.height = clamp((look.shape == Kind::HUMAN ? 1.7 : 0.8) * size, 0.5, 3.4);
  if (kind.rank == Kind::CHIEF && look.shape == Kind::SUBNET) {
    body.radius = std::string_view(look.folder) == "expeditions" ? 1.35 : 0.9;
    body.height = 3;
  }
  if (look.shape == Kind::METEOR) {
    body.radius = 1.05;
    body.height = 2.6;
  }
  body.height = std::max(body.height, 2 * body.radius);
}
}  // namespace

Monster::Monster(Main& main, const Spawn& spawn, i64 number)
    : Fighter(main), number(number), kind(spawn.kind), elite(spawn.elite && spawn.kind->rank == Kind::ORDINARY),
      home(spawn.at), goal(spawn.at), patrol(spawn.patrol), patrol_off(spawn.patrol_off), duty(spawn.duty), camp(spawn.camp) {
  level = spawn.level;
  if (elite) {
    own = std::make_unique<Kind>(kind->elite());
    boosts.push_back({"elite", {Kind::ELITE_HP}, Kind::ELITE_DMG});
  }
  if (duty != Duty::NONE) {
    if (!own) own = std::make_unique<Kind>(*kind);
    own->xp *= duties::XP_K;
    boosts.push_back({"duty", {duties::HP_K}});
  }
  if (own) kind = own.get();
  reckon(Life::FULL);
  rank = kind->rank;
  size = kind->size();
  elements = kind->elements;
  guard.up = kind->guard < 1;
  shape(*kind, size, motion.body);
  motion.body.meets = WORLD | MONSTERS;
  motion.facing = main.chance.real(0, TAU);
  wait = main.chance.real(0.5, 3);
  put(home);
  solid(true);
  if (spawn.dormant) sleep();
  play(kind->gait.idle);
}
Monster::~Monster() { solid(false); }

void Monster::reckon(Life then) {
  const i64 was = std::max<i64>(1, max_hp);
  max_hp = kind->max_hp(level, main.args.real("--mobhp=", 1));
  dmg_k = 1;
  for (const Boost& b : boosts) {
    double life = double(max_hp);
    for (const double k : b.life) life *= k;
    max_hp = std::max<i64>(1, whole(life));
    dmg_k *= b.blows;
  }
  if (then == Life::FULL) hp = max_hp;
  if (then == Life::IN_STEP) hp = std::max<i64>(1, whole(double(max_hp) * double(hp) / double(was)));
  hp = std::min(hp, max_hp);
}
void Monster::boost(Boost by, Life then) {
  const auto same = std::find_if(boosts.begin(), boosts.end(), [&](const Boost& b) { return std::string_view(b.name) == by.name; });
  if (same == boosts.end()) boosts.push_back(std::move(by));
  else *same = std::move(by);
  reckon(then);
}
void Monster::unboost(std::string_view name, Life then) {
  if (std::erase_if(boosts, [&](const Boost& b) { return name == b.name; })) reckon(then);
}
bool Monster::boosted(std::string_view name) const {
  return std::any_of(boosts.begin(), boosts.end(), [&](const Boost& b) { return name == b.name; });
}

std::string title_of(const Kind& kind, const Map& tags) {
  if (const Value* quarter = tags.find("d77s")) return district::WARDENS[std::clamp<i64>(quarter->whole(), 0, std::ssize(district::WARDENS) - 1)];
  const std::string whose = tags["ghost"].map()["name"].text();
  return whose.empty() ? kind.name : phrase("Strigoiul lui %s", whose);
}
std::string Monster::title() const { return title_of(*kind, tags); }

void Monster::solid(bool on) {
  Body& body = motion.body;
  if (body.self != Solid::NONE) main.world.solids.remove(body.self);
  body.self = Solid::NONE;
  body.meets = on ? WORLD | MONSTERS : WORLD;
  if (on) main.world.solids.join(body, blocks || kind->look.shape == Kind::METEOR ? WORLD : MONSTERS);
}

void Monster::sleep() {
  state = State::DORMANT;
  solid(false);
  put(home - vec3(0, 50, 0));
}

MobEntry Monster::entry() const {
  MobEntry e{kind->key, home, level, state == State::DORMANT, {}};
  if (elite) e.tags.add("elite", true);
  if (duty != Duty::NONE) e.tags.add("duty", duties::row(duty).key);
  if (!camp.empty()) e.tags.add("camp_id", camp);
  for (auto& [key, value] : tags) e.tags.add(key, value);
  return e;
}

u8 Monster::marks() const {
  const Conditions& on = conditions;
  u8 m = 0;
  if (on.on(Condition::CHILLED)) m |= CHILLED;
  if (on.on(Condition::ROOTED)) m |= ROOTED;
  if (on.on(Condition::POISONED)) m |= WOUNDED;
  if (state == State::DEAD) return m;
  if (guard.up || pressure_armour) m |= GUARDED;
  if (on.on(Condition::MARKED)) m |= MARKED;
  if (on.on(Condition::FROZEN)) m |= FROZEN;
  if (wanted) m |= WANTED;
  if (offline()) m |= OFFLINE;
  return m;
}

void Monster::step(double dt) {
  if (state == State::DORMANT) return;
  rare::grow(*this, dt);
  if ((main.tick + number) % 30 == 0) {
    far = true;
    main.players_near(position(), FAR, [&](const Player& p) {
      const dvec2 way(p.position().x - position().x, p.position().z - position().z);
      if (length(way) <= FAR) far = false;
    });
    rescue(*this);
  }
  if (far && theft.flee_t <= 0 && !is_roused(*this)) return;

  const bool idle = state == State::WANDER || state == State::HOME || state == State::DEAD;
  const bool at_peace = idle && theft.flee_t <= 0 && !target && stagger <= 0 && !conditions.on(Condition::CHARMED);
  if (at_peace) {  // half of them in each step, with twice the time
    if ((main.tick + number) % 2) return;
    dt *= 2;
  }
  think(dt);
  tasks.step(dt);
}
