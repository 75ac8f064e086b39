// More pieces for the preview: the protector, the hacker, the subclasses, the camps' duties.
#include "game/fight/duties/effects.h"
#include "game/fight/effects/screen/preview.h"
#include "game/fight/monster/screen/mobs.h"
#include "game/fight/skills/effects.h"

namespace {
using P = EffectPreview;
void begin(P& p, i64 slot, const char* move, double rate = 1) {
  p.tell(SkillBegun{p.me, slot, p.step, ""});
  p.act(move, rate);
}
std::vector<vec3> foes(const P& p) { return {p.at(5, 1.5), p.at(6.5, -1), p.at(4, -3)}; }

// ---- the protector
Task<> beam(P& p) {
  begin(p, 2, "p_beam");
  co_await after(0.3);
  const i64 burns = p.step >= 2 ? 5 : 4;
  for (i64 k = 0; k < burns; ++k) {
    p.tell(HolyBeam{p.me, p.at(14 + double(p.step)), -1, k, burns, p.step, {p.at(5), p.at(8)}});
    co_await after(0.3);
  }
}
Task<> cross(P& p) {
  begin(p, 1, "p_cross");
  co_await after(0.5);
  p.tell(HolyCross{p.at(4), p.facing(), 7 + 0.5 * p.step, p.step, foes(p)});
}
Task<> ward(P& p) {
  begin(p, 3, "p_bless");
  co_await after(0.3);
  p.tell(Warded{p.now(), p.step, p.me, 2.4});
  for (const double side : {2.0, -1.0, 0.5}) {
    co_await after(0.6);
    p.tell(WardHit{p.me, p.at(3, 2 * side)});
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
  begin(p, 5, "p_hammer");
  p.tell(HammerFalls{p.at(5), 0.55, p.step});
  co_await after(0.55);
  p.tell(HammerHops{p.at(5), p.at(6, -4), 0.35, p.step});
  co_await after(0.35);
  p.tell(HammerHops{p.at(6, -4), p.at(8, 2), 0.35, p.step});
}
Task<> sanctuary(P& p) {
  begin(p, 4, "p_sanctum");
  co_await after(0.42);
  p.tell(SanctuaryLaid{p.now(), 3, p.step});
}
Task<> last_light(P& p) {
  begin(p, 5, "p_last");
  co_await after(0.4);
  p.tell(Saved{p.me, 2, p.step});
}
Task<> chains(P& p) {
  begin(p, 5, "p_chains");
  co_await after(0.35);
  p.tell(Chained{p.me, foes(p), 2, p.step});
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
Task<> virus(P& p) {
  p.tasks.run(monsters(p, 3.2));
  co_await after(0.5);
  p.act("throw");
  for (const i64 n : {1, 2, 3, 4, 5}) {
    p.tell(VirusShown{0, n, p.at(4.5, 3)});
    co_await after(0.2);
  }
  p.tell(VirusSpread{p.at(4.5, 3), {p.at(4.5, -0.5)}});
  p.tell(VirusShown{1, 1, p.at(4.5, -0.5)});
  co_await after(0.6);
  p.tell(VirusShown{0, 0, p.at(4.5, 3)});
}
Task<> backdoor(P& p) {
  p.tasks.run(monsters(p, 3.6));
  co_await after(0.4);
  begin(p, 4, "hk_phone", 1.2);
  p.tell(MonsterTurned{p.me, 0, 1.8, p.step});
  p.tell(Exploited{1, 2, p.at(4.5, -0.5)});
  co_await after(2.2);
  p.tell(BackdoorShut{1, p.at(4.5, -0.5), 2});
}
Task<> flood(P& p) {
  begin(p, 1, "hk_flood");
  co_await after(0.55);
  p.tell(Flooded{p.me, p.now(), p.facing(), 14 + double(p.step), p.step, foes(p)});
}
Task<> node(P& p) {
  p.act("throw");
  co_await after(0.3);
  p.tell(NodeSet{p.me, p.at(3.5, 1), 12, p.step});
  p.tell(DronesCalled{p.me, 4, p.step});
  co_await after(0.9);
  p.tell(NodeArcs{p.me, p.at(3.5, 1), foes(p)});
  for (const i64 k : {0, 1, 2}) {
    p.tell(DroneShoots{p.me, k, p.at(7, -2)});
    co_await after(0.2);
  }
  p.tell(NodeBurst{p.me, p.at(3.5, 1), 6 + 0.5 * p.step, p.step});
  co_await after(0.6);
  p.tell(DronesGo{p.me});
}
Task<> lag(P& p) {
  begin(p, 5, "hk_laptop", 1.2);
  co_await after(0.55);
  p.tell(LagLaid{p.me, p.at(6), 5, 2, p.step});
  co_await after(0.8);
  p.tell(LagSnaps{{{p.at(3, 1), p.at(7, 2)}, {p.at(4, -2), p.at(8, -3)}}});
}
Task<> chain(P& p) {
  begin(p, 5, "hk_intercept", 1.1);
  co_await after(0.5);
  vec3 from = p.now();
  for (const vec3 to : {p.at(4, 2), p.at(6, -1), p.at(4, -4), p.at(8, -4), p.at(9, 2)}) {
    p.tell(ChainLeaps{p.me, from, {to}, p.step});
    from = to;
    co_await after(0.12);
  }
}
Task<> laptop(P& p) {
  begin(p, 2, "hk_laptop");
  p.tell(LifeDrained{p.me, foes(p), p.step});
  co_await after(1.7);
  p.act("hk_intercept");
  p.tell(Intercepted{p.at(5), foes(p), 1, p.step});
}
Task<> rollback(P& p) {
  std::vector<vec3> way;
  for (int i = 0; i <= 20; ++i) way.push_back(p.at(1.5 * std::sin(i * 0.3), 3.5 - 0.35 * i));
  p.stand(way.front(), p.facing() - PI / 2);
  begin(p, 3, "hk_rollback");
  co_await after(0.12);
  p.tell(RolledBack{p.me, way.front(), way.back(), p.step, way});
  co_await next_step();
  p.stand(way.back(), p.facing() - PI / 2);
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
Task<> pack(P& p) {
  p.act("h_pack");
  co_await after(0.3);
  p.tell(WolfPack{p.me, p.now(), p.at(6), 0.3, 2, p.step});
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
    {"beam", "ocrotitor", 2, beam}, {"cross", "ocrotitor", 2, cross}, {"ward", "ocrotitor", 3.6, ward}, {"pool", "ocrotitor", 2.8, pool}, {"hammer", "ocrotitor", 2.2, hammer},
    {"sanctuary", "ocrotitor", 3.6, sanctuary}, {"lastlight", "ocrotitor", 2.8, last_light}, {"chains", "ocrotitor", 2.8, chains},
    {"virus", "hacker", 3, virus}, {"backdoor", "hacker", 3.4, backdoor}, {"flood", "hacker", 1.8, flood}, {"node", "hacker", 3, node}, {"lag", "hacker", 3, lag}, {"chain", "hacker", 1.8, chain},
    {"laptop", "hacker", 3.4, laptop}, {"rollback", "hacker", 2, rollback},
    {"reaper", "razboinic", 3.4, reaper}, {"totems", "mag", 2.8, totems}, {"guardian", "mag", 3.4, guardian}, {"rift", "mag", 2.6, rift}, {"wheel", "mag", 2.6, wheel}, {"pack", "vanator", 3, pack},
    {"duties", "razboinic", 4.6, duties},
};
}  // namespace

std::span<const PreviewPiece> later_pieces() { return PIECES; }
