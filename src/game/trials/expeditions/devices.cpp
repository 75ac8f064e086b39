// What makes a copy's rooms hard, and what its players switch on against it.
#include "game/fight/effects/show.h"
#include "game/trials/expeditions/copy.h"

void ExpeditionCopy::threaten() {
  const std::vector<Player*> alive = run.members(false);
  const Arena arena = Arena::of(slot, room);
  for (const Laid& l : hazards) if (main.clock >= l.strikes_at) strike(l.hazard, alive, arena);
  std::erase_if(hazards, [this](const Laid& l) { return main.clock >= l.strikes_at; });
  if (main.clock >= next_hazard) lay(alive, arena);
  if (main.clock >= next_pulse) heal();
}

void ExpeditionCopy::strike(const Hazard& h, const std::vector<Player*>& alive, const Arena& arena) {
  for (Player* p : alive) if (h.hits(arena, dvec3(p->position()))) p->take_damage(whole(double(p->max_hp) * 0.16), nullptr);
  if (!h.grounded) return;
  for (Monster* m : run.troop.all()) {  // the lightning runs through the ground into their master
    if (!m->alive() || m->rank != Kind::CHIEF) continue;
    const i64 harm = std::min(whole(double(m->max_hp) * 0.08), m->hp - 1);
    m->hp -= harm;
    show_over(*m, 2.4, phrase("%d", harm), {0.45, 0.75, 1});
  }
  ++bolts;
  tell_all();
}

void ExpeditionCopy::lay(const std::vector<Player*>& alive, const Arena& arena) {
  if (venture.rule == Venture::SEAL && device) return;
  Hazard::Fight fight{slot, room, device};
  for (const Player* p : alive) fight.all.push_back(dvec3(p->position()));
  std::vector<dvec3> targets = fight.all;
  if (venture.rule == Venture::STORM || venture.rule == Venture::SEAL) std::erase_if(targets, [&](const dvec3& at) { return !arena.holds(at); });
  if (targets.empty()) return;
  Hazard h = Hazard::next(fight, targets[size_t(main.chance.whole(0, i64(targets.size()) - 1))], other_side);
  other_side = !other_side;
  h.number = ++laid;
  hazards.push_back({h, main.clock + h.warns});
  next_hazard = main.clock + std::max(device ? 8.0 : 5.0, h.warns + 1);
  tell_all();
}

void ExpeditionCopy::heal() {
  next_pulse = main.clock + 4;
  const std::vector<Monster*>& all = run.troop.all();
  const auto drones = std::count_if(all.begin(), all.end(), [](const Monster* m) { return m->alive() && m->kind->key == std::string_view("sn_drone"); });
  const double part = healing(venture.rule, room, device, drones);
  for (Monster* m : all) if (m->alive() && m->rank == Kind::CHIEF) m->heal(whole(double(m->max_hp) * part));
}
double ExpeditionCopy::healing(Venture::Rule rule, int room, bool device, i64 drones) {
  if (rule == Venture::BLOOD) return device ? 0 : 0.035;
  return rule == Venture::REPAIR && room == 2 ? 0.015 * double(drones) : 0;
}

std::string ExpeditionCopy::use_device(const Player& by) {
  if (distance(dvec3(by.position()), expeditions::device(slot, room)) > expeditions::REACH) return "Apropie-te de consola auxiliară.";
  if (venture.rule == Venture::SEAL) return "Folosește cele trei sigilii în ordinea înscrisă.";
  if (!fights || device) return "Consola auxiliară este deja oprită.";
  const std::vector<Monster*>& all = run.troop.all();
  if (venture.rule == Venture::BLOOD && std::any_of(all.begin(), all.end(), [](const Monster* m) { return m->alive() && m->rank != Kind::CHIEF; }))
    return "Învinge toate slugile înainte să aprinzi pecetea de argint.";
  switch_on();
  switch (venture.rule) {
    case Venture::PRESSURE: return "Valva este deschisă. Presiunea scade, iar armura alimentată a șefului este oprită.";
    case Venture::BLOOD: return "Pecetea arde. Strigoii nu își mai pot reface viața.";
    case Venture::REFUGE: return "Altar aprins. Cercul de refugiu este mai larg, iar cântecul vine mai rar.";
    case Venture::STORM: return "Paratrăsnet activ. Atrage fulgerul lângă tijă, apoi ieși din cerc.";
    default: return "Securitatea auxiliară a fost oprită. Frecvența suprasarcinilor scade.";
  }
}

std::string ExpeditionCopy::light_seal(const Player& by, int choice) {
  constexpr const char* LIT = "Sigiliile sunt aprinse. Armura gardianului este desfăcută.";
  if (venture.rule != Venture::SEAL || !run.takes_part(by)) return {};
  if (distance(dvec3(by.position()), expeditions::seal(slot, room, choice)) > expeditions::REACH) return "Apropie-te de sigiliu.";
  if (!fights) return "Pornește încercarea la pupitru.";
  if (device) return LIT;
  const bool right = seals::ORDER[room][lit] == choice;
  lit = right ? lit + 1 : 0;
  if (lit == 3) {
    hazards.clear();
    switch_on();
    return LIT;
  }
  tell_all();
  return right ? "Sigiliu corect. Continuă secvența." : "Semn greșit. Reia secvența de la primul sigiliu.";
}

void ExpeditionCopy::switch_on() {
  device = true;
  for (Monster* m : run.troop.all()) m->pressure_armour = false;
  tell_all();
}
