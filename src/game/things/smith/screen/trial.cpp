#include "game/things/smith/screen/trial.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/screen/bag_window.h"
#include "game/things/smith/screen/anvil_window.h"

namespace {
constexpr double SETS_OUT = 12;                   // seconds of the program's life

void click(AnvilWindow& anvil, const std::string& how) {
  const double now = anvil.now();
  const size_t next = anvil.rhythm.next();
  if (next == anvil::STRIKES) return;
  const double beat = double(anvil.rhythm.beats[next]);
  if (how == "spam" ? modulo(now, 90) < 20 : now >= beat + (how == "good" ? 110 : 12)) anvil.rhythm.click(now);
}
}  // namespace

void add_smith_trials(Screen& screen, BagWindow& bag, AnvilWindow& anvil) {
  const std::string how = screen.main.args.text("--forgetest=");
  const bool ritual = screen.main.args.has("--ascendtest");
  if (how.empty() && !ritual) return;
  if (!ritual) anvil.plays = [&anvil, how] { click(anvil, how); };
  screen.steps[Screen::AFTER_BODIES].add(50, [&, ritual, laid = 0.0, begun = false](double) mutable {
    const Person* who = screen.player ? person_near(screen.player->position()) : nullptr;
    const double now = screen.main.clock;
    if (begun || now < SETS_OUT || !who || !who->is("smith")) return;
    if (!screen.windows->is_open("bag")) return screen.interaction.use();
    if (anvil.thing().empty()) {
      anvil.put(bag::WORN);
      laid = now;
    }
    if (now < laid + (ritual ? 2 : 3)) return;
    begun = true;
    say("AUTOTEST %s begin %s", ritual ? "ascend" : "anvil", anvil.thing());
    ritual ? bag.ask("refine", bag::WORN) : anvil.begin();
  });
}
