#include "engine/base/log.h"
#include "game/camps/raid/screen/raid_view.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/hub/screen/sidestep.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"

namespace {
const Switch SWITCH{"--raidauto=10", "by the Hotarnic he asks for that raid (10: the first camp of his list, 20: his own, 50: a fortress) and fights it"};
class RaidPilot {
 public:
  RaidPilot(Screen& s, const RaidView& raid) : s(s), raid(raid), asks(s.main.args.text("--raidauto=")) {
    s.test->pilots.add(SelfTest::RUN, [this](Wish& wish) { return plays(wish); });
  }

 private:
  bool plays(Wish& wish) {
    if (!s.player) return false;
    if (!raid.now()) return ask();
    s.test->hands.drink();
    const vec3 at = s.drawn_at;
    const Mob* prey = nullptr;
    s.fight->mobs.each([&](const Mob& m) {
      if (m.is_alive() && &m != raid.heart() && (!prey || distance(m.at, at) < distance(prey->at, at))) prey = &m;
    });
    if (!prey) prey = raid.heart();
    if (!prey) return true;
    constexpr double CLOSE = 1.9;  // metres
    wish.attack = distance(prey->at, at) < CLOSE;
    if (!wish.attack) wish.direction = sidestep.way({at.x, at.z}, {prey->at.x, prey->at.z}, s.main.clock);
    return true;
  }
  /// First how all stands, so that there is a list.
  bool ask() {
    if (asks.empty() || asked > 1 || s.main.clock < next) return asked > 0;
    next = s.main.clock + 4;
    if (asked > 0) say("AUTOTEST raid: asks for %s", asks);
    s.main.calls.send(SERVER, c_item{"hotar", asked++ ? std::atoll(asks.c_str()) : 0});
    return true;
  }

  Screen& s;
  const RaidView& raid;
  const std::string asks;
  int asked = 0;
  double next = 0;
  Sidestep sidestep;
};
}  // namespace

void add_raid_trials(Screen& s, const RaidView& raid) {
  if (s.main.args.has("--raidauto") || !s.main.args.text("--raidauto=").empty()) s.features.make<RaidPilot>(s, raid);
}
