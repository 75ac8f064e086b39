#include "game/trials/expeditions/screen/pilot.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/selftest.h"
#include "game/hub/screen/sidestep.h"
#include "game/land/places/closed.h"
#include "game/things/requests/requests.h"
#include "game/trials/expeditions/screen/run_seen.h"
#include "game/trials/expeditions/spoils.h"

namespace {
const Switch SWITCH{"--expedition=alone", "from an entrance he plays the expedition to its end; with =group as the leader of his group, or as one of it"};
constexpr double CLOSE = 1.9, BESIDE = 3;  // metres: of a foe; of what he uses

class ExpeditionPilot {
 public:
  ExpeditionPilot(Screen& s, RunSeen& run) : s(s), run(run), how(s.main.args.text("--expedition=")) {
    s.test->pilots.add(SelfTest::RUN, [this](Wish& wish) { return plays(wish); });
  }

 private:
  bool plays(Wish& wish) {
    if (!s.player) return false;
    at = dvec3(s.player->motion.body.position);
    if (copy_at(at).kind != Closed::EXPEDITION) return enter(wish);
    if (!run) return false;
    const int slot = int(run->slot), room = int(run->room);
    if (run->done) return finish(wish, slot);
    if (!run->fights) {
      const bool all_came = run->begun || run->joined == run->called;
      if (run->leads || run->begun) use(wish, expeditions::console(slot, room), ExpeditionAsk::BEGIN, all_came);
      return true;
    }
    s.test->hands.drink();
    if (flee(wish) || help_himself(wish, slot, room)) return true;
    const Mob* prey = nullptr;
    s.fight->mobs.each([&](const Mob& m) {
      const bool drone = m.kind->key == std::string_view("sn_drone"), better = drone && prey && prey->kind->key != m.kind->key;
      if (m.last.alive && (!prey || better || distance(m.at, s.drawn_at) < distance(prey->at, s.drawn_at))) prey = &m;
    });
    if (!prey) return true;
    wish.attack = distance(prey->at, s.drawn_at) < CLOSE;
    const dvec3 rod = expeditions::device(slot, room);
    const bool draws = prey->kind->rank == Kind::CHIEF && Venture::of(slot / expeditions::SLOTS).rule == Venture::STORM &&
                       run->hazards.empty() && distance(at, rod) > BESIDE + 1;  // the next bolt
    if (!wish.attack || draws) go(wish, draws ? rod : dvec3(prey->at));
    return true;
  }

  bool enter(Wish& wish) {
    if (done || expeditions::entrance(at) < 0) return false;
    if (s.fight->mobs.nearest(s.drawn_at, CLOSE + 1)) return wish.attack = true;  // nobody is let in who is being struck
    if (!wait(2)) return false;
    const Spoils* waits = s.player->pockets.find<Spoils>();
    ask(waits && *waits ? ExpeditionAsk::TAKE : run ? ExpeditionAsk::JOIN : how == "group" ? ExpeditionAsk::GROUP : ExpeditionAsk::ALONE);
    return true;
  }

  /// Out of what is about to strike.
  bool flee(Wish& wish) {
    const Arena arena = Arena::of(int(run->slot), int(run->room));
    for (const Hazard& h : run->hazards) {
      if (h.left < run.age() || !h.hits(arena, at)) continue;
      const dvec3 away = at - dvec3(h.at);
      const double far = std::max(0.01, std::hypot(away.x, away.z));
      if (h.shape == Hazard::REFUGE) wish.direction = -dvec2(away.x, away.z) / far;
      else if (h.shape == Hazard::STRIP) wish.direction = {away.x < 0 ? -1 : 1, 0};
      else wish.direction = far < 0.1 ? dvec2(1, 0) : dvec2(away.x, away.z) / far;
      return true;
    }
    return false;
  }

  bool help_himself(Wish& wish, int slot, int room) {
    if (run->device) return false;
    const Venture::Rule rule = Venture::of(slot / expeditions::SLOTS).rule;
    bool servants = false;
    s.fight->mobs.each([&](const Mob& m) { servants |= m.last.alive && m.kind->rank != Kind::CHIEF; });
    if (rule == Venture::BLOOD && servants) return false;
    if (rule != Venture::SEAL) return use(wish, expeditions::device(slot, room), ExpeditionAsk::DEVICE);
    const int next = seals::ORDER[room][std::min<i64>(run->seals, 2)];
    return use(wish, expeditions::seal(slot, room, next), ExpeditionAsk(i64(ExpeditionAsk::SUN) + next));
  }

  bool finish(Wish& wish, int slot) {
    const Spoils* waits = s.player->pockets.find<Spoils>();
    const bool full = waits && *waits;
    won |= full;
    if (full || !won) return use(wish, expeditions::chest(slot), ExpeditionAsk::TAKE, full);  // it is told a moment after the victory
    if (!done) say("AUTOTEST expedition: done, leaving");
    done = true;
    if (wait(8)) ask(ExpeditionAsk::LEAVE);  // who was just struck must stay so long
    return true;
  }

  bool use(Wish& wish, const dvec3& what, ExpeditionAsk asks, bool now = true) {
    if (distance(what, at) > BESIDE) go(wish, what);
    else if (now && wait(1)) ask(asks);
    return true;
  }
  void ask(ExpeditionAsk what) const { s.main.calls.send(SERVER, c_item{"subnet", i64(what)}); }
  bool wait(double seconds) {
    if (s.main.clock < asks_at) return false;
    asks_at = s.main.clock + seconds;
    return true;
  }

  /// Where to go next on the way to a room further on: before its door, then through it.
  dvec3 by_the_door(const dvec3& to) const {
    const int slot = int(run->slot);
    const auto& rooms = expeditions::of(slot).rooms;
    const dvec3 from = at - expeditions::origin(slot);
    for (int i = 0; i < 2; ++i) {
      const double first = rooms[i].x + rooms[i].half_width, last = rooms[i + 1].x - rooms[i + 1].half_width;
      if (from.x > last + 1 || to.x - expeditions::origin(slot).x < first) continue;
      return expeditions::in(slot, from.x < first && std::abs(from.z) > expeditions::DOOR - 1.2 ? first - 2.5 : last + 2, 0);
    }
    return to;
  }
  void go(Wish& wish, const dvec3& what) {
    const dvec3 to = by_the_door(what);
    wish.direction = sidestep.way({at.x, at.z}, {to.x, to.z}, s.main.clock);
  }

  Screen& s;
  RunSeen& run;
  const std::string how;
  dvec3 at{0};
  Sidestep sidestep;
  double asks_at = 0;
  bool won = false, done = false;
};
}  // namespace

void add_expedition_trials(Screen& s, RunSeen& run) {
  if (!s.main.args.text("--expedition=").empty()) s.features.make<ExpeditionPilot>(s, run);
}
