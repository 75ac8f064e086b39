// Moments of the classes' skills. `step`: 0 plain to 3 perfect.
#pragma once
#include "game/fight/effects/blows.h"

#define PLACE_AND_STEP(Type, KIND)                                                       \
  struct Type {                                                                          \
    vec3 at{0};                                                                          \
    i64 step = 0;                                                                        \
    static constexpr Fx fx{KIND};                                                        \
    static void fields(auto& m, auto&& f) { f("at", m.at); f("step", m.step, 0, 3); }    \
  }
#define WHO_SECONDS_STEP(Type, ...)                                                                             \
  struct Type {                                                                                                 \
    Peer who = NOBODY;                                                                                          \
    double seconds = 0;                                                                                         \
    i64 step = 0;                                                                                               \
    static constexpr Fx fx{__VA_ARGS__};                                                                        \
    static void fields(auto& m, auto&& f) { f("who", m.who); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); } \
  }
#define PLACE_FACING_STEP(Type, KIND)                                                                           \
  struct Type {                                                                                                 \
    vec3 at{0};                                                                                                 \
    double facing = 0;                                                                                          \
    i64 step = 0;                                                                                               \
    static constexpr Fx fx{KIND};                                                                               \
    static void fields(auto& m, auto&& f) { f("at", m.at); f("facing", m.facing); f("step", m.step, 0, 3); }    \
  }
#define PLACE_FACING_SECONDS_STEP(Type, KIND)                                                                   \
  struct Type {                                                                                                 \
    vec3 at{0};                                                                                                 \
    double facing = 0, seconds = 0;                                                                             \
    i64 step = 0;                                                                                               \
    static constexpr Fx fx{KIND};                                                                               \
    static void fields(auto& m, auto&& f) { f("at", m.at); f("facing", m.facing); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); } \
  }

struct SkillBegun {
  Peer who = NOBODY;
  i64 slot = 0, step = 0;
  std::string rune;  // of the weapon, when it transforms this skill
  static constexpr Fx fx{"sk_go"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("slot", m.slot, 0, 8); f("step", m.step, 0, 3); f("rune", m.rune, 4); }
};

// ---- the warrior
PLACE_AND_STEP(Aftershock, "aftershock");
PLACE_AND_STEP(Cry, "cry");
PLACE_AND_STEP(Executed, "execute");
PLACE_FACING_STEP(DashEnded, "dash_end");
PLACE_FACING_STEP(Riposted, "riposte");
WHO_SECONDS_STEP(BastionUp, "bastion");
WHO_SECONDS_STEP(FrenzyOn, "frenzy");
struct Crescent {
  vec3 at{0};
  double facing = 0;
  i64 cut = 1, step = 0;
  static constexpr Fx fx{"crescent"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("facing", m.facing); f("cut", m.cut, 1, 2); f("step", m.step, 0, 3); }
};
struct Dashed {
  Peer who = NOBODY;
  static constexpr Fx fx{"dash"};
  static void fields(auto& m, auto&& f) { f("who", m.who); }
};
struct OnWatch {
  Peer who = NOBODY;
  i64 step = 0;
  static constexpr Fx fx{"watch"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("step", m.step, 0, 3); }
};

// ---- the hunter
struct Struck {  // somebody, so many seconds from now
  vec3 at{0};
  double in = 0;
  static void fields(auto& m, auto&& f) { f("at", m.at); f("in", m.in, 0, 60); }
};
struct PiercingArrow {
  vec3 from{0}, to{0};
  double flight = 0;
  i64 step = 0;
  std::vector<Struck> struck;
  static constexpr Fx fx{"hu", "pierce"};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to); f("flight", m.flight, 0, 60); f("step", m.step, 0, 3); f("struck", m.struck, 200); }
};
struct ArrowRain {
  vec3 at{0};
  double radius = 4, seconds = 3;
  i64 step = 0;
  static constexpr Fx fx{"hu", "rain"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("radius", m.radius, 0, 100); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
struct WolfPack {
  Peer who = NOBODY;
  vec3 from{0}, to{0};
  double run = 0, hold = 3;
  i64 step = 0;
  static constexpr Fx fx{"hu", "pack"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from); f("to", m.to); f("run", m.run, 0, 60); f("hold", m.hold, 0, 60); f("step", m.step, 0, 3); }
};
struct LeafRoll {
  Peer who = NOBODY;
  vec3 from{0};
  i64 step = 0;
  static constexpr Fx fx{"leaf_roll"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from); f("step", m.step, 0, 3); }
};
struct TrapLaid {
  vec3 at{0};
  double seconds = 30;
  i64 step = 0;
  static constexpr Fx fx{"trap"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
struct TrapGone {
  vec3 at{0};
  bool sprung = false;
  i64 step = 0;
  static constexpr Fx fx{"trap_off"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("sprung", m.sprung); f("step", m.step, 0, 3); }
};
WHO_SECONDS_STEP(ChargeDrawn, "charge_draw");
struct PierceLine {
  vec3 from{0}, to{0};
  i64 step = 0;
  static constexpr Fx fx{"pierce_line"};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to); f("step", m.step, 0, 3); }
};
struct WolfCalled {
  Peer who = NOBODY;
  double seconds = 0;
  static constexpr Fx fx{"wolf_on"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("seconds", m.seconds, 0, 600); }
};
struct WolfStays {
  Peer who = NOBODY;
  double seconds = 0;
  static constexpr Fx fx{"wolf_more"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("seconds", m.seconds, 0, 600); }
};
struct WolfBites {
  Peer who = NOBODY;
  vec3 at{0};
  static constexpr Fx fx{"wolf_bite"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); }
};
struct WolfGoes {
  Peer who = NOBODY;
  static constexpr Fx fx{"wolf_off"};
  static void fields(auto& m, auto&& f) { f("who", m.who); }
};

// ---- the mage
struct MeteorFalls {
  vec3 at{0};
  double seconds = 1;
  i64 step = 0;
  static constexpr Fx fx{"meteor"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("seconds", m.seconds, 0, 60); f("step", m.step, 0, 3); }
};
struct MageBlinked {
  vec3 from{0}, to{0};
  i64 step = 0;
  Peer who = NOBODY;
  static constexpr Fx fx{"blink"};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to); f("step", m.step, 0, 3); f("who", m.who); }
};
PLACE_FACING_SECONDS_STEP(BlizzardLaid, "blizzard");
PLACE_FACING_SECONDS_STEP(FirewallLaid, "firewall");
struct PhoenixHunts {
  Peer who = NOBODY;
  vec3 from{0};
  std::vector<vec3> strikes;
  std::vector<double> times;
  double ash = 0;
  i64 step = 0;
  static constexpr Fx fx{"phoenix_hunt"};
  static void fields(auto& m, auto&& f) {
    f("who", m.who); f("from", m.from); f("strikes", m.strikes, 8); f("times", m.times, 8); f("ash", m.ash, 0, 600); f("step", m.step, 0, 3);
  }
};

// ---- the assassin
PLACE_FACING_STEP(ShadowPierced, "shadow_pierce");
WHO_SECONDS_STEP(BladeWhirl, "blade_whirl");
PLACE_AND_STEP(VenomOnBlades, "venom");
PLACE_AND_STEP(VenomBurst, "venom_burst");
struct CloneAt {
  vec3 at{0};
  double facing = 0;
  static void fields(auto& m, auto&& f) { f("at", m.at); f("facing", m.facing); }
};
struct ShadowClones {
  Peer who = NOBODY;
  std::vector<CloneAt> clones;
  i64 step = 0;
  static constexpr Fx fx{"shadow_clones"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("clones", m.clones, 8); f("step", m.step, 0, 3); }
};
struct VenomCloudLaid {
  vec3 at{0};
  double radius = 4, seconds = 6;
  i64 step = 0;
  static constexpr Fx fx{"venom_cloud"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("radius", m.radius, 0, 100); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};

// ---- the protector
struct LightGathered {
  Peer who = NOBODY;
  i64 quarters = 0;
  static constexpr Fx fx{"ho", "pool"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("quarters", m.quarters, 0, 4); }
};
struct LightReleased {
  Peer who = NOBODY;
  vec3 at{0};
  i64 damage = 0;
  static constexpr Fx fx{"ho", "release"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("damage", m.damage); }
};
struct HolyCross {
  vec3 at{0};
  double facing = 0, reach = 7;
  i64 step = 0;
  std::vector<vec3> struck;
  static constexpr Fx fx{"ho", "cross"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("facing", m.facing); f("reach", m.reach, 0, 100); f("step", m.step, 0, 3); f("struck", m.struck, 200); }
};
struct HolyBeam {
  Peer who = NOBODY;
  vec3 to{0};
  Peer ally = -1;
  i64 burn = 0, burns = 4, step = 0;
  std::vector<vec3> struck;
  static constexpr Fx fx{"ho", "beam"};
  static void fields(auto& m, auto&& f) {
    f("who", m.who); f("to", m.to); f("ally", m.ally);
    f("burn", m.burn, 0, 9); f("burns", m.burns, 0, 9); f("step", m.step, 0, 3); f("struck", m.struck, 200);
  }
};
struct HammerHops {
  vec3 from{0}, to{0};
  double seconds = 0.35;
  i64 step = 0;
  static constexpr Fx fx{"ho", "hop"};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to); f("seconds", m.seconds, 0, 60); f("step", m.step, 0, 3); }
};
struct Warded {
  vec3 at{0};
  i64 step = 0;
  Peer who = NOBODY;
  double seconds = 0;
  static constexpr Fx fx{"ward"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("step", m.step, 0, 3); f("who", m.who); f("seconds", m.seconds, 0, 600); }
};
struct SanctuaryLaid {
  vec3 at{0};
  double seconds = 8;
  i64 step = 0;
  static constexpr Fx fx{"sanctuary"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
WHO_SECONDS_STEP(Saved, "savior");
struct HammerFalls {
  vec3 at{0};
  double seconds = 0.55;
  i64 step = 0;
  static constexpr Fx fx{"hammer"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("seconds", m.seconds, 0, 60); f("step", m.step, 0, 3); }
};
struct Chained {
  Peer who = NOBODY;
  std::vector<vec3> held;
  double seconds = 3;
  i64 step = 0;
  static constexpr Fx fx{"chains"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("held", m.held, 8); f("seconds", m.seconds, 0, 60); f("step", m.step, 0, 3); }
};

// ---- the hacker; what he leaves on monsters stands in effects/blows.h
struct NodeSet {
  Peer who = NOBODY;
  vec3 at{0};
  double seconds = 12;
  i64 step = 0;
  static constexpr Fx fx{"hk", "node_on"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
struct NodeArcs {  // from the node to the nearest foe and on through the others
  Peer who = NOBODY;
  vec3 at{0};
  std::vector<vec3> struck;
  static constexpr Fx fx{"hk", "arcs"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("struck", m.struck, 200); }
};
struct NodeBurst {
  Peer who = NOBODY;
  vec3 at{0};
  double radius = 6;
  i64 step = 0;
  static constexpr Fx fx{"hk", "node_boom"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("radius", m.radius, 0, 100); f("step", m.step, 0, 3); }
};
struct Flooded {  // a wave of traffic through a cone
  Peer who = NOBODY;
  vec3 at{0};
  double facing = 0, reach = 14;
  i64 step = 0;
  std::vector<vec3> struck;
  static constexpr Fx fx{"hk", "flood"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("facing", m.facing); f("reach", m.reach, 0, 100); f("step", m.step, 0, 3); f("struck", m.struck, 200); }
};
struct RolledBack {
  Peer who = NOBODY;
  vec3 from{0}, to{0};
  i64 step = 0;
  std::vector<vec3> way;  // back through where he was
  static constexpr Fx fx{"hk", "rollback"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from); f("to", m.to); f("step", m.step, 0, 3); f("way", m.way, 24); }
};
struct LagLaid {
  Peer who = NOBODY;
  vec3 at{0};
  double radius = 8, seconds = 5;
  i64 step = 0;
  static constexpr Fx fx{"hk", "netlag"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("radius", m.radius, 0, 100); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
struct SnappedBack {
  vec3 from{0}, to{0};
  static void fields(auto& m, auto&& f) { f("from", m.from); f("to", m.to); }
};
struct LagSnaps {  // foes are where they were a moment ago
  std::vector<SnappedBack> moves;
  static constexpr Fx fx{"hk", "lagsnap"};
  static void fields(auto& m, auto&& f) { f("moves", m.moves, 200); }
};
WHO_SECONDS_STEP(DronesCalled, "hk", "drones_on");
struct DroneShoots {
  Peer who = NOBODY;
  i64 drone = 0;
  vec3 at{0};
  static constexpr Fx fx{"hk", "drone_shot"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("drone", m.drone, 0, 2); f("at", m.at); }
};
struct DronesGo {
  Peer who = NOBODY;
  static constexpr Fx fx{"hk", "drones_off"};
  static void fields(auto& m, auto&& f) { f("who", m.who); }
};
struct ChainLeaps {  // one link of the chain reaction
  Peer who = NOBODY;
  vec3 from{0};
  std::vector<vec3> to;
  i64 step = 0;
  static constexpr Fx fx{"hk", "chain"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from); f("to", m.to, 8); f("step", m.step, 0, 3); }
};

// ---- subclasses
struct Scythed {
  Peer who = NOBODY;
  vec3 at{0};
  double radius = 5;
  i64 step = 0;
  static constexpr Fx fx{"sub", "scythe"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); f("radius", m.radius, 0, 100); f("step", m.step, 0, 3); }
};
struct Harvested {  // spectral hands pull them from there to him
  Peer who = NOBODY;
  std::vector<vec3> from;
  i64 step = 0;
  static constexpr Fx fx{"sub", "harvest"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from, 200); f("step", m.step, 0, 3); }
};
WHO_SECONDS_STEP(PactMade, "sub", "pact");
struct TotemSet {
  std::string what;  // war, bind, life
  vec3 at{0};
  double seconds = 8;
  i64 step = 0;
  static constexpr Fx fx{"sub", "totem"};
  static void fields(auto& m, auto&& f) { f("what", m.what, 8); f("at", m.at); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
WHO_SECONDS_STEP(GuardianCalled, "sub", "spirit_on");
struct GuardianStrikes {
  Peer who = NOBODY;
  vec3 at{0};
  static constexpr Fx fx{"sub", "spirit_hit"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("at", m.at); }
};
struct GuardianGoes {
  Peer who = NOBODY;
  static constexpr Fx fx{"sub", "spirit_off"};
  static void fields(auto& m, auto&& f) { f("who", m.who); }
};
struct RiftOpens {  // it pulls, then bursts by a `Burst` of its own
  vec3 at{0};
  double seconds = 1.5;
  i64 step = 0;
  static constexpr Fx fx{"sub", "rift"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
WHO_SECONDS_STEP(SpiritsCircle, "sub", "orbit");
struct MonsterTurned {  // a monster fights for him
  Peer who = NOBODY;
  i64 monster = 0;
  double seconds = 4;
  i64 step = 0;
  static constexpr Fx fx{"sub", "hack"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("monster", m.monster); f("seconds", m.seconds, 0, 600); f("step", m.step, 0, 3); }
};
struct LifeDrained {  // their life comes to him
  Peer who = NOBODY;
  std::vector<vec3> from;
  i64 step = 0;
  static constexpr Fx fx{"sub", "laptop"};
  static void fields(auto& m, auto&& f) { f("who", m.who); f("from", m.from, 8); f("step", m.step, 0, 3); }
};
struct Intercepted {  // the air about them is rewritten
  vec3 at{0};
  std::vector<vec3> struck;
  double seconds = 2;
  i64 step = 0;
  static constexpr Fx fx{"sub", "intercept"};
  static void fields(auto& m, auto&& f) { f("at", m.at); f("struck", m.struck, 200); f("seconds", m.seconds, 0, 60); f("step", m.step, 0, 3); }
};

#undef PLACE_AND_STEP
#undef WHO_SECONDS_STEP
#undef PLACE_FACING_STEP
#undef PLACE_FACING_SECONDS_STEP
