// What a screen can be told of a character in a fight, at its grandest: for tests and benchmarks.
#pragma once
#include "game/fight/effects/screen/effects.h"
#include "game/fight/hybrids/effects.h"
#include "game/fight/skills/effects.h"

struct Told {
  const Effects& to;
  Peer he;
  vec3 at, there;  // where he stands, and a foe
  double lasts = 1.5;
  template <Effect E> void operator()(const E& e) const { to.play(e); }
};
// clang-format off
constexpr void (*EVERY_EFFECT[])(const Told&) = {
  [](const Told& t) { t(SkillBegun{t.he, 0, 3, "fo"}); t(Slam{t.there, 3}); t(Aftershock{t.there, 3}); },
  [](const Told& t) { t(SkillBegun{t.he, 2, 3, ""}); t(DashEnded{t.there, 1, 3}); t(Crescent{t.at, 0, 1, 3}); },
  [](const Told& t) { t(BastionUp{t.he, t.lasts, 3}); t(OnWatch{t.he, 3}); t(Riposted{t.there, 0, 3}); },
  [](const Told& t) { t(FrenzyOn{t.he, t.lasts, 3}); t(TwinCut{t.he}); t(Executed{t.there, 3}); },
  [](const Told& t) { t(Cry{t.at, 3}); t(FinalBlow{t.he, t.there}); t(Cue{t.he}); },
  [](const Told& t) { t(ShadowStepped{t.he, t.at, t.there, 3}); t(ShadowPierced{t.there, 0, 3}); },
  [](const Told& t) { t(BladeWhirl{t.he, 0.72, 3}); t(Vanished{t.at, 3}); t(VenomOnBlades{t.at, 3}); },
  [](const Told& t) { t(ShadowClones{t.he, {{t.there, 1}, {t.at, 2}}, 3}); },
  [](const Told& t) { t(VenomCloudLaid{t.there, 5, t.lasts, 3}); t(VenomBurst{t.there, 3}); },
  [](const Told& t) { t(LeafRoll{t.he, t.at, 3}); t(TrapLaid{t.there, t.lasts, 3}); t(TrapGone{t.there, true, 3}); },
  [](const Told& t) { t(WolfCalled{t.he, t.lasts}); t(WolfBites{t.he, t.there}); },
  [](const Told& t) { t(ChargeDrawn{t.he, 1, 3}); t(PierceLine{t.at, t.there, 3}); },
  [](const Told& t) { t(PiercingArrow{t.at, t.there, 0.4, 3, {{t.there, 0.2}}}); t(ArrowRain{t.there, 5, t.lasts, 3}); },
  [](const Told& t) { t(WolfPack{t.he, t.at, t.there, 0.3, t.lasts, 3}); },
  [](const Told& t) { t(MageBlinked{t.at, t.there, 3, t.he}); t(Burst{t.there, 4, "fire", 3}); },
  [](const Told& t) { t(MeteorFalls{t.there, 1, 3}); t(Telegraph{t.there, 4, 1, "fire", 3}); },
  [](const Told& t) { t(BlizzardLaid{t.there, 0, t.lasts, 3}); t(Burst{t.at, 6, "frost", 3}); },
  [](const Told& t) { t(FirewallLaid{t.there, 0, t.lasts, 3}); },
  [](const Told& t) { t(PhoenixHunts{t.he, t.at, {t.there, t.at}, {0.3, 0.6}, 2, 3}); t(Reborn{t.he, t.at}); },
  [](const Told& t) { t(Warded{t.at, 3, t.he, t.lasts}); t(WardHit{t.he, t.there}); t(Healed{t.at, 3}); },
  [](const Told& t) { t(LightGathered{t.he, 4}); t(LightReleased{t.he, t.there, 9000}); },
  [](const Told& t) { t(HolyBeam{t.he, t.there, t.he, 0, 5, 3, {t.there}}); t(HolyCross{t.there, 0, 8, 3, {t.there}}); },
  [](const Told& t) { t(SanctuaryLaid{t.at, t.lasts, 3}); t(Saved{t.he, t.lasts, 3}); },
  [](const Told& t) { t(HammerFalls{t.there, 0.5, 3}); t(HammerHops{t.there, t.at, 0.35, 3}); },
  [](const Told& t) { t(Chained{t.he, {t.there, t.at}, t.lasts, 3}); },
  [](const Told& t) { t(NodeSet{t.he, t.there, t.lasts, 3}); t(NodeArcs{t.he, t.there, {t.at}}); t(DronesCalled{t.he, t.lasts, 3}); t(DroneShoots{t.he, 2, t.there}); },
  [](const Told& t) { t(Flooded{t.he, t.at, 0, 14, 3, {t.there}}); t(ChainLeaps{t.he, t.at, {t.there}, 3}); },
  [](const Told& t) { t(LagLaid{t.he, t.there, 8, t.lasts, 3}); t(LagSnaps{{{t.at, t.there}}}); },
  [](const Told& t) { t(RolledBack{t.he, t.at, t.there, 3}); },
  [](const Told& t) { t(MonsterTurned{t.he, 0, t.lasts, 3}); t(LifeDrained{t.he, {t.there}, 3}); t(Intercepted{t.there, {t.there}, t.lasts, 3}); },
  [](const Told& t) { t(Scythed{t.he, t.at, 6, 3}); t(Harvested{t.he, {t.there}, 3}); },
  [](const Told& t) { t(PactMade{t.he, t.lasts, 3}); t(TotemSet{"war", t.there, t.lasts, 3}); },
  [](const Told& t) { t(GuardianCalled{t.he, t.lasts, 3}); t(GuardianStrikes{t.he, t.there}); },
  [](const Told& t) {
    for (const char* rune : {"fo", "gh", "fu", "sa", "lu", "so"}) {
      for (const char* form : {"smash", "cleave", "dash", "trap"}) t(RuneSkin{rune, form, t.at, 1, 3, 1, t.he});
      t(Missile{std::string("r_") + rune, t.at, t.there, 0.3, 3});
      t(PixelRain{rune, t.at, {t.at, t.there}, {0.2, 0.6}, 3});
      t(RuneMeteor{rune, t.there, 1, 3, "px"});
      t(GlitchEcho{rune, t.at, 3, {t.there}, 3});
      t(LaserBeams{rune, t.at, {t.there}, 3});
      t(PlagueMark{rune, t.there, t.lasts});
    }
    t(BloodDrunk{"sa", t.there, t.he});
  },
  [](const Told& t) { t(RiftOpens{t.there, t.lasts, 3}); t(SpiritsCircle{t.he, t.lasts, 3}); },
};
// clang-format on
