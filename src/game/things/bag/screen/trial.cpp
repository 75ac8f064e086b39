#include "game/things/bag/screen/trial.h"
#include <set>
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/things/bag/screen/bag_window.h"

void add_bag_trial(Screen& s, BagWindow& bag) {
  const Arguments& args = s.main.args;
  if (!args.has("--take")) return;
  const bool closed = args.has("--nobag");
  s.steps[Screen::BEFORE_BODIES].add(90, [&s, &bag, closed, next = 0.0, tried = std::set<std::string>{"w_iron"}](double) mutable {
    if (!s.player || s.main.clock < next) return;
    next = s.main.clock + 1;
    s.test->hands.tap("take");
    if (!closed && !s.windows->is_open("bag")) return s.test->hands.tap("bag");
    const auto& inv = s.player->bag.inv;
    const auto thing = std::find_if(inv.begin(), inv.end(), [&](const std::string& id) { return !id.empty() && !tried.contains(id); });
    if (thing == inv.end()) return;
    const i64 place = thing - inv.begin();
    if (closed) bag.ask("equip", place);  // there is nothing to press
    else if (!s.test->hands.press(phrase("place %d", place))) return;  // on another page
    tried.insert(*thing);
  });
  if (!args.text("--yaw=").empty())  // he is seen from that side, whatever way he looks
    s.steps[Screen::AFTER_BODIES].add(90, [&s, yaw = args.real("--yaw=")](double) {
      if (!s.player) return;
      s.rig.yaw = s.player->motion.facing + yaw;
      s.rig.pitch = -0.12;
    });
}
