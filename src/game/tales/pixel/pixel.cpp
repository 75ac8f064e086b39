#include "game/tales/pixel/pixel.h"
#include "engine/base/log.h"
#include "game/hub/main.h"
#include "game/land/district/place.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"

static std::string pass(Main& main, Player& p) {
  using namespace district;
  constexpr double REACH = 5, RESTED = 6;  // metres from the pane that leads back; seconds since somebody struck him
  const dvec3 at(p.position());
  if (p.dead) return {};
  if (contains(at.x, at.z)) {
    if (!near(at, PORTAL, REACH)) return {};
    p.put(main.world.ground.on_ground(vec3(BACK_TO), 0.3));
    say("SERVER t=%.0f %s left the District through the dead pixel", main.clock, p.label);
    return "Semnalul se reface. Ești înapoi în Cybercity.";
  }
  if (!near_dead_pixel(at)) return {};
  if (p.level < LEVEL) return phrase("Pixelul mort pâlpâie, dar nu te lasă să treci: Districtul 77 se deschide de la nivelul %d.", LEVEL);
  if (main.clock - p.hurt_at < RESTED) return "Ești în luptă: semnalul nu se poate prinde acum.";
  p.put(vec3(world(ARRIVAL, FLOOR_Y + 0.3)));
  say("SERVER t=%.0f %s went into the District through the dead pixel", main.clock, p.label);
  return "Imaginea se rupe în benzi... Bine ai venit în Vostrel: Districtul 77.";
}

void pixel::serve(Main& main) {
  main.services.need<Requests>().on("d77_gate", [&main](Player& p, i64) { return pass(main, p); });
}
