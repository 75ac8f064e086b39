#include "game/trials/strigoi/strigoi.h"
#include "engine/base/switches.h"
#include "game/fight/fights.h"
#include "game/fight/monster/troop.h"
#include "game/hub/rounds.h"
#include "game/land/places/closed.h"
#include "game/things/items/price.h"
#include "game/trials/effects.h"

namespace {
const Switch SWITCH{"--strigoitest", "a strigoi comes after 32 s"};
constexpr double SAME_PLACE = 30, HEARD = 60;          // metres
constexpr double KEPT = 1800, WALKS = 1200, LIES = 6;  // seconds
constexpr size_t MOST = 8;
constexpr i64 PRIZE = 250;                             // kreds for each of its levels
constexpr Color PALE{0.6, 1, 0.75};
}  // namespace

bool FallsOfOne::add(const vec3& at, double now, bool room) {
  std::erase_if(all, [&](const Fall& f) { return now - f.when > KEPT; });
  const bool again = std::any_of(all.begin(), all.end(), [&](const Fall& f) { return distance(f.at, at) <= SAME_PLACE; });
  all.push_back({at, now});
  if (again && room) all.clear();
  return again && room;
}

Strigoi::Strigoi(Main& m) : main(m) {
  main.fights->player_fell.add([this](Player& p, Fighter*) { fell(p); });
  main.services.need<Rounds>().owns(tasks);
  if (main.args.has("--strigoitest")) tasks.run(try_out(*this));
}
Task<> Strigoi::try_out(Strigoi& of) {
  co_await after(32);
  for (const Player& p : of.main.players) {
    if (p.is_bot()) continue;
    of.rise(p, p.position() + facing_of(p.motion.facing) * 6.f);
    break;
  }
}

void Strigoi::fell(const Player& p) {
  if (p.is_bot() || closed_at(main.world.ground, dvec3(p.position())) || main.fights->duels.first(p)) return;
  if (falls[p.account].add(p.position(), main.clock, !up.contains(p.account) && up.size() < MOST)) rise(p, p.position());
  std::erase_if(falls, [&](const auto& row) { return row.second.all.empty() || main.clock - row.second.all.back().when > KEPT; });
}

void Strigoi::rise(const Player& owner, const vec3& at) {
  if (!up.insert(owner.account).second) return;
  const vec3 spot = main.world.ground.on_ground(at, 0.05);
  const Map look{
      {"name", owner.label},
      {"class", owner.klass},
      {"race", owner.race},
      {"equip", to_value(owner.bag.equip)},
      {"hidden", to_value(owner.bag.hidden)},
  };
  tasks.run(walk(*this, owner.account, owner.label, owner.klass, look, spot, owner.level));
  main.mention(owner, "Ai căzut de două ori în același loc: acolo s-a ridicat strigoiul tău. Umblă 20 de minute; oricine îl poate liniști.");
  for (const Player& p : main.players)
    if (&p != &owner && distance(p.position(), spot) <= HEARD)
      main.tell(p, phrase("Strigoiul lui %s s-a ridicat aproape de tine.", owner.label));
}

Task<> Strigoi::walk(Strigoi& of, std::string account, std::string label, std::string klass, Map look, vec3 at, i64 level) {
  Main& main = of.main;
  Troop troop(main, {.fell = [&](Monster& m, Fighter* by) { of.rests(m, by ? by->player() : nullptr, account); }, .lies = LIES});
  const bool close = klass == "razboinic" || klass == "asasin";
  Monster* m = troop.wake(close ? "p_strigoi_m" : "p_strigoi_r", {.at = at, .level = level, .life = {3.2}, .blows = 1.25, .looks = Map{{"ghost", look}}});
  show(main, StrigoiRises{at, m->number});
  show(main, FloatText{at + vec3(0, 2.6f, 0), phrase("Strigoiul lui %s se ridică!", label), PALE});
  for (const double until = main.clock + WALKS; m->alive() && main.clock < until;) co_await after(0.5);
  if (!m->alive()) {
    co_await after(LIES);
    co_return;
  }
  show(main, StrigoiRises{m->position()});
  of.up.erase(account);
}

void Strigoi::rests(const Monster& m, Player* by, const std::string& account) {
  up.erase(account);
  show(main, StrigoiRests{m.position()});
  if (!by) return;
  const Reward prize{.purse = PRIZE * m.level};
  prize.give(*by);
  show(*by, FloatText{m.position() + vec3(0, 2.4f, 0), phrase("Strigoi liniștit! +%d kreds", prize.purse), PALE, "reward"});
  if (by->account == account) {
    prize.give(*by);
    main.mention(*by, phrase("Ți-ai liniștit propriul strigoi. Primești încă %d kreds.", prize.purse));
    return;
  }
  for (const Player& p : main.players) if (p.account == account) main.mention(p, phrase("Strigoiul tău a fost liniștit de %s.", by->label));
}
