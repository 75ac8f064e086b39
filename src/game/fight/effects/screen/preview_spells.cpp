// Pieces of the preview: the mage, the protector, the hacker, the subclasses, the camps' duties.
#include "game/fight/duties/effects.h"
#include "game/fight/effects/screen/preview.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"
#include "game/things/effects.h"

namespace {
using P = EffectPreview;
std::vector<vec3> foes(const P& p) { return {p.at(5, 1.5), p.at(6.5, -1), p.at(4, -3)}; }

Task<> spell(P& p) {
  for (const auto& [kind, side] : {std::pair("fire", -4.0), {"frost", 0.0}, {"slam", 4.0}}) p.tell(Telegraph{p.at(5, side), 2.4, 1.15, kind, p.step});
  co_await after(1.15);
  for (const auto& [kind, side] : {std::pair("fire", -4.0), {"frost", 0.0}, {"slam", 4.0}}) p.tell(Burst{p.at(5, side), 2.4, kind, p.step});
}
Task<> heal(P& p) {
  p.begin(0, "p_heal");
  co_await after(0.55);
  p.tell(Healed{p.now(), p.step});
}
Task<> evolve(P& p) {
  p.tell(Evolved{p.now(), p.step});
  co_return;
}

// ---- the mage
Task<> fireball(P& p) {
  p.begin(0, "m_fire");
  co_await after(0.35);
  p.tell(Missile{"fire", p.at(0.5) + vec3(0, 1.45f, 0), p.at(9) + vec3(0, 0.7f, 0), 0.4, p.step});
  co_await after(0.4);
  p.tell(Burst{p.at(9), 2.4, "fire", p.step});
}
Task<> nova(P& p) {
  p.begin(1, "m_nova");
  co_await after(0.4);
  p.tell(Burst{p.now(), 6, "frost", p.step});
}
Task<> meteor(P& p) {
  p.begin(2, "m_enter", 0.8);
  const double radius = 4.5 * (1 + 0.08 * p.step);
  p.tell(Telegraph{p.at(6), radius, 1, "fire", p.step});
  p.tell(MeteorFalls{p.at(6), 1, p.step});
  co_await after(1);
  p.tell(Burst{p.at(6), radius, "fire", p.step});
}
Task<> blink(P& p) {
  const double side = p.turn % 2 ? 3.6 : -3.6, way = p.facing() + (p.turn % 2 ? -PI : PI) / 2;
  const vec3 from = p.at(5, side), to = p.at(5, -side);
  p.stand(from, way);
  co_await after(0.7);
  p.begin(3, "m_blink");
  co_await after(0.1);
  p.tell(MageBlinked{from, to, p.step, p.me});
  co_await next_step();
  p.stand(to, way);
}
Task<> blizzard(P& p) {
  p.begin(4);
  p.tell(BlizzardLaid{p.at(7), p.facing(), 3, p.step});
  co_return;
}
Task<> firewall(P& p) {
  p.begin(4, "m_fire");
  p.tell(FirewallLaid{p.at(3.5), p.facing(), 3, p.step});
  co_return;
}
Task<> phoenix(P& p) {
  p.begin(5, "m_fire");
  const vec3 up(0, 1, 0);
  p.tell(PhoenixHunts{p.me, p.at(0) + up * 1.5f, {p.at(6, 3) + up, p.at(8, -3) + up, p.at(4, -2) + up}, {0.6, 1.2, 1.7}, 4, p.step});
  co_await after(3.2);
  p.tell(Reborn{p.me, p.now()});
}

// ---- the protector
Task<> beam(P& p) {
  p.begin(2, "p_beam");
  for (const i64 burn : {0, 1, 2, 3, 4}) {
    co_await after(0.3);
    p.tell(HolyBeam{p.me, p.at(15), -1, burn, 5, p.step, {p.at(6), p.at(10)}});
  }
}
Task<> cross(P& p) {
  p.begin(1, "p_cross");
  co_await after(0.5);
  p.tell(HolyCross{p.at(0), p.facing(), 7.5, p.step, {p.at(4), p.at(0, 5)}});
}
Task<> ward(P& p) {
  p.stand(p.at(4.5), p.facing() + PI);
  co_await after(0.5);
  p.begin(3, "p_bless");
  p.tell(Warded{p.now(), p.step, p.me, 4.6});
  co_await after(0.6);
  for (int i = 0; i < 4; ++i) {
    co_await after(0.7);
    p.tell(WardHit{p.me, p.now() + facing_of(p.on.fx.random.real(0, TAU)) * 3.f});
  }
}
Task<> pool(P& p) {
  for (const i64 n : {1, 2, 3, 4}) {
    p.tell(LightGathered{p.me, n});
    co_await after(0.35);
  }
  p.act("p_cross");
  co_await after(0.4);
  p.tell(LightGathered{p.me, 0});
  p.tell(LightReleased{p.me, p.at(5), 2000 + 1500 * p.step});
}
Task<> hammer(P& p) {
  p.begin(5, "p_hammer");
  p.tell(HammerFalls{p.at(5), 0.55, p.step});
  co_await after(0.55);
  p.tell(HammerHops{p.at(5), p.at(6, -4), 0.35, p.step});
  co_await after(0.35);
  p.tell(HammerHops{p.at(6, -4), p.at(8, 2), 0.35, p.step});
}
Task<> sanctuary(P& p) {
  p.begin(4, "p_sanctum");
  co_await after(0.42);
  p.tell(SanctuaryLaid{p.now(), 3, p.step});
}
Task<> last_light(P& p) {
  p.begin(5, "p_last");
  co_await after(0.4);
  p.tell(Saved{p.me, 2, p.step});
}
Task<> chains(P& p) {
  p.begin(5, "p_chains");
  co_await after(0.35);
  p.tell(Chained{p.me, {p.at(7, 3), p.at(8, -2.5), p.at(5)}, 3, p.step});
}

// ---- the hacker
/// Monsters to play with, on a screen that knows none.
Task<> monsters(P& p, double seconds, std::vector<const char*> duties = {"", ""}) {
  if (p.on.mobs.alive()) co_return;
  std::vector<MobEntry> all;
  for (const char* duty : duties) {
    MobEntry e{.kind = "wolf", .home = p.at(4.5, 3 - 3.5 * double(all.size()))};
    if (*duty) e.tags.add("duty", duty);
    e.tags.add("camp_id", "preview");
    all.push_back(e);
  }
  p.on.mobs.take(all);
  for (double t = 0; t < seconds;) {
    for (size_t i = 0; i < all.size(); ++i) {
      MobRecord r{.number = i64(i), .position = all[i].home, .facing = p.facing() + PI, .hp = 50, .max_hp = 100, .lives = 1, .level = 30, .alive = true};
      p.on.mobs.know(r);
    }
    const double dt = co_await next_step();
    t += dt;
  }
  p.on.mobs.clear();
}
/// The living ones within 25 m, the nearest first.
std::vector<const Mob*> near(const P& p) {
  std::vector<const Mob*> all;
  p.on.mobs.each([&](const Mob& m) { if (m.is_alive() && m.shown() && distance(m.at, p.now()) < 25) all.push_back(&m); });
  std::sort(all.begin(), all.end(), [&](const Mob* a, const Mob* b) { return distance(a->at, p.now()) < distance(b->at, p.now()); });
  return all;
}
Task<> flood(P& p) {
  p.begin(2, "hk_flood");
  co_await after(0.55);
  p.tell(Flooded{p.me, p.now(), p.facing(), 14, p.step, {p.at(6, 2), p.at(9), p.at(7, -3)}});
}
Task<> virus(P& p) {
  p.tasks.run(monsters(p, 2.6));
  co_await after(0.3);
  p.act("throw", 1.3);
  const std::vector<const Mob*> all = near(p);
  for (size_t i = 0; i < std::min<size_t>(3, all.size()); ++i) p.tell(VirusShown{all[i]->number, 1 + all[i]->number % 5, all[i]->at});
  if (all.size() > 1) p.tell(VirusSpread{all[0]->at, {all[1]->at}});
}
Task<> node(P& p) {
  p.act("throw", 1.3);
  p.tell(NodeSet{p.me, p.at(5), 12, p.step});
  for (int i = 0; i < 2; ++i) {
    co_await after(1);
    p.tell(NodeArcs{p.me, p.at(5), {p.at(7, 2), p.at(8, -1), p.at(4, -3)}});
  }
}
Task<> burst_node(P& p) {
  p.tell(NodeBurst{p.me, p.at(5), 6.5, p.step});
  co_return;
}
Task<> rollback(P& p) {
  std::vector<vec3> way;
  for (int k = 0; k <= 30; ++k) way.push_back(p.at(6.5 - 2 * std::sin(k * PI / 30), -3.5 + 7 * k / 30.0));
  p.act("run");
  for (double t = 0; t < 2.4;) {
    const double x = 30 * t / 2.4;
    const vec3 from = way[size_t(x)], to = way[std::min<size_t>(30, size_t(x) + 1)];
    p.stand(glm::mix(from, to, float(x - std::floor(x))), ::facing(to - from));
    const double dt = co_await next_step();
    t += dt;
  }
  p.begin(3, "hk_rollback");
  std::reverse(way.begin(), way.end());
  p.tell(RolledBack{p.me, way.front(), way.back(), p.step, way});
  co_await next_step();
  p.stand(way.back(), p.facing());
}
Task<> backdoor(P& p) {
  p.tasks.run(monsters(p, 3));
  co_await after(0.3);
  p.begin(4, "hk_phone", 1.2);
  const std::vector<const Mob*> all = near(p);
  if (all.empty()) co_return;
  const i64 number = all[0]->number;
  p.tell(Exploited{number, 6, all[0]->at});
  if (all.size() > 1) p.tell(MonsterTurned{p.me, all[1]->number, 1.8, p.step});
  co_await after(2.2);
  if (const Mob* m = p.on.mobs.find(number)) p.tell(BackdoorShut{number, m->at, 2});
}
Task<> lag(P& p) {
  p.begin(5, "hk_laptop", 1.2);
  p.tell(LagLaid{p.me, p.at(6), 8, 5, p.step});
  co_await after(1.2);
  p.tell(LagSnaps{{{p.at(3, 1), p.at(7, 2)}, {p.at(4, -2), p.at(8, -3)}}});
}
Task<> drones(P& p) {
  p.act("hk_laptop");
  p.tell(DronesCalled{p.me, 6, p.step});
  for (int i = 0; i < 4; ++i) {
    co_await after(0.6);
    p.tell(DroneShoots{p.me, 0, p.at(7, p.on.fx.random.real(-3, 3))});
  }
}
Task<> chain(P& p) {
  p.begin(5, "hk_intercept", 1.1);
  std::vector<vec3> way;
  for (const Mob* m : near(p)) if (way.size() < 4) way.push_back(m->at);
  if (way.empty()) way = {p.at(5, 2), p.at(7), p.at(6, -3)};
  vec3 from = p.now();
  for (const vec3 to : way) {
    p.tell(ChainLeaps{p.me, from, {to}, p.step});
    from = to;
    co_await after(0.12);
  }
}
Task<> phone(P& p) {
  p.tasks.run(monsters(p, 3.6));
  co_await after(0.3);
  p.begin(6, "hk_phone");
  co_await after(0.55);
  if (const std::vector<const Mob*> all = near(p); !all.empty()) p.tell(MonsterTurned{p.me, all[0]->number, 2, p.step});
}
Task<> laptop(P& p) {
  p.begin(7, "hk_laptop");
  co_await after(0.7);
  p.tell(LifeDrained{p.me, foes(p), p.step});
  co_await after(1.7);
  p.begin(8, "hk_intercept");
  co_await after(0.5);
  p.tell(Intercepted{p.at(5), foes(p), 1, p.step});
}

// ---- subclasses
Task<> reaper(P& p) {
  p.act("se_scythe");
  co_await after(0.4);
  p.tell(Scythed{p.me, p.now(), 5 + 0.4 * p.step, p.step});
  co_await after(1);
  p.act("se_harvest");
  p.tell(Harvested{p.me, foes(p), p.step});
  co_await after(0.9);
  p.act("se_pact");
  p.tell(PactMade{p.me, 1, p.step});
}
Task<> totems(P& p) {
  p.act("to_war");
  for (const auto& [kind, side] : {std::pair("war", 4.0), {"bind", 0.0}, {"life", -4.0}}) p.tell(TotemSet{kind, p.at(3.5, side), 2.4, p.step});
  co_return;
}
Task<> guardian(P& p) {
  p.act("ev_guard");
  p.tell(GuardianCalled{p.me, 3, p.step});
  co_await after(1.2);
  p.tell(GuardianStrikes{p.me, p.at(5, 1)});
}
Task<> rift(P& p) {
  p.act("ev_rift");
  p.tell(RiftOpens{p.at(5), 1.5 + 0.1 * p.step, p.step});
  co_await after(1.5 + 0.1 * p.step);
  p.tell(Burst{p.at(5), 6 + 0.4 * p.step, "arcane", p.step});
}
Task<> wheel(P& p) {
  p.act("ev_wheel");
  p.tell(SpiritsCircle{p.me, 2.2, p.step});
  p.tell(RuneSeed{"so", p.now() + vec3(0, 0.75f, 0)});
  co_return;
}

// ---- camps
Task<> duties(P& p) {
  p.tasks.run(monsters(p, 5, {"vestitor", "scutier", "", "blestemat"}));
  co_await after(0.6);
  p.tell(CallBegun{0, 3});
  p.tell(SnareLaid{p.at(0.5, -1.5), 0.9, 15, p.at(4.5, -4)});
  co_await after(1);
  p.tell(Covered{2, 1});
  co_await after(0.8);
  p.tell(CallBroken{0});
  p.tell(SnareGone{p.at(0.5, -1.5), true});
  co_await after(0.6);
  p.tell(CallMade{0});
}

constexpr PreviewPiece PIECES[] = {
    {"spell", "mag", 2.6, spell},
    {"heal", "ocrotitor", 2.2, heal},
    {"evolve", "razboinic", 2.4, evolve},
    {"fireball", "mag", 2, fireball},
    {"nova", "mag", 1.8, nova},
    {"meteor", "mag", 2.6, meteor},
    {"blink", "mag", 2.6, blink},
    {"blizzard", "mag", 4, blizzard},
    {"firewall", "mag", 4.4, firewall},
    {"phoenix", "mag", 5, phoenix},
    {"beam", "ocrotitor", 2, beam},
    {"cross", "ocrotitor", 2, cross},
    {"ward", "ocrotitor", 6.7, ward},
    {"pool", "ocrotitor", 2.8, pool},
    {"hammer", "ocrotitor", 2.2, hammer},
    {"sanctuary", "ocrotitor", 3.6, sanctuary},
    {"lastlight", "ocrotitor", 2.8, last_light},
    {"chains", "ocrotitor", 3.6, chains},
    {"flood", "hacker", 1.8, flood},
    {"virus", "hacker", 3, virus},
    {"node", "hacker", 3, node},
    {"nodeburst", "hacker", 1.5, burst_node},
    {"rollback", "hacker", 4.2, rollback},
    {"backdoor", "hacker", 3.4, backdoor},
    {"lag", "hacker", 5.4, lag},
    {"drones", "hacker", 3, drones},
    {"chain", "hacker", 1.8, chain},
    {"phone", "hacker", 3.4, phone},
    {"laptop", "hacker", 4.6, laptop},
    {"reaper", "razboinic", 3.4, reaper},
    {"totems", "mag", 2.8, totems},
    {"guardian", "mag", 3.4, guardian},
    {"rift", "mag", 2.6, rift},
    {"wheel", "mag", 2.6, wheel},
    {"duties", "razboinic", 4.6, duties},
};
}  // namespace

std::span<const PreviewPiece> spell_pieces() { return PIECES; }
