#include "game/trials/expeditions/expeditions.h"
#include "game/fight/fights.h"
#include "game/fight/runs/ways.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rounds.h"
#include "game/people/player/party.h"
#include "game/things/requests/requests.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/spoils.h"

namespace {
bool has_spoils(const Player& p) {
  const Spoils* s = p.pockets.find<Spoils>();
  return s && *s;
}
}  // namespace

Expeditions::Expeditions(Main& m) : main(m), state(m, [this](const Player& p) {
  const ExpeditionCopy* copy = of(p);
  return copy ? copy->told(p) : s_expedition();
}) {
  for (int slot = 0; slot < expeditions::COPIES; ++slot) copies.emplace_back(main, slot, [this](const Player& p) { state.tell(p); });
  main.services.need<Rounds>().every(60, [this] { for (const ExpeditionCopy& copy : copies) if (copy.run.on) copy.tell_all(); });
  main.services.need<Requests>().on("subnet", [this](Player& p, i64 n) { return ask(p, ExpeditionAsk(n)); });
  main.fights->rises_at.add([this](const Player& p) -> std::optional<vec3> {
    if (copy_at(dvec3(p.position())).kind != Closed::EXPEDITION) return {};
    if (const ExpeditionCopy* copy = of(p)) return copy->rises_at();
    const dvec2 out = way_out(main.world.ground, copy_at(dvec3(p.position())));
    return main.world.ground.on_ground({float(out.x), 0, float(out.y)});
  });
  main.fights->goes_home.add([this](Player& p) -> std::string {
    if (copy_at(dvec3(p.position())).kind != Closed::EXPEDITION) return {};
    leave(p);
    return "Ai revenit la intrarea în expediție.";
  });
}

ExpeditionCopy* Expeditions::of(const Player& p) {
  const auto copy = std::find_if(copies.begin(), copies.end(), [&](const ExpeditionCopy& c) { return c.expects(p); });
  return copy == copies.end() ? nullptr : &*copy;
}

std::string Expeditions::ask(Player& p, ExpeditionAsk what) {
  const bool at_entrance = expeditions::entrance(dvec3(p.position())) >= 0, inside = copy_at(dvec3(p.position())).kind == Closed::EXPEDITION;
  ExpeditionCopy* copy = of(p);
  switch (what) {
    case ExpeditionAsk::ALONE: case ExpeditionAsk::GROUP: case ExpeditionAsk::JOIN:
      if (!main.services.need<Spine>().owns(p.position())) return {};  // he is on his way to the program that has his run
      if (!at_entrance) return "Apropie-te de intrarea în expediție.";
      if (main.fights->duels.first(p)) return "Încheie duelul sau arena înainte să intri.";
      if (what != ExpeditionAsk::JOIN) return open(p, what == ExpeditionAsk::GROUP);
      return copy ? copy->join(p) : "Nu ai o expediție disponibilă.";
    case ExpeditionAsk::LEAVE:
      if (!inside) return {};
      if (main.clock - p.hurt_at < 8) return "Poți ieși după 8 secunde fără să fii lovit.";
      leave(p);
      return "Ai revenit la intrarea în expediție.";
    case ExpeditionAsk::GIVE_UP:
      if (!at_entrance) return {};
      leave(p);
      return "Ai părăsit expediția.";
    case ExpeditionAsk::TAKE: return take(p);
    case ExpeditionAsk::BEGIN: return copy && copy->holds(p.position()) ? copy->begin(p) : "";
    case ExpeditionAsk::DEVICE: return copy && copy->holds(p.position()) ? copy->use_device(p) : "";
    case ExpeditionAsk::SUN: case ExpeditionAsk::LEAF: case ExpeditionAsk::MOON:
      return copy && copy->holds(p.position()) ? copy->light_seal(p, int(i64(what) - i64(ExpeditionAsk::SUN))) : "";
  }
  return {};
}

std::string Expeditions::open(Player& p, bool group) {
  const int expedition = expeditions::entrance(dvec3(p.position()));
  const i64 level = Venture::of(expedition).level;
  if (p.level < level) return phrase("Expediția se deschide de la nivelul %d.", level);
  if (ways::fights(p)) return "Nu poți intra în expediție în timpul luptei.";
  if (has_spoils(p)) return "Ridică recompensa precedentă de la terminal înainte să începi din nou.";
  if (ExpeditionCopy* copy = of(p)) return copy->join(p);
  std::vector<std::string> others;
  if (group) {
    const Party* party = p.pockets.find<Party>();
    if (!party || !party->number) return "Formează întâi un grup cu tasta P.";
    if (party->members.front() != Realm::key(p)) return "Liderul grupului deschide expediția.";
    others = {party->members.begin() + 1, party->members.end()};
    for (const std::string& key : others) {
      const Player* o = main.services.need<Realm>().here(key);
      if (!o || o->dead || o->level < level || distance(dvec3(o->position()), EXPEDITIONS[expedition].entry) > 5)
        return phrase("Toți membrii trebuie să fie în viață, de nivel %d+ și lângă intrare, pe același canal.", level);
      if (of(*o) || has_spoils(*o)) return "Un membru are deja o expediție sau o recompensă în așteptare.";
    }
  }
  for (int i = 0; i < expeditions::SLOTS; ++i) {
    ExpeditionCopy& copy = copies[size_t(expedition * expeditions::SLOTS + i)];
    if (!copy.run.ready()) continue;
    copy.open(p, std::move(others));
    switch (copy.venture.rule) {
      case Venture::REFUGE: return "Expediție: apasă G la altarul lunii când sunteți pregătiți.";
      case Venture::BLOOD: return "Expediție: apasă G la altarul jurământului când sunteți pregătiți.";
      case Venture::STORM:
      case Venture::SEAL: return "Expediție: apasă G la pupitru când sunteți pregătiți.";
      default: return "Expediție: apasă G la consola de pornire când sunteți pregătiți.";
    }
  }
  return "Toate expedițiile sunt ocupate. Încearcă din nou în câteva minute.";
}

void Expeditions::leave(Player& p) {
  if (ExpeditionCopy* copy = of(p)) copy->leave(p);
  ways::bring_out(p);
  state.tell(p);
}

std::string Expeditions::take(Player& p) {
  const Closed in = copy_at(dvec3(p.position()));
  const bool at_chest = in.kind == Closed::EXPEDITION && distance(dvec3(p.position()), expeditions::chest(in.copy)) <= expeditions::REACH;
  if (!at_chest && expeditions::entrance(dvec3(p.position())) < 0) return "Apropie-te de cufăr sau de intrarea în expediție.";
  if (!has_spoils(p)) return "Nu ai o recompensă de ridicat.";
  const Reward reward = p.pockets.of<Spoils>().reward();
  if (!reward.fits(p)) return "Eliberează un loc în inventar. Recompensa rămâne păstrată.";
  const Spoils had = std::exchange(p.pockets.of<Spoils>(), {});
  if (had.misses >= 0) p.pockets.of<Atlas>().rows[EXPEDITIONS[had.expedition].id].misses = had.misses;
  reward.give(p);
  main.characters->save(p);
  return "Recompensă primită: echipament, experiență, kreds și materiale.";
}
