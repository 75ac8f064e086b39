#include "game/hub/screen/screen.h"
#include "game/land/district/place.h"
#include "game/people/player/player.h"
#include "game/tales/pixel/pixel.h"
#include "game/things/requests/requests.h"
#include "game/ui/hud/screen/hud.h"

void pixel::show(Screen& s) {
  using namespace district;
  const auto leaves = [](const Player& me) { return near(dvec3(me.position()), PORTAL); };
  const auto comes = [](const Player& me) { return near_dead_pixel(dvec3(me.position())); };
  s.interaction.at_places.add(Interaction::DISTRICT, [=, &s](const Player& me) {
    if (!leaves(me) && !comes(me)) return false;
    s.main.calls.send(SERVER, c_item{"d77_gate", 0});
    return true;
  });
  s.hud->words.add(Hud::DISTRICT, [=, &s](const Player& me) {
    if (!leaves(me) && !comes(me)) return;
    const dvec3 at = leaves(me) ? world(PORTAL) : DEAD_PIXEL;
    std::string text = phrase("Districtul 77: de la nivelul %d", LEVEL);
    if (leaves(me)) text = "G - înapoi în Cybercity";
    else if (me.level >= LEVEL) text = "G - intră în Vostrel: Districtul 77";
    s.hud->say({.at = {float(at.x), me.position().y + 3.4f, float(at.z)}, .text = std::move(text), .color = {1, 0.55, 0.95}, .size = 15, .weight = 350});
  });
}
