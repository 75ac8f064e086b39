#include "game/things/life/fishing.h"
#include "game/fight/effects/show.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/land/district/place.h"
#include "game/people/player/deeds.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/life/effects.h"
#include "game/things/requests/requests.h"

namespace {
constexpr double PULL = 1.4, LATE = 1.6, STAYS = 1.5, DEEP = WATER_Y - 0.6;  // seconds after the bite, metres, height
constexpr i64 GOLDEN = 500;                                                   // kreds for each of his levels

struct Line {  // in the water, while `bite` is set
  double bite = -1;  // on the hub's clock
  vec3 at{0};        // where he stood
  vec3 floats{0};
  bool told = false;
};
Line& line(Player& p) { return p.pockets.of<Line>(); }
vec3 over(const Player& p) { return p.position() + vec3(0, 2.4f, 0); }

void take_out(Player& p) {
  show(p.main, Fished{p.id, Fished::OVER, line(p).floats});
  line(p) = {};
}

std::string pull(Player& p) {
  take_out(p);
  const vec3 at = p.position();
  const fishing::Catch fish = fishing::caught(p.main.chance.real(), p.main.world.ground.lands.jungle(at.x, at.z) > 0.3);
  deed(p, "fish");
  if (fish.golden) {
    const i64 kreds = p.level * GOLDEN;
    p.kreds += kreds;
    show(p.main, FloatText{over(p), phrase("%s! +%d kreds", fish.name, kreds), Color(1, 0.85, 0.3)});
    return phrase("Ai prins Peștele de aur! Negustorii îl plătesc pe loc: +%d kreds.", kreds);
  }
  ++p.bag.mats[fish.key];
  show(p.main, FloatText{over(p), phrase("+1 %s", fish.name), Color(0.55, 0.9, 1)});
  return phrase("Ai prins: %s!", fish.name);
}

std::string act(Player& p, i64) {
  Line& l = line(p);
  const double now = p.main.clock;
  if (l.bite >= 0) {
    if (now >= l.bite && now <= l.bite + PULL) return pull(p);
    const bool late = now > l.bite;
    take_out(p);
    return late ? "Prea devreme sau prea târziu: peștele a scăpat." : "Ai strâns firul.";
  }
  const auto water = fishing::deep_water(p);
  if (!water) return {};
  p.face(*water);
  l = {now + p.main.chance.real(3.5, 8), p.position(), *water};
  show(p.main, Fished{p.id, Fished::CAST, *water});
  return "Arunci undița... așteaptă să tragă, apoi apasă G.";
}

void watch(Player& p) {
  Line& l = line(p);
  if (l.bite < 0) return;
  if (p.dead || distance(p.position(), l.at) > STAYS) {
    take_out(p);
  } else if (p.main.clock > l.bite + LATE) {
    take_out(p);
    p.main.tell(p, "Peștele a scăpat.");
  } else if (p.main.clock >= l.bite && !l.told) {
    l.told = true;
    show(p.main, Fished{p.id, Fished::BITES, l.floats});
    p.main.tell(p, "🎣 Trage! (G)");
    show(p.main, FloatText{over(p), "Trage!", Color(0.5, 0.85, 1)});
  }
}
}  // namespace

std::optional<vec3> fishing::deep_water(const Player& p) {
  for (const double aside : {0.0, PI / 4, -PI / 4, PI / 2, -PI / 2}) {
    const vec3 at = p.position(), ahead = facing_of(p.motion.facing + aside);
    for (const float far : {2.0f, 3.5f, 5.0f}) {
      const vec3 there = at + ahead * far;
      const bool deep = p.main.world.ground.height_at(there.x, there.z) < DEEP;
      if (deep && !district::in_void(there.x, there.z)) return vec3(there.x, WATER_Y, there.z);
    }
  }
  return {};
}

fishing::Catch fishing::caught(double draw, bool jungle) {
  if (draw < 0.03) return {"peste_aur", "Peștele de aur", true};
  if (jungle && draw < 0.75) return {"piranha", "Piranha"};
  if (jungle || draw < 0.33) return {"stiuca", "Știucă"};
  return {"crap", "Crap"};
}

void fishing::serve(Main& main) {
  main.services.need<Requests>().on("act", act, {.turn = Requests::FISHING});
  main.services.need<Rounds>().every(30, [&main] { for (Player& p : main.players) watch(p); });
}
