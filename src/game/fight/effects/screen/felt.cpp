// What the player himself feels of a fight, and small signs of others.
#include "engine/base/clock.h"
#include "game/fight/effects/blows.h"
#include "game/fight/effects/screen/families.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/companions/companions.h"
#include "game/people/player/screen/seen.h"

namespace {
const Switch SWITCH{"--worldstop", "the game nearly stops where a heavy blow holds its own figures still"};
constexpr double HELD_REACH = 4.5;  // metres before him in which a hit stop holds monsters, too

/// With `--worldstop` a hit stop slows all of the game.
Task<> slow_world(Screen& screen, double seconds) {
  constexpr double SLOW = 0.04;
  if (screen.pace < 1) co_return;
  screen.pace = SLOW;
  co_await after(seconds * SLOW);
  screen.pace = 1;
}
}  // namespace

void draw_felt(Stage& stage) {
  Vfx& fx = stage.fx;
  Effects& on = stage.reports;
  Screen& screen = stage.screen;
  on.on<FloatText>([&](const FloatText& t) { screen.fight->floats.add(t); });
  on.on<PlaySound>([&](const PlaySound& s) { screen.fight->sounds.play(s.name); });
  on.on<Shake>([&](const Shake& s) { screen.rig.shake = std::max(screen.rig.shake, s.amount); });
  struct Stops { i64 count = 0, monsters = 0; double seconds = 0; };
  const auto stops = std::make_shared<Stops>();
  const bool all = screen.main.args.has("--worldstop");
  screen.test->reports.add(SelfTest::STOPS, [=](double) {
    return phrase("hit_stops=%d held=%.2fs beasts_held=%d world_slowed=%s", stops->count, stops->seconds, stops->monsters, all ? "true" : "false");
  });
  on.on<HitStop>([&, stops, all](const HitStop& s) {
    Player* me = screen.player;
    if (!me) return;
    ++stops->count;
    stops->seconds += s.seconds;
    if (all) return screen.tasks.run(slow_world(screen, s.seconds));
    const double until = screen.main.clock + s.seconds;
    double& held = me->pockets.of<Reported>().held_until;
    held = std::max(held, until);
    stage.mobs.each([&](Mob& m) {
      const vec3 way = (m.at - screen.drawn_at) * vec3(1, 0, 1);
      const double far = length(way);
      const bool before_him = far < 1.2 || glm::dot(facing_of(me->motion.facing), way / float(far)) > 0.2;
      if (far >= HELD_REACH || !before_him) return;
      m.held_until = std::max(m.held_until, until);
      ++stops->monsters;
    });
  });
  on.on<Ring>([&](const Ring& r) { fx.ring(r.at, r.size, r.color, r.life); });
  on.on<Dismounted>([&](const Dismounted& d) { fx.dust(d.at, 10, 1.2); });
  on.on<ChargeBegun>([&](const ChargeBegun& c) {
    const Mob* m = stage.mobs.find(c.monster);
    if (!m || !m->shown()) return;
    fx.ring(m->at, 1.6, {1, 0.35, 0.3, 0.8}, 0.55);
    fx.dust(m->at, 6, 0.6);
  });
  on.on<Shattered>([&](const Shattered& s) {
    constexpr Color ICE{0.62, 0.85, 1};
    fx.flash(s.at, 1.4 * s.size, ICE, 0.22, 2.5);
    fx.streaks(s.at, ICE, 16, 7, true);
    fx.ring(fx.ground(s.at), 2.5 * s.size, ICE, 0.4);
  });
}
