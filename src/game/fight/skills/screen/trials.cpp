#include "game/fight/skills/screen/trials.h"
#include "engine/base/log.h"
#include "game/fight/skills/subclasses.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/ui/windows/screen/windows.h"

namespace {
/// Where it was pressed, in pixels.
std::string press(Screen& s, std::string_view control) {
  const auto at = s.test->hands.press(control);
  return at ? phrase("(%.0f, %.0f)", at->x, at->y) : "nowhere";
}
Task<> world(Screen& s, double until) { while (!s.player || s.main.clock < until) co_await next_step(); }

Task<> press_card(Screen& s, std::string window, i64 card, double stays) {
  co_await world(s, 12);
  s.windows->open(window);
  co_await after(0.5);
  const bool path = window == "skills";
  const std::string name = path ? find_class(s.player->klass)->paths[size_t(card)].name : SUBS[size_t(card)].name;
  press(s, name);
  co_await after(0.3);
  const std::string at = press(s, name);
  say("AUTOTEST %s %d at %s", path ? "pathclick" : "subclick", card, at);
  co_await after(stays);
  s.windows->shut(window);
}

Task<> press_plus(Screen& s, i64 slot, i64 times) {
  co_await world(s, 14);
  s.windows->open("skills");
  for (i64 i = 0; i < times && s.player; ++i) {
    co_await after(2.5);
    const Player& me = *s.player;
    const std::string at = press(s, phrase("plus %d", slot + 1));
    say("UICLICK at %s: sk=%s mats=%s kreds=%d points=%d", at, to_json(to_value(me.growth.sk_lv)), to_json(to_value(me.bag.mats)), me.yang, me.growth.skills_left(me.level));
  }
}
}  // namespace

void add_skill_trials(Screen& s) {
  const Arguments& args = s.main.args;
  if (args.has("--book")) s.steps[Screen::AFTER_BODIES].add(90, [&s](double) { if (s.player && !s.windows->is_open("skills")) s.windows->open("skills"); });
  if (const i64 card = args.whole("--pathclick=", -1); card == 0 || card == 1) s.tasks.run(press_card(s, "skills", card, 1.5));
  if (const i64 card = args.whole("--subclick=", -1); card >= 0 && size_t(card) < SUBS.size()) s.tasks.run(press_card(s, "subclass", card, 2.5));
  const std::string plus = args.text("--plusclick=");
  if (const auto parts = split(std::string_view(plus), ':'); parts.size() == 2) s.tasks.run(press_plus(s, whole(to_real(parts[0])), whole(to_real(parts[1]))));
}
