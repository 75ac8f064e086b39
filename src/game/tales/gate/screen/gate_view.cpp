#include "game/hub/screen/screen.h"
#include "game/land/scenery/screen/scenery.h"
#include "game/people/player/player.h"
#include "game/tales/gate/gate.h"
#include "game/things/requests/requests.h"
#include "game/ui/hud/screen/hud.h"

void gate::show(Screen& s) {
  s.interaction.at_places.add(Interaction::MARCHES, [&s](const Player& me) {
    if (!near(dvec3(me.position()))) return false;
    s.main.calls.send(SERVER, c_item{"marches_gate", 0});
    return true;
  });
  s.steps[Screen::AFTER_BODIES].add(Screen::SIGNS, [&s](double) { if (s.player) s.scenery->bar_road(s.player->level < Marches::LEVEL); });
  s.hud->words.add(Hud::TASKS, [&s](const Player& me) {
    constexpr double READ = 90;  // metres
    const vec3 at = s.main.world.ground.on_ground(vec3(passage::GATE), 6.4);
    if (distance(me.position(), at) < READ) s.hud->say({.at = at, .text = "Drumul celor Nouă Hotare · Nivel 40", .color = {1, 0.86, 0.55}, .reach = READ});
  });
}
