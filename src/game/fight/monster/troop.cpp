#include "game/fight/monster/troop.h"
#include "game/fight/effects/blows.h"
#include "game/fight/monster/list.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

static Owner nobody;  // whose those are that sleep until somebody needs them

Troop::Troop(Main& main) : main(main), rules() {}
Troop::Troop(Main& main, Rules rules) : main(main), rules(std::move(rules)) {}

Monster& Troop::body(std::string_view kind, const Call& call) {
  for (Monster& m : main.monsters)
    if (m.owner == &nobody && kind == m.kind->key && m.duty == call.duty && m.camp == rules.camp && m.tags == rules.tags) return m;
  const Spawn spawn{.kind = &kind_of(kind), .at = call.at, .level = int(call.level), .dormant = true, .duty = call.duty, .camp = rules.camp};
  Monster& fresh = main.monsters.join(std::make_unique<Monster>(main, spawn, i64(main.monsters.size())));
  fresh.tags = rules.tags;
  main.calls.send(main.everyone(), s_mob_add{{fresh.entry()}});
  return fresh;
}

Monster* Troop::wake(std::string_view kind, const Call& call) {
  if (own.size() >= rules.most) {
    const auto fallen = std::find_if(own.begin(), own.end(), [](const Monster* m) { return m->state == Monster::State::DEAD && !m->chief; });
    if (fallen == own.end()) return nullptr;
    let_go(**fallen);
  }
  Monster& m = body(kind, call);
  own.push_back(&m);
  m.owner = this;
  if (!call.looks.empty()) {
    m.tags = call.looks;
    main.calls.send(main.everyone(), s_ghost{m.number, m.tags});
  }
  m.blocks = call.blocks;
  m.level = call.level;
  m.home = m.goal = call.at;
  m.forget_life();
  m.boost({"call", call.life, call.blows});
  ++m.lives;
  if (call.chief) {
    m.chief = call.chief;
    call.chief->minions.push_back(m);
    m.sleep();
    return &m;
  }
  m.come_back();
  if (call.hunts) {
    m.target = call.hunts;
    m.state = Monster::State::CHASE;
  }
  if (call.appears) show(main, Summoned{call.at});
  return &m;
}

i64 Troop::up() const { return std::count_if(own.begin(), own.end(), [](const Monster* m) { return m->alive(); }); }
void Troop::rest() { for (Monster* m : std::vector(own)) if (m->state != Monster::State::DEAD || m->chief) let_go(*m); }
Troop::~Troop() { while (!own.empty()) let_go(*own.back()); }
void Troop::let_go(Monster& m) {
  std::erase(own, &m);
  for (const Ref<Monster>& follower : std::exchange(m.minions, {})) {  // nobody calls them any more
    if (!follower || follower->chief != &m) continue;
    follower->chief = nullptr;
    if (!follower->alive() && follower->owner == this) let_go(*follower);
  }
  m.sleep();
  m.chief = nullptr;
  m.tags = rules.tags;
  m.owner = &nobody;
}

void Troop::fell(Monster& m, Fighter* by) {
  if (!m.chief) main.tasks.run(lay_down(m, rules.lies));  // a follower may be called once more
  if (rules.fell) rules.fell(m, by);
}
Task<> Troop::lay_down(Ref<Monster> fallen, double seconds) {
  const i64 life = fallen->lives;
  co_await after(seconds);
  if (fallen && fallen->lives == life && fallen->state == Monster::State::DEAD) static_cast<Troop*>(fallen->owner)->let_go(*fallen);
}
