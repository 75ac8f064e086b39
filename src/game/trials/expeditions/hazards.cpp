// What makes a copy's rooms hard: warned of on the floor, and struck a moment later.
#include "game/fight/effects/blows.h"
#include "game/people/player/player.h"
#include "game/trials/expeditions/copy.h"

bool ExpeditionCopy::Hazard::hits(const vec3& p) const {
  const dvec3 way = dvec3(p) - at;
  if (std::abs(way.y) > 3) return false;
  return strip ? std::abs(way.x) < 2 && std::abs(way.z) < 15 : std::hypot(way.x, way.z) < radius;
}

void ExpeditionCopy::threaten() {
  const std::vector<Player*> alive = run.members(false);
  for (const Hazard& h : hazards)
    if (main.clock >= h.strikes_at)
      for (Player* p : alive) if (h.hits(p->position())) p->take_damage(whole(double(p->max_hp) * 0.16), nullptr);
  std::erase_if(hazards, [this](const Hazard& h) { return main.clock >= h.strikes_at; });
  if (main.clock >= next_hazard && !alive.empty()) lay(*alive[size_t(main.chance.whole(0, i64(alive.size()) - 1))]);
  if (main.clock >= next_pulse) heal();
}

void ExpeditionCopy::lay(const Player& under) {
  const dvec3 him = dvec3(under.position());
  const double side = whole(main.clock) % 2 ? -1 : 1, x = him.x - subnet::origin(slot).x;
  double warns = 2.2;
  Hazard h{{him.x, subnet::FLOOR + 0.06, him.z}, 3.8, 0};
  const auto across = [&](double at) { h = {subnet::in(slot, at, 0), 2, 0, true}; };
  switch (venture.rule) {
    case Venture::REPAIR:
      if (room == 0) across(clamp(x, -10.0, 13.0));
      if (room == 1) h = {place(0, 9 * side), 5.5, 0};
      break;
    case Venture::PRESSURE:
      h.radius = 3.6;
      if (room == 1) h = {place(6, 10 * side), 6.5, 0};
      if (room == 2) across(x), warns = 2.6;
      break;
    case Venture::BLOOD:
      h.radius = room == 2 ? 5.5 : 4.5;
      warns = 2.4;
      break;
    case Venture::REFUGE: case Venture::STORM: case Venture::SEAL:  // Not built yet. The safe circle, the rod that draws lightning, the order of the seals.
      warns = 3.2;
  }
  h.strikes_at = main.clock + warns;
  next_hazard = std::max(main.clock + (device ? 8 : 5), h.strikes_at + 1);
  for (const Player* p : run.members())
    for (int i = h.strip ? -3 : 0; i <= (h.strip ? 3 : 0); ++i) show(*p, Telegraph{vec3(h.at + dvec3(0, 0, 4 * i)), h.radius, warns, "fire"});
  hazards.push_back(h);
}

void ExpeditionCopy::heal() {
  next_pulse = main.clock + 4;
  const auto& all = run.troop.all();
  const auto drones = std::count_if(all.begin(), all.end(), [](const Monster* m) { return m->alive() && m->kind->key == std::string_view("sn_drone"); });
  const double part = venture.rule == Venture::BLOOD && !device ? 0.035 : venture.rule == Venture::REPAIR && room == 2 ? 0.015 * double(drones) : 0;
  for (Monster* m : all) if (m->alive() && m->rank == Kind::CHIEF) m->heal(whole(double(m->max_hp) * part));
}

std::string ExpeditionCopy::use_device(Player& by) {
  const auto& all = run.troop.all();
  if (distance(dvec3(by.position()), subnet::device(slot, room)) > subnet::REACH) return "Apropie-te de consola auxiliară.";
  if (!fights || device) return "Consola auxiliară este deja oprită.";
  if (venture.rule == Venture::BLOOD && std::any_of(all.begin(), all.end(), [](const Monster* m) { return m->alive() && m->rank != Kind::CHIEF; }))
    return "Învinge toate slugile înainte să aprinzi pecetea de argint.";
  device = true;
  for (Monster* m : all) m->pressure_armour = false;
  tell_all();
  switch (venture.rule) {
    case Venture::PRESSURE: return "Valva este deschisă. Presiunea scade, iar armura alimentată a șefului este oprită.";
    case Venture::BLOOD: return "Pecetea arde. Strigoii nu își mai pot reface viața.";
    case Venture::REFUGE: return "Altar aprins. Cercul de refugiu este mai larg, iar cântecul vine mai rar.";
    case Venture::STORM: return "Paratrăsnet activ. Atrage fulgerul lângă tijă, apoi ieși din cerc.";
    default: return "Securitatea auxiliară a fost oprită. Frecvența suprasarcinilor scade.";
  }
}
