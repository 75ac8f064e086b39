#include "game/things/screen/selftest.h"
#include <set>
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/moves.h"
#include "game/things/counters/merchant.h"
#include "game/things/items/identifier.h"
#include "game/things/screen/things_view.h"

namespace {
const Switch SWITCHES[] = {
    {"--buyclick=2 --evoclick=1", "beside a merchant: buys books; beside a smith: lets what is at +9 evolve"},
    {"--guardtest", "tries what the bag lets him lose (--hoverbag=640,360@9: the pointer stays there)"},
    {"--take", "he takes up what lies about and tries things on (--nobag: without the window; --yaw= the side he is seen from)"},
};

std::string click(Screen& s, i64 place, Button which = LEFT_BUTTON) { return TrialHands::told(s.test->hands.press(phrase("place %d", place), which)); }

/// Whether the bag shows this counter; else he talks to whoever stands by him.
bool served(Screen& s, std::string_view role) {
  if (s.windows->is_open("bag") && s.things->bag.serving() == role) return true;
  s.test->hands.tap("talk");
  return false;
}

Task<> buy(Screen& s, i64 times) {
  for (double at = 14; times > 0; at += 2.5) {
    co_await TrialHands::playing(s, at);
    if (!served(s, "shop")) continue;
    co_await TrialHands::open(s, "bag");
    s.test->hands.buy(phrase("goods %d", merchant::FIRST_MATERIAL));  // the third ware: the book that raises a skill
    --times;
  }
}

/// The first thing of the bag that can evolve, else of what he wears; -1: there is none.
i64 to_evolve(const Player& p) {
  const auto ripe = [&](i64 place) { return items::step(bag::at(p, place)) >= items::STEP_MAX; };
  for (i64 place = 0; place < i64(INV_SIZE); ++place) if (ripe(place)) return place;
  for (i64 slot = 0; slot < i64(SLOTS.size()); ++slot) if (ripe(bag::WORN + slot)) return bag::WORN + slot;
  return -1;
}

/// A click lays it on the anvil; there he presses what it offers.
Task<> evolve(Screen& s, i64 times) {
  for (double next = 14; times > 0; next += 3) {
    co_await TrialHands::playing(s, next);
    if (!served(s, "smith")) continue;
    co_await TrialHands::open(s, "bag");
    const i64 place = s.player ? to_evolve(*s.player) : -1;
    if (place < 0) continue;
    const bool worn = place >= bag::WORN;
    const std::string id = bag::at(*s.player, place), before(s.notices.now());
    if (!worn) s.test->hands.press(phrase("page %d", place / i64(INV_PAGE_SIZE) + 1));
    co_await after(0.2);
    const std::string at = click(s, place);
    worn ? say("EVOCLICK %d on worn %s at %s", times, id, at) : say("EVOCLICK %d on %s at %s; notice before: %s", times, id, at, before);
    co_await after(0.5);
    if (!s.test->hands.press("Evoluează")) say("EVOCLICK %d: the anvil has no such button", times);
    --times;
  }
}

/// What the bag lets go at a click, at two, with a lock on it, and when it is cleared out.
Task<> guard(Screen& s) {
  BagWindow& bag = s.things->bag;
  const auto ask = [&](i64 place) { s.main.calls.send(SERVER, c_item{"drop", place}); };
  const auto drop = [&](i64 place) { bag.serving().empty() ? void(click(s, place, RIGHT_BUTTON)) : bag.drop(place); };  // a merchant would take it
  for (int step = 1; step <= 12; ++step) {
    co_await TrialHands::playing(s, 11 + 1.6 * step);
    const Player& me = *s.player;
    std::string things;
    for (size_t i = 0; i < 8; ++i) things += phrase("%s%s", i ? "," : "", me.bag.inv[i].empty() ? "-" : me.bag.inv[i]);
    say("AUTOTEST guard step %d inv=[%s] notice=%s marked=%d", step, things, s.notices.now(), bag.marks());
    if (step == 1) {
      const Person* who = person_near(me.position());
      s.test->hands.tap(who && who->is("shop") ? "talk" : "bag");
    } else if (step == 2 || step == 3) drop(1);
    else if (step == 4) {
      if (const auto cell = s.ui.find("place 2")) TrialHands::point(s.window, cell->middle());
      co_await after(0.2);
      TrialHands::tap(s.window, Key('L'));
    } else if (step == 5) drop(2);
    else if (step == 6 || step == 7) ask(step - 4);
    else if (step == 8) s.test->hands.press("clear");
    else if (step == 9 || step == 10) s.test->hands.press("clear marked");
  }
}

/// The pointer trembles over a place, so that the window tells what lies there.
Task<> hover(Screen& s, vec2 at, double since) {
  co_await TrialHands::playing(s, since);
  while (!s.windows->is_open("bag")) co_await next_step();
  say("SCREEN hover at (%.0f, %.0f)", at.x, at.y);
  while (s.main.clock < since + 1.5) {
    TrialHands::point(s.window, at + vec2(modulo(7 * s.main.clock, 2), 0));
    co_await next_step();
  }
}

/// He takes up what lies about and tries it on.
void take(Screen& s) {
  const Arguments& args = s.main.args;
  const bool closed = args.has("--nobag");
  s.steps[Screen::BEFORE_BODIES].add(Screen::TRIALS, [&s, closed, next = 0.0, tried = std::set<std::string>{"w_iron"}](double) mutable {
    if (!s.player || s.main.clock < next) return;
    next = s.main.clock + 1;
    s.test->hands.tap("take");
    if (!closed && !s.windows->is_open("bag")) return s.test->hands.tap("bag");
    const auto& inv = s.player->bag.inv;
    const auto thing = std::find_if(inv.begin(), inv.end(), [&](const std::string& id) { return !id.empty() && !tried.contains(id); });
    if (thing == inv.end()) return;
    const i64 place = thing - inv.begin();
    if (closed) s.things->bag.ask("equip", place);  // there is nothing to press
    else if (!s.test->hands.press(phrase("place %d", place))) return;  // on another page
    tried.insert(*thing);
  });
  if (!args.text("--yaw=").empty())  // he is seen from that side, whatever way he looks
    s.steps[Screen::AFTER_BODIES].add(Screen::TRIALS, [&s, yaw = args.real("--yaw=")](double) {
      if (!s.player) return;
      s.rig.yaw = s.player->motion.facing + yaw;
      s.rig.pitch = -0.12;
    });
}
}  // namespace

void add_bag_trials(Screen& s) {
  const Arguments& args = s.main.args;
  if (const i64 times = args.whole("--buyclick=")) s.tasks.run(buy(s, times));
  if (const i64 times = args.whole("--evoclick=")) s.tasks.run(evolve(s, times));
  if (args.has("--take")) take(s);
  if (args.has("--guardtest")) s.tasks.run(guard(s));
  const std::string place = args.text("--hoverbag=");
  if (const size_t comma = place.find(','), at = place.find('@'); comma < at && at != place.npos)
    s.tasks.run(hover(s, vec2(to_real(place), to_real(place.substr(comma + 1, at - comma - 1))), to_real(place.substr(at + 1))));
}
