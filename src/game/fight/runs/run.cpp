#include "game/fight/runs/run.h"
#include "game/hub/realm/realm.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"

Run::Run(Main& m, Rules r) : main(m), troop(m, r.troop), rules(std::move(r)) { main.services.need<Rounds>().steps.add([this](double dt) { step(dt); }); }

void Run::begin(const std::vector<Player*>& all, Task<> stages) {
  if (!ready()) return;
  on = true;
  ends.reset();
  began = main.clock;
  until = INFINITY;
  empty_since = -1;
  settle(all);
  tasks.run(std::move(stages));
}
void Run::settle(const std::vector<Player*>& all) {
  party.clear();
  level = 1;
  size = i64(all.size());
  for (Player* p : all) {
    add(*p);
    level = std::max(level, p->level);
  }
}
void Run::add(Player& p) { party.push_back({Realm::key(p), p.label, p.klass}); }

bool Run::takes_part(const Player& p) const {
  return std::any_of(party.begin(), party.end(), [key = Realm::key(p)](const Member& m) { return m.key == key; });
}
std::vector<Player*> Run::inside(bool fallen) const {
  std::vector<Player*> all;
  for (Player& p : main.players) if ((fallen || !p.dead) && rules.inside(p)) all.push_back(&p);
  return all;
}
std::vector<Player*> Run::members(bool fallen) const {
  std::vector<Player*> all = inside(fallen);
  std::erase_if(all, [this](const Player* p) { return !takes_part(*p); });
  return all;
}
Player* Run::nearest(const vec3& at) const {
  Player* best = nullptr;
  for (Player* p : inside(false)) if (!best || distance(p->position(), at) < distance(best->position(), at)) best = p;
  return best;
}
void Run::tell(const std::string& text) const { for (const Player& p : main.players) if (takes_part(p)) main.tell(p, text); }

void Run::step(double dt) {
  if (!on) {
    if (!resting || main.clock < rests_until) return;
    resting = false;
    if (rules.rested) rules.rested();
    return;
  }
  tasks.step(dt);
  if (main.tick % 6 == 0) watch();
  if (!ends) return;
  on = false;
  tasks.clear();
  troop.rest();
  rests_until = main.clock + rules.rests;
  resting = rules.rests > 0;
  if (rules.ended) rules.ended(*ends);
  if (!on) party.clear();  // else the next one began there
}

void Run::watch() {
  if (rules.open)
    for (Player* p : inside()) {
      if (takes_part(*p)) continue;
      add(*p);
      if (rules.joined) rules.joined(*p);
    }
  if (main.clock > until) end(End::TIME);
  if (!members(rules.fallen_count).empty()) {
    empty_since = -1;
    return;
  }
  if (empty_since < 0) empty_since = main.clock;
  if (main.clock - empty_since >= rules.empty) end(members().empty() ? End::LEFT : End::FELL);
}
