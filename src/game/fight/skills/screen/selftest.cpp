#include "game/fight/skills/screen/selftest.h"
#include "engine/base/log.h"
#include "game/fight/screen/fight_view.h"
#include "game/fight/skills/subclasses.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCHES[] = {
    {"--picktest=14", "clicks on the second nearest monster"},
    {"--book --plusclick=3:2", "the skill book is open; raises a skill, by its slot from 0, so many times"},
    {"--pathclick=0 --subclick=2", "chooses a path or a subclass"},
};

Task<> press_card(Screen& s, std::string window, i64 card, double stays) {
  co_await TrialHands::playing(s, 12);
  co_await TrialHands::open(s, window);
  if (!s.player) co_return;
  const bool path = window == "skills";
  const std::string name = path ? find_class(s.player->klass)->paths[size_t(card)].name : SUBS[size_t(card)].name;
  s.test->hands.press(name);
  co_await after(0.3);
  const std::string at = TrialHands::told(s.test->hands.press(name));
  say("AUTOTEST %s %d at %s", path ? "pathclick" : "subclick", card, at);
  co_await after(stays);
  s.windows->shut(window);
}

Task<> press_plus(Screen& s, i64 slot, i64 times) {
  for (double at = 14; times-- > 0; at += 2.5) {
    co_await TrialHands::playing(s, at);
    co_await TrialHands::open(s, "skills");
    if (s.player) s.test->hands.buy(phrase("plus %d", slot + 1));
  }
}

/// He chooses the second nearest monster by a click.
Task<> pick_second(Screen& s, double at) {
  constexpr double REACH = 18;
  co_await TrialHands::playing(s, at);
  std::vector<std::pair<double, const Mob*>> near;
  s.fight->mobs.each([&](const Mob& m) {
    const double far = distance(m.at, s.drawn_at);
    if (far < REACH && m.last.alive && m.shape->thing().shown()) near.emplace_back(far, &m);
  });
  std::sort(near.begin(), near.end());
  const auto place = near.size() < 2 ? std::nullopt : s.view.project(near[1].second->at + vec3(0, 0.5f, 0));
  if (!place) co_return say("PICKTEST fewer than two monsters near");
  say("PICKTEST clicking at (%.0f, %.0f) on mob %d (nearest is %d)", place->x, place->y, near[1].second->number, near[0].second->number);
  TrialHands::click(s.window, *place);
}
}  // namespace

void add_skill_trials(Screen& s) {
  const Arguments& args = s.main.args;
  const auto keep_open = [&s](double) { if (s.player && !s.windows->is_open("skills")) s.windows->open("skills"); };
  if (args.has("--book")) s.steps[Screen::AFTER_BODIES].add(Screen::TRIALS, keep_open);
  if (const i64 card = args.whole("--pathclick=", -1); card == 0 || card == 1) s.tasks.run(press_card(s, "skills", card, 1.5));
  if (const i64 card = args.whole("--subclick=", -1); card >= 0 && size_t(card) < SUBS.size()) s.tasks.run(press_card(s, "subclass", card, 2.5));
  if (const double at = args.real("--picktest="); at > 0) s.tasks.run(pick_second(s, at));
  const std::string plus = args.text("--plusclick=");
  if (const auto parts = split(std::string_view(plus), ':'); parts.size() == 2) s.tasks.run(press_plus(s, whole(to_real(parts[0])), whole(to_real(parts[1]))));
}
