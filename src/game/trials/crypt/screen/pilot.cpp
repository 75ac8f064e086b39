// For trials: a character who clears the crypt by himself.
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/selftest.h"
#include "game/hub/screen/sidestep.h"
#include "game/trials/crypt/screen/crypt_view.h"

namespace {
const Switch SWITCH{"--crypt", "in the crypt he fights his way through its halls, and walks out"};
constexpr double LOOKS = 6;  // seconds
constexpr double CLOSE = 1.9, THERE = 1, DOORS[][2] = {{12, 18}, {42, 48}};  // metres, in the cave's frame

/// Where to go next on the way to another hall.
dvec2 by_the_doors(dvec2 from, dvec2 to) {
  const double way = to.x > from.x ? 1 : -1;
  for (int i = 0; i < 2; ++i) {
    const auto& door = DOORS[way > 0 ? i : 1 - i];
    const double first = door[way < 0], last = door[way > 0];
    if ((to.x - first) * way < 0 || (from.x - last) * way > 0.5) continue;
    const bool aside = std::abs(from.y) > CryptShape::DOOR - 1.2 && (from.x - first) * way < 0;
    return {aside ? first - 2 * way : last + 2 * way, 0};
  }
  return to;
}

class CryptPilot {
 public:
  CryptPilot(Screen& s, const Known<s_crypt>& known) : s(s), known(known) {
    s.test->pilots.add(SelfTest::RUN, [this](Wish& wish) { return fight(wish); });
  }

 private:
  bool fight(Wish& wish) {
    const CryptShape& cave = s.main.world.ground.crypt;
    if (!s.player || !known || !known->runs) return false;
    const dvec3 at = cave.local(s.player->motion.body.position);
    if (known->done && known.age() < LOOKS) return true;  // at his chest
    if (known->done && !out.empty()) return walk_out(wish, {at.x, at.z});
    if (known->done || !cave.in_cave(s.drawn_at.x, s.drawn_at.z)) return false;
    s.test->hands.drink();
    const Mob* prey = nullptr;
    s.fight->mobs.each([&](const Mob& m) {
      if (m.last.alive && cave.in_cave(m.at.x, m.at.z) && (!prey || distance(m.at, s.drawn_at) < distance(prey->at, s.drawn_at))) prey = &m;
    });
    if (!prey) return true;
    wish.attack = distance(prey->at, s.drawn_at) < CLOSE;
    const dvec3 foe = cave.local(dvec3(prey->at));
    if (!wish.attack) go(wish, {at.x, at.z}, {foe.x, foe.z});
    return true;
  }

  bool walk_out(Wish& wish, dvec2 at) {
    if (!said) say("AUTOTEST crypt: done, walking out");
    said = true;
    if (length(out.front() - at) < THERE) out.erase(out.begin());
    if (!out.empty()) go(wish, at, out.front());
    return true;
  }

  void go(Wish& wish, dvec2 at, dvec2 to) {
    const dvec2 way = sidestep.way(at, by_the_doors(at, to), s.main.clock);
    wish.direction = {-way.y, way.x};  // the cave's x leads south, its z west
  }

  Screen& s;
  const Known<s_crypt>& known;
  std::vector<dvec2> out = {{30, 0}, {0, 0}, {0, -16}, {0, -30}, {4, -78}};
  Sidestep sidestep;
  bool said = false;
};
}  // namespace

void add_crypt_trials(Screen& s, const Known<s_crypt>& known) {
  if (s.main.args.has("--crypt")) s.features.make<CryptPilot>(s, known);
}
