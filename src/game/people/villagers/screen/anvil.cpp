#include "game/people/villagers/screen/anvil.h"
#include "engine/base/switches.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/villagers/screen/villagers.h"
#include "game/things/effects.h"

namespace {
const Switch SWITCH{"--smithpose=0.72", "smiths stand still at this second of a swing, and it is told how"};
constexpr double HEARD = 40;  // metres

Task<> strike(Screen& s, std::string smith, vec3 iron, double blow) {
  co_await after(std::max(0.0, blow - Smith::HIT));
  if (Smith* at_work = s.villagers->at_work<Smith>(smith)) at_work->swing(std::max(0.0, Smith::HIT - blow));
  co_await after(std::min(blow, Smith::HIT));
  Vfx& fx = s.fight->vfx;
  fx.streaks(iron, {1, 0.62, 0.2}, 18, 4.5, true);
  fx.flash(iron, 0.5, {1, 0.7, 0.35}, 0.14, 1.6);
  const i64 which = fx.random.whole(0, 2);
  s.sound.play_at(iron, s.sound.load(phrase("assets/sfx/forge/anvil_%d.ogg", which)), {.db = -4, .pitch = fx.random.real(0.95, 1.05)});
}
}  // namespace

void watch_anvils(Screen& s) {
  if (const double held = s.main.args.real("--smithpose=", -1); held >= 0)
    s.steps[Screen::AFTER_BODIES].add(Screen::TRIALS, [&s, held](double) {
      for (const Person& p : PEOPLE) if (Smith* smith = s.villagers->at_work<Smith>(p.id)) smith->held = held;
    });
  s.fight->effects.on<AnvilBegun>([&s](const AnvilBegun& a) {
    if (!s.player || a.who == s.player->id) return;  // his own window shows it to him
    for (const Person& p : PEOPLE) {
      if (a.smith != p.id || !p.is("smith")) continue;
      const vec3 iron = Villagers::iron(p, s.main.world);
      if (distance(iron, s.drawn_at) < HEARD) for (const i64 beat : a.beats) s.tasks.run(strike(s, a.smith, iron, double(beat) / 1000));
    }
  });
}
