// For trials, --sealtest: a character who asks about a monster, lays a seal on it and fights it. --hunt=sealed: only the last of it.
#include "engine/base/log.h"
#include "game/camps/herd/screen/seal_view.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"

namespace {
const Switch SWITCH{"--sealtest", "seals a monster and fights it"};
constexpr double ASKS = 7, SEALS = 9.5, FIGHTS = 12, REACH = 30;  // seconds; metres

const Mob* in_sight(Screen& s) {
  const Mob* found = nullptr;
  s.fight->mobs.each([&](const Mob& m) {
    const auto seen = s.view.project(m.over(0.6));
    const bool ordinary = m.last.alive && m.row().rank == Kind::ORDINARY && m.row().key != std::string_view("hot_heart");
    if (!ordinary || !seen || !Rect(0, 0, s.view.size().x, s.view.size().y).holds(*seen) || s.ui.on_window(*seen)) return;
    if (distance(m.at, s.drawn_at) < (found ? distance(found->at, s.drawn_at) : REACH)) found = &m;
  });
  return found;
}

Task<> lay_seal(Screen& s) {
  while (!s.player || s.main.clock < ASKS) co_await next_step();
  const Mob* m = nullptr;
  while (!s.player || !(m = in_sight(s))) {
    s.test->hands.hold("cam_l");  // he looks round
    co_await next_step();
  }
  say("AUTOTEST seal: asks about %s", m->row().key);
  TrialHands::click(s.window, *s.view.project(m->over(0.6)), RIGHT_BUTTON);
  co_await after(SEALS - ASKS);
  say("AUTOTEST seal: %s", s.test->hands.press("seal") ? "pressed" : "there is no button");
}
}  // namespace

void SealView::add_trials() {
  const bool lays = screen.main.args.has("--sealtest");
  if (lays) screen.tasks.run(lay_seal(screen));
  if (!lays && screen.main.args.text("--hunt=") != "sealed") return;
  screen.test->drivers.add(SelfTest::TASK, [this, from = lays ? FIGHTS : 0.0] {
    const Mob* prey = nullptr;
    for (const auto& [number, until] : seals) {
      const Mob* m = *until ? screen.fight->mobs.find(number) : nullptr;
      if (!m || !m->is_alive()) continue;
      if (!prey || distance(m->at, screen.drawn_at) < distance(prey->at, screen.drawn_at)) prey = m;
    }
    if (screen.main.clock > from) prey ? screen.fight->fencer->fight(prey->at) : void(screen.fight->fencer->defend());
    return true;
  });
}
