#include "game/trials/bounty/screen/bounty_view.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/selftest.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/maps/screen/maps.h"
#include "game/ui/tracker/screen/tracker.h"

constexpr Color PRICE{1, 0.82, 0.3};

BountyView::BountyView(Screen& s) : wanted(s) {
  s.tracker->tell.add(Tracker::WANTED, [this, &s](Tracker::Lines& lines) {
    const int t = left();
    if (t <= 0) return;
    lines.push_back({"♚", phrase("Țintă: %s - %s, %d m  (%d:%02d)", wanted->name, wanted->land, whole(distance(wanted->at, s.drawn_at)), t / 60, t % 60),
                     PRICE});
  });
  s.guide->goals.add(Guide::WANTED, [this](Guide::Goals& goals) {
    if (left() > 0) goals.push_back({.id = "bounty", .name = phrase("Ținta căutată: %s", wanted->name), .at = dvec2(wanted->at.x, wanted->at.z)});
  });
  s.maps->marks.add(Maps::EVENTS, [this, &s](MapView& map) {
    if (left() > 0) map.beacon({wanted->at.x, wanted->at.z}, "★", std::floor(16 * (1 + 0.2 * std::sin(5 * s.main.clock))), PRICE);
  });
  if (s.main.args.text("--hunt=") == "wanted") s.test->drivers.add(SelfTest::HUNT, [this, &s] { return hunt(s); });
  s.quit_window->reasons.add(QuitWindow::WANTED, [this]() -> std::optional<QuitWindow::Reason> {
    if (left() <= 0) return {};
    return QuitWindow::Reason{phrase("Ținta căutată, %s, e încă liberă.", wanted->name), -1, UI::RED};
  });
}

bool BountyView::hunt(Screen& s) const {
  constexpr double NEAR = 20;  // metres
  if (left() <= 0) return s.fight->fencer->defend();
  const Mob* m = s.fight->mobs.find(wanted->number);
  if (m && m->is_alive() && distance(m->at, s.drawn_at) < NEAR) s.fight->fencer->fight(m->at);
  else s.test->hands.follow("bounty");
  return true;
}
