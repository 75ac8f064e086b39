#include "game/trials/expeditions/copy.h"
#include "engine/base/contains.h"
#include "game/fight/fights.h"
#include "game/fight/runs/ways.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/saved.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/spoils.h"

namespace {
constexpr double GIVEN_UP = 120, LONGEST = 45 * 60, LONGEST_DONE = 40 * 60;  // seconds
constexpr const char* NOT_FIGHTING = "Nu poți intra în expediție în timpul luptei.";
}  // namespace

ExpeditionCopy::ExpeditionCopy(Main& m, int slot, Tell tell)
    : slot(slot),
      run(m, {.inside = [this](const Player& p) { return holds(p.position()); }, .open = false, .fallen_count = true, .empty = GIVEN_UP,
              .ended = [this](Run::End) {
                for (Player* p : run.members()) ways::bring_out(*p);
                tell_all();
                called.clear();
              },
              .troop = {.fell = [this](Monster&, Fighter*) { tell_all(); },
                        .may_strike = [this](const Player& p, const Monster&) { return holds(p.position()) && run.takes_part(p); },
                        .holds = [this](const Player& p, const Monster& m) { return in_arena(p.position()) && in_arena(m.position()); },
                        .pays = false}}),
      main(m), tell(std::move(tell)) {}

bool ExpeditionCopy::names(const Player& p) const { return run.takes_part(p) || contains(called, Realm::key(p)); }
void ExpeditionCopy::tell_all() const { for (const Player& p : main.players) if (names(p)) tell(p); }
bool ExpeditionCopy::leads(const Player& p) const {  // of those who play here now, who came first
  const Realm& realm = main.services.need<Realm>();
  const auto first = std::find_if(run.party.begin(), run.party.end(), [&](const Run::Member& m) { return realm.here(m.key); });
  return first != run.party.end() && first->key == Realm::key(p);
}
s_expedition ExpeditionCopy::told(const Player& to) const {
  s_expedition now{
      .slot = slot,
      .room = room,
      .left = run.troop.up(),
      .called = i64(called.size() + run.party.size()),
      .joined = i64(run.party.size()),
      .begun = begun,
      .fights = fights,
      .done = done,
      .device = device,
      .leads = leads(to),
      .seals = lit,
      .bolts = bolts,
  };
  for (const Laid& l : hazards) now.hazards.emplace_back(l.hazard).left = std::max(0.0, l.strikes_at - main.clock);
  return now;
}

// ---- in and out

void ExpeditionCopy::open(Player& by, std::vector<std::string> others) {
  room = 0;
  lit = 0;
  begun = fights = done = device = false;
  laid = bolts = 0;
  hazards.clear();
  called = std::move(others);
  run.begin({&by}, rooms(*this));
  run.lasts(LONGEST);
  ways::bring(by, vec3(place(-12, 0)));
  by.face(vec3(expeditions::console(slot, room)));
  const Realm& realm = main.services.need<Realm>();
  for (const std::string& key : called)
    if (const Player* p = realm.here(key)) main.tell(*p, "Expediția este pregătită. La intrarea expediției, apasă G și alege Alătură-te.");
  tell_all();
}

std::string ExpeditionCopy::join(Player& p) {
  if (p.level < venture.level) return phrase("Expediția se deschide de la nivelul %d.", venture.level);
  if (expeditions::entrance(dvec3(p.position())) != expedition && !holds(p.position())) return "Mergi la intrarea acestei expediții.";
  if (ways::fights(p)) return NOT_FIGHTING;
  if (!run.takes_part(p)) {
    if (begun) return "Expediția a început deja.";
    std::erase(called, Realm::key(p));
    run.add(p);
  }
  ways::bring(p, vec3(place(-12, 0)));
  p.face(vec3(expeditions::console(slot, room)));
  tell_all();
  return "Te-ai alăturat expediției.";
}

void ExpeditionCopy::leave(Player& p) {
  const std::string key = Realm::key(p);
  run.remove(key);
  std::erase(called, key);
  if (run.party.empty() && called.empty()) run.end(Run::End::LEFT);
  tell_all();
}

// ---- the fights

Task<> ExpeditionCopy::rooms(ExpeditionCopy& of) {
  while (!of.done) {
    of.show_gates();
    of.tell_all();
    while (!of.fights) co_await after(0.1);
    const bool won = co_await fight(of);
    of.fights = of.device = false;  // the next room's device is dark
    of.lit = 0;
    of.hazards.clear();
    if (!won) continue;
    for (Player* p : of.run.members()) atlas::step(*p, EXPEDITIONS[of.expedition].id, of.token, of.room + 1);
    if (of.room < 2) ++of.room;
    else of.done = true;
  }
  of.pay();
  of.run.lasts(std::max(0.0, LONGEST_DONE - of.run.seconds()));
  of.tell_all();
}

Task<bool> ExpeditionCopy::fight(ExpeditionCopy& of) {
  of.wake();
  of.tell_all();
  for (double alive = of.main.clock; of.run.troop.up();) {  // when somebody still was
    co_await after(0.1);
    of.threaten();
    if (!of.run.members(false).empty()) alive = of.main.clock;
    if (of.main.clock - alive <= 0.6) continue;
    of.run.troop.rest();
    co_return false;
  }
  co_return true;
}

std::string ExpeditionCopy::begin(Player& by) {
  if (done) return "Expediția este încheiată. Ridică recompensa de la cufăr.";
  if (distance(dvec3(by.position()), expeditions::console(slot, room)) > expeditions::REACH) return "Apropie-te de consola sectorului.";
  if (fights) return "Sectorul este deja activ.";
  if (!begun) {
    if (!leads(by)) return "Liderul pornește expediția.";
    settle(by);
  }
  fights = true;
  return "Sector activat. Urmărește avertizările de pe podea.";
}

/// Whoever is there now, alive, takes part in it; all others are too late.
void ExpeditionCopy::settle(const Player& leader) {
  std::vector<const Player*> named;
  for (const Player& p : main.players) if (names(p)) named.push_back(&p);
  std::vector<Player*> party = run.members(false);
  std::iter_swap(party.begin(), std::find(party.begin(), party.end(), &leader));
  called.clear();
  run.settle(party);
  run.level = clamp(run.level, venture.level, venture.level + 16);
  begun = true;
  for (const Player* p : named) {
    if (names(*p)) continue;
    main.tell(*p, "Expediția a început deja.");
    tell(*p);
  }
  token = atlas::token();
  for (Player* p : party) atlas::start(*p, EXPEDITIONS[expedition].id, token);
}

void ExpeditionCopy::wake() {
  const double others = double(run.size - 1);
  for (const Venture::Foe& f : venture.waves[room]) {
    const bool chief = kind_of(f.kind).rank == Kind::CHIEF;
    Monster* m = run.troop.wake(f.kind, {
        .at = vec3(place(f.x, f.z)),
        .level = run.level,
        .life = {1 + 0.65 * others, chief ? 1 : 2.1},
        .blows = 0.65 * (1 + 0.12 * others),
        .appears = true,
    });
    if (m) m->pressure_armour = chief && (venture.rule == Venture::PRESSURE || venture.rule == Venture::SEAL);
  }
  next_hazard = main.clock + 5;
  next_pulse = main.clock + 8;
}

void ExpeditionCopy::pay() {
  for (Player* p : run.members()) {
    p->pockets.of<Spoils>() = Spoils::roll(*p, expedition, run.level, main.chance.real());
    tell_bag(*p);
    mention_once_saved(*p, Spoils::KEPT);
  }
}

void ExpeditionCopy::show_gates() { for (int i = 0; i < 2; ++i) main.world.open("expedition", expeditions::gate(slot, i), room > i); }
