#include "game/things/counters/screen/terminal.h"
#include "engine/base/log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/land/lands/lands.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch SWITCH{"--terminal", "becomes a hacker at the terminal"};
bool beside(const Player& me) { return level_distance(me.position(), Lands::CYBER) <= TALK_RANGE; }

/// For trials.
Task<> become_hacker(Screen& s) {
  while (true) {
    co_await after(1);
    if (!s.player || !beside(*s.player)) continue;
    if (s.player->klass == "hacker") co_return;
    say("AUTOTEST terminal G at t=%.1f (class %s)", s.main.clock, s.player->klass);
    s.test->hands.tap("talk");
  }
}
}  // namespace

void add_terminal(Screen& s) {
  constexpr double AGAIN = 4;  // seconds
  s.interaction.at_places.add(Interaction::CYBERCITY, [&s, asked = -AGAIN](const Player& me) mutable {
    if (!beside(me)) return false;
    if (me.klass == "hacker") {
      s.notices.show("Terminalul: bine ai revenit, Hacker.");
    } else if (s.main.clock - asked < AGAIN) {
      asked = -AGAIN;
      s.main.calls.send(SERVER, c_item{"become_hacker", 0});
    } else {
      asked = s.main.clock;
      s.notices.show("Terminalul: apasă G încă o dată ca să devii Hacker (clasa se schimbă, skill-urile o iau de la 1).");
    }
    return true;
  });
  s.guide->goals.add(Guide::PLACES, [&s](Guide::Goals& goals) {
    if (!s.player || s.player->level < Lands::CYBER_LEVEL || s.player->klass == "hacker") return;
    goals.push_back({.id = "terminal", .name = "Terminalul din Cybercity", .at = Lands::CYBER, .arrived = 3,
                     .state = "Clasa Hacker", .where = "Cybercity · piața centrală"});
  });
  s.hud->words.add(Hud::CYBERCITY, [&s](const Player& me) {
    constexpr double NAMED = 25;  // metres
    const vec3 foot = s.main.world.ground.on_ground({Lands::CYBER.x, 0, Lands::CYBER.y}, 0);
    if (me.klass == "hacker" || distance(me.position(), foot) > NAMED) return;
    s.hud->say({.at = foot + vec3(0, 2.6f, 0), .text = beside(me) ? "G - Terminalul" : "Terminalul din Cybercity", .color = Color(0.85, 0.6, 1)});
  });
  if (s.main.args.has("--terminal")) s.tasks.run(become_hacker(s));
}
