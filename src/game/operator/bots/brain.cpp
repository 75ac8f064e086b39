#include "game/operator/bots/brain.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/operator/bots/bots.h"
#include "game/people/player/player.h"

namespace {
/// The village that he walks home to and heals in: the Marches have their own.
vec3 village_of(const Main& main, const vec3& hunts_at) {
  const bool in_marches = Marches::contains(hunts_at.x, hunts_at.z);
  return main.world.ground.on_ground(in_marches ? vec3(Marches::ARRIVAL) : vec3(0, 0, 6));
}

u64 hash(std::string_view text) {
  u64 h = 14695981039346656037ull;
  for (const char c : text) h = (h ^ u8(c)) * 1099511628211ull;
  return h;
}
}  // namespace

Brain::Brain(Bots& bots, Player& body, const Value& saved)
    : bots(bots), me(body), village(village_of(body.main, bots.spots[0].at)), was_at(body.position()),
      had_hp(body.hp), had_kills(body.kills), had_level(body.level) {
  Random own(hash(body.label));  // a name draws the same persona at every start
  persona.caution = own.real(0.22, 0.48);
  persona.rest_to = own.real(0.8, 1);
  persona.react = own.real(0.16, 0.38);
  persona.patience = own.real(4, 11);
  persona.curious = own.real(0.05, 0.25);
  persona.lazy = own.real();
  town_idle = own.real(0.5, 6) * (1 + persona.lazy);
  from_value(saved["persona"], persona);
  from_value(saved["mem"], memory);
  memory.resize(std::max(memory.size(), bots.spots.size()));
}

Value Brain::data() const {
  return Map{
      {"level", me.level},
      {"xp", me.xp},
      {"yang", me.kreds},
      {"kills", me.kills},
      {"max_hp", me.max_hp},
      {"persona", to_value(persona)},
      {"mem", to_value(memory)},
  };
}

void Brain::think(double dt) {
  Random& chance = me.main.chance;
  if (me.dead) {
    if (!was_dead) {
      if (spot >= 0) ++memory[size_t(spot)].deaths;
      bots.note(me.label, "DEATH", phrase("Am căzut%s. Țin minte.", spot >= 0 ? " la " + bots.spots[size_t(spot)].name : ""));
    }
    was_dead = true;
    me.in = {};
    had_hp = me.hp;
    return;
  }
  if (was_dead) {
    was_dead = false;
    state = TOWN;
    town_idle = chance.real(2, 5) * (1 + 2 * persona.lazy);
    target = nullptr;
  }
  if (state == HUNT && spot >= 0) {
    memory[size_t(spot)].min += dt / 60;
    memory[size_t(spot)].hurt += std::max<i64>(0, had_hp - me.hp);
  }
  if (me.kills > had_kills) {
    if (spot >= 0) memory[size_t(spot)].kills += me.kills - had_kills;
    pause = chance.real(0.15, 0.7) * (1 + persona.lazy);
  }
  if (me.level > had_level) bots.note(me.label, "LEVEL", phrase("Nivel %d. %d lupi doborâți în total, %d kreds.", me.level, me.kills, me.kreds));
  had_hp = me.hp, had_kills = me.kills, had_level = me.level;
  for (double* t : {&until_think, &pause, &town_idle, &until_stroll}) *t = std::max(0.0, *t - dt);
  if (until_think == 0) {
    until_think = persona.react * chance.real(0.7, 1.4);
    decide();
  }
  walk(dt);
}

void Brain::walk(double dt) {
  Random& chance = me.main.chance;
  me.in.direction = vec2(0);
  me.in.attack = strikes && pause == 0;
  const dvec2 way(double(goal.x) - me.position().x, double(goal.z) - me.position().z);
  const bool at_target = target && goal == target->position();
  const double arrived = at_target ? 1.6 : state == TRAVEL || state == FLEE ? 0.6 : 1;
  if (pause == 0 && !strikes && goes && length(way) > arrived) {
    wobble += (chance.real(-0.25, 0.25) - wobble) * std::min(1.0, 1.5 * dt);
    double angle = std::atan2(way.x, way.y) + wobble;
    if (level_distance(me.position(), was_at) < 2 * dt) stuck += dt;
    else stuck = 0;
    if (stuck > 0.5) {
      aside_left = 0.7;
      side = chance.real() < 0.5 ? -1 : 1;
      stuck = 0;
    }
    if (length(way) < nearest - 1 || distance(goal, heads_to) > 3) {
      nearest = length(way);
      heads_to = goal;
      no_nearer = 0;
    } else if ((no_nearer += dt) > 4) {  // he slides to and fro in a corner: a longer way round
      aside_left = chance.real(1.5, 4);
      side = chance.real() < 0.5 ? -1 : 1;
      no_nearer = 0;
      nearest = length(way) + 10;
    }
    if (aside_left > 0) {
      aside_left -= dt;
      angle += side * 1.3;
    }
    me.in.direction = {float(std::sin(angle)), float(std::cos(angle))};
  }
  was_at = me.position();
}

void Brain::decide() {
  goes = strikes = false;
  const double life = double(me.hp) / double(me.max_hp);
  if ((state == HUNT || state == TRAVEL) && life < persona.caution) {
    state = FLEE;
    target = nullptr;
    int near = 0;
    me.main.monsters_near(me.position(), 4, [&](const Monster& m) { near += m.alive() && distance(m.position(), me.position()) < 4; });
    bots.note(me.label, "RETREAT", phrase("Mă retrag în sat: viață %d/%d (sub %d%%, cât îmi permit eu), %d lupi lângă mine.",
                                          me.hp, me.max_hp, whole(persona.caution * 100), near));
  }
  switch (state) {
    case TOWN: rest(); break;
    case FLEE:
      goes = true;
      goal = village;
      if (distance(me.position(), village) >= 9) break;
      state = TOWN;
      town_idle = me.main.chance.real(1, 3) * (1 + 2 * persona.lazy);
      bots.note(me.label, "REST", phrase("Am ajuns în sat cu %d/%d. Stau până la %d%% și încă puțin.", me.hp, me.max_hp, whole(persona.rest_to * 100)));
      break;
    case TRAVEL: {
      goes = true;
      goal = bots.spots[size_t(spot)].at;
      bool met = level_distance(me.position(), goal) < 14;
      me.main.monsters_near(me.position(), 9, [&](const Monster& m) { met |= m.alive() && distance(m.position(), me.position()) < 9; });
      if (met) state = HUNT;
      break;
    }
    case HUNT: hunt(); break;
  }
}

void Brain::rest() {
  Monster* near = nullptr;
  me.main.monsters_near(me.position(), 3.5, [&](Monster& m) { if (!near && m.alive() && distance(m.position(), me.position()) < 3.5) near = &m; });
  if (near) {
    target = near;
    strike(*near);
  } else if (double(me.hp) >= persona.rest_to * double(me.max_hp) && town_idle == 0) {
    choose_spot();
  } else {
    stroll(village, 7, -3, 7, 2.5, 7);
  }
}

void Brain::hunt() {
  if (Monster* m = pick()) {
    target = m;
    waited = 0;
    strike(*m);
    return;
  }
  target = nullptr;
  waited += persona.react;
  stroll(bots.spots[size_t(spot)].at, 12, -12, 12, 2, 5);
  if (waited <= persona.patience) return;
  bots.note(me.label, "MOVE", phrase("Nu mai e nimic de vânat la %s (am așteptat %d s). Caut alt loc.", bots.spots[size_t(spot)].name, whole(waited)));
  choose_spot(spot);
}

void Brain::stroll(const vec3& about, double x, double z_back, double z_ahead, double least, double most) {
  Random& chance = me.main.chance;
  if (until_stroll == 0) {
    const double dx = chance.real(-x, x), dz = chance.real(z_back, z_ahead);
    strolls_to = about + vec3(dx, 0, dz);
    until_stroll = chance.real(least, most);
  }
  goes = true;
  goal = strolls_to;
}

void Brain::strike(const Monster& m) {
  strikes = distance(m.position(), me.position()) <= 1.75;
  goes = !strikes;
  goal = m.position();
  if (strikes) me.face(goal);
}

bool Brain::taken(const Monster& m) const {
  const double mine = distance(m.position(), me.position());
  bool by_other = false;
  me.main.players_near(m.position(), 2.8, [&](const Player& p) {
    const double his = distance(m.position(), p.position());
    by_other |= &p != &me && !p.dead && his < 2.8 && his < mine;
  });
  return by_other;
}

Monster* Brain::pick() {
  const auto far = [&](const Monster& m) { return distance(m.position(), me.position()); };
  if (Monster* m = target; m && m->alive() && far(*m) < 20 && !taken(*m)) return m;
  const vec3 ground = spot >= 0 ? bots.spots[size_t(spot)].at : me.position();
  Monster* best = nullptr;
  double least = 1e9;
  const auto look = [&](Monster& m) {
    if (!m.alive() || (far(m) >= 3 && distance(m.position(), ground) >= 34)) return;
    const double score = far(m) + (far(m) > 2.5 && taken(m) ? 9 : 0);
    if (score >= least) return;
    best = &m;
    least = score;
  };
  me.main.monsters_near(ground, 34, look);
  me.main.monsters_near(me.position(), 3, look);
  return best;
}

int Brain::crowd(int ground) const {
  const vec3 at = bots.spots[size_t(ground)].at;
  int others = int(bots.heading_for(ground, *this));
  me.main.players_near(at, 30, [&](const Player& p) { others += &p != &me && !p.dead && distance(p.position(), at) < 30; });
  return others;
}

double Brain::value(int ground) const {
  const GroundMemory& m = memory[size_t(ground)];
  const double rate = double(m.kills + 1) / (m.min + 0.5);
  const double hurt = double(m.hurt) / double(std::max<i64>(1, m.kills)) / double(me.max_hp);
  const double worth = (35 + 3 * double(bots.spots[size_t(ground)].level)) / 50;
  const double v = rate * worth * (1 - std::min(0.6, hurt)) - 2.5 * double(m.deaths) / double(m.visits + 1);
  return v / (1 + 0.5 * crowd(ground)) / (1 + distance(me.position(), bots.spots[size_t(ground)].at) / 400);
}

void Brain::choose_spot(int not_this) {
  const int count = int(bots.spots.size());
  std::string reason = "vreau să văd cum e acolo";
  if (me.main.chance.real() < persona.curious) {
    spot = int(me.main.chance.whole(0, count - 1));
    if (spot == not_this) spot = (spot + 1) % count;
  } else {
    std::string values;
    double best = -1e9;
    for (int i = 0; i < count; ++i) {
      const double v = value(i);
      values += phrase("%s%s %.1f", i ? std::string(", ") : std::string(), bots.spots[size_t(i)].name, v);
      if (i == not_this || v <= best) continue;
      best = v;
      spot = i;
    }
    const GroundMemory& m = memory[size_t(spot)];
    reason = phrase("%d lupi în %.1f min acolo până acum, %d alți războinici; cum le socotesc: %s", m.kills, m.min, crowd(spot), values);
  }
  ++memory[size_t(spot)].visits;
  waited = 0;
  target = nullptr;
  state = TRAVEL;
  bots.note(me.label, "HUNT", phrase("Merg la %s: %s. Viață %d/%d.", bots.spots[size_t(spot)].name, reason, me.hp, me.max_hp));
}
