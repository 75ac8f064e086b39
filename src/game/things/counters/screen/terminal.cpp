#include "game/things/counters/screen/terminal.h"
#include "game/hub/screen/screen.h"
#include "game/land/lands/lands.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/requests/requests.h"

void add_terminal(Screen& s) {
  constexpr double AGAIN = 4;  // seconds
  s.interaction.at_places.add(130, [&s, asked = -AGAIN](const Player& me) mutable {
    if (length(dvec2(me.position().x, me.position().z) - Lands::CYBER) > TALK_RANGE) return false;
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
}
