// Pieces of the preview: blows, the warrior, the assassin, the hunter.
#include "game/fight/effects/screen/preview.h"
#include "game/fight/skills/effects.h"

namespace {
using P = EffectPreview;

// ---- blows, and what monsters do
Task<> blows(P& p) {
  p.act("slash");
  co_await after(0.3);
  p.tell(Sparks{p.at(1.3) + vec3(0, 0.8f, 0), false});
  co_await after(0.4);
  p.act("thrust");
  co_await after(0.25);
  p.tell(Sparks{p.at(1.3) + vec3(0, 0.8f, 0), true});
  p.tell(FinalBlow{p.me, p.at(1.3) + vec3(0, 0.9f, 0)});
}
Task<> guards(P& p) {
  p.act("block");
  p.tell(Blocked{p.at(0.45) + vec3(0, 1.2f, 0)});
  co_await after(0.6);
  p.tell(Parried{p.at(0.45) + vec3(0, 1.2f, 0)});
  co_await after(0.6);
  p.tell(GuardBroken{p.at(1.4) + vec3(0, 1, 0), 1});
  co_await after(0.5);
  p.tell(Shattered{p.at(1.4) + vec3(0, 0.9f, 0), 1});
}
Task<> missiles(P& p) {
  const char* kinds[] = {"knife", "bone", "rock", "arrow", "arrow_big", "laser", "cd", "fire", "frost", "poison", "arcane", "holy", "shadow", "glitch", "r_sa"};
  double side = -3.5;
  for (const char* k : kinds) {
    p.tell(Missile{k, p.at(0.5, side) + vec3(0, 1.4f, 0), p.at(11, side) + vec3(0, 1, 0), 1.4, p.step});
    side += 0.5;
  }
  co_return;
}

// ---- the warrior
Task<> heavy(P& p) {
  p.begin(0, "sk_heavy", 1.25);
  co_await after(0.54);
  p.tell(Slam{p.at(1.3), p.step});
  co_await after(0.34);
  if (p.step == 3) p.tell(Aftershock{p.at(1.3), 3});
}
Task<> flurry(P& p) {
  p.begin(1, "sk_flurry", 1.3);
  for (const i64 cut : {1, 2}) {
    co_await after(cut == 1 ? 0.21 : 0.33);
    p.tell(Crescent{p.now(), p.facing(), cut, p.step});
  }
}
Task<> dash(P& p) {
  p.stand(p.at(0, 4), p.facing() - PI / 2);
  p.begin(2, "sk_dash", 1.3);
  co_await after(0.1);
  co_await p.go(p.at(0, -4), 0.35);
  p.tell(DashEnded{p.now(), p.facing() - PI / 2, p.step});
}
Task<> cry(P& p) {
  p.begin(3, "sk_call", 1.15);
  co_await after(0.45);
  p.tell(Cry{p.now(), p.step});
}
Task<> bastion(P& p) {
  p.begin(4, "sk_bastion");
  p.tell(BastionUp{p.me, 2.4, p.step});
  co_return;
}
Task<> frenzy(P& p) {
  p.begin(4, "sk_call", 1.15);
  co_await after(0.35);
  p.tell(FrenzyOn{p.me, 2, p.step});
}
Task<> riposte(P& p) {
  p.begin(5, "sh_guard");
  p.tell(OnWatch{p.me, p.step});
  co_await after(0.9);
  p.act("slash", 1.2);
  p.tell(Riposted{p.at(1) + vec3(0, 1.1f, 0), p.facing(), p.step});
}
Task<> execute(P& p) {
  p.begin(5, "sk_heavy", 1.25);
  co_await after(0.3);
  p.tell(Executed{p.at(2.5), p.step});
}
Task<> twin(P& p) {
  p.act("slash");
  co_await after(0.2);
  p.tell(TwinCut{p.me});
}

// ---- the assassin
Task<> shadow(P& p) {
  const double side = p.turn % 2 ? 3.6 : -3.6, way = p.facing() + (p.turn % 2 ? -PI : PI) / 2;
  const vec3 to = p.at(5, -side);
  p.stand(p.at(5, side), way);
  co_await after(0.8);
  p.begin(0, "a_step");
  p.tell(ShadowStepped{p.me, p.now(), to, p.step});
  co_await after(0.1);
  co_await p.go(to, 0.3);
  p.tell(ShadowPierced{to + facing_of(way) * 0.8f, way, p.step});
}
Task<> whirl(P& p) {
  p.stand(p.at(0, 3.5), p.facing() - PI / 2);
  p.begin(1, "a_whirl");
  p.tell(BladeWhirl{p.me, 0.72, p.step});
  co_await p.go(p.at(0, -3.5), 0.72);
}
Task<> venom(P& p) {
  p.begin(2, "a_coat");
  co_await after(0.3);
  p.tell(VenomOnBlades{p.now(), p.step});
}
Task<> vanish(P& p) {
  p.begin(3, "a_crouch");
  p.tell(Vanished{p.now(), p.step});
  co_return;
}
Task<> clones(P& p) {
  p.begin(4);
  std::vector<CloneAt> all;
  for (int i = 0; i < 3 + p.step; ++i) {
    const double a = TAU * i / (3 + p.step);
    all.push_back({p.at(3.5) + facing_of(a) * 1.2f, a + PI});
  }
  p.tell(ShadowClones{p.me, all, p.step});
  co_return;
}
Task<> cloud(P& p) {
  p.act("throw");
  p.tell(Missile{"venom_vial", p.at(0) + vec3(0, 1.5f, 0), p.at(5) + vec3(0, 0.3f, 0), 0.35, p.step});
  p.tell(VenomCloudLaid{p.at(5), 4 + 0.4 * p.step, 4, p.step});
  co_await after(2.6);
  for (const double side : {-1.5, 1.0}) p.tell(VenomBurst{p.at(5, side), p.step});
}

// ---- the hunter
Task<> roll(P& p) {
  p.stand(p.at(0, 3), p.facing() + PI / 2);
  p.begin(3, "h_roll", 1.4);
  p.tell(LeafRoll{p.me, p.now(), p.step});
  co_await p.go(p.at(0, -3), 0.45);
}
Task<> trap(P& p) {
  p.begin(2, "h_trap", 1.4);
  co_await after(0.7);
  p.tell(TrapLaid{p.at(1), 30, p.step});
  co_await after(1);
  p.tell(TrapGone{p.at(1), true, p.step});
}
Task<> pierce(P& p) {
  p.begin(0, "h_shot", 0.9);
  co_await after(0.62);
  const vec3 from = p.now() + facing_of(p.facing()) * 0.5f + vec3(0, 1.45f, 0);
  p.tell(PiercingArrow{from, from + facing_of(p.facing()) * 20.f, 0.45, p.step, {{p.at(5, 0.3), 0.11}, {p.at(9), 0.2}, {p.at(14, -0.4), 0.31}}});
}
Task<> rain(P& p) {
  p.begin(1, "h_volley");
  co_await after(0.6);
  p.tell(ArrowRain{p.at(8), 4.3, 3, p.step});
}
Task<> pack(P& p) {
  p.begin(5, "h_pack");
  co_await after(0.5);
  p.tell(WolfPack{p.me, p.now(), p.at(7, 1.5), 0.3, 3, p.step});
}
Task<> wolf(P& p) {
  p.act("h_summon");
  p.tell(WolfCalled{p.me, 4});
  co_await after(1.2);
  p.tell(WolfBites{p.me, p.at(5, -1)});
}
Task<> falcon(P& p) {
  p.begin(4, "h_shot", 0.5);
  p.tell(ChargeDrawn{p.me, 1.15, p.step});
  co_await after(1.15);
  p.tell(PierceLine{p.at(0.5) + vec3(0, 1.45f, 0), p.at(26) + vec3(0, 1.45f, 0), p.step});
}

constexpr PreviewPiece PIECES[] = {
    {"blows", "razboinic", 1.8, blows},
    {"guards", "razboinic", 2.4, guards},
    {"missiles", "vanator", 2.6, missiles},
    {"heavy", "razboinic", 2.6, heavy},
    {"flurry", "razboinic", 1.8, flurry},
    {"dash", "razboinic", 2.6, dash},
    {"cry", "razboinic", 2.6, cry},
    {"bastion", "razboinic", 2.8, bastion},
    {"frenzy", "razboinic", 2.8, frenzy},
    {"riposte", "razboinic", 2, riposte},
    {"execute", "razboinic", 2.2, execute},
    {"twin", "razboinic", 1.4, twin},
    {"shadow", "asasin", 2.6, shadow},
    {"whirl", "asasin", 1.8, whirl},
    {"venom", "asasin", 1.8, venom},
    {"vanish", "asasin", 1.8, vanish},
    {"clones", "asasin", 1.8, clones},
    {"cloud", "asasin", 5, cloud},
    {"roll", "vanator", 1.8, roll},
    {"trap", "vanator", 2.8, trap},
    {"pierce", "vanator", 2, pierce},
    {"rain", "vanator", 4.6, rain},
    {"pack", "vanator", 4, pack},
    {"wolf", "vanator", 4.6, wolf},
    {"falcon", "vanator", 2.4, falcon},
};
}  // namespace

std::span<const PreviewPiece> blow_pieces() { return PIECES; }
