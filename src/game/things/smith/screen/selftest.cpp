#include "game/things/screen/selftest.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/moves.h"
#include "game/things/screen/things_view.h"

namespace {
const Switch SWITCHES[] = {
    {"--bonustest", "raises his weapon twice beside a smith"},
    {"--forgetest=perfect --ascendtest", "beside a smith: plays the rhythm game (good, spam) or asks for a ritual"},
};

void strike(AnvilWindow& anvil, const std::string& how) {
  const double now = anvil.now();
  const size_t next = anvil.rhythm.next();
  if (next == anvil::STRIKES) return;
  const double beat = double(anvil.rhythm.beats[next]);
  if (how == "spam" ? modulo(now, 90) < 20 : now >= beat + (how == "good" ? 110 : 12)) anvil.rhythm.click(now);
}

Task<> beside_smith(Screen& s, double since) {
  for (;;) {
    co_await TrialHands::playing(s, since);
    const Person* who = person_near(s.player->position());
    if (who && who->is("smith")) co_return;
    co_await next_step();
  }
}

/// What he wears first is laid on the anvil by a click.
Task<> lay_down(Screen& s) {
  co_await beside_smith(s, 12);
  while (s.things->anvil.thing().empty()) {
    if (!s.windows->is_open("bag")) s.test->hands.tap("talk");
    else s.test->hands.press(phrase("place %d", bag::WORN));
    co_await after(0.5);
  }
  TrialHands::point(s.window, vec2(1));  // its card would lie over the anvil
}

Task<> play(Screen& s) {
  co_await lay_down(s);
  co_await after(3);
  say("AUTOTEST anvil begin %s", s.things->anvil.thing());
  s.things->anvil.begin();
}

Task<> rise(Screen& s) {
  co_await lay_down(s);
  co_await after(2);
  say("AUTOTEST ascend begin %s", s.things->anvil.thing());
  s.things->bag.ask("refine", bag::WORN);
  while (!s.things->anvil.shows_result()) co_await next_step();
  say("AUTOTEST ascend result %s", s.things->anvil.thing());
}

Task<> raise_twice(Screen& s) {
  for (const double at : {14.5, 16.0}) {
    co_await beside_smith(s, at);
    say("AUTOTEST smith %s", bag::at(*s.player, bag::WORN));
    s.things->bag.ask("refine", bag::WORN);
  }
}
}  // namespace

void add_smith_trials(Screen& s) {
  if (s.main.args.has("--ascendtest")) s.tasks.run(rise(s));
  if (s.main.args.has("--bonustest")) s.tasks.run(raise_twice(s));
  const std::string how = s.main.args.text("--forgetest=");
  if (how.empty()) return;
  s.things->anvil.plays = [&anvil = s.things->anvil, how] { strike(anvil, how); };
  s.tasks.run(play(s));
}
