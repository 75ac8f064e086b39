#include "game/tales/gate/gate.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/requests/requests.h"

void gate::serve(Main& main) {
  main.services.need<Requests>().on("marches_gate", [](Player& p, i64) -> std::string {
    if (p.dead || !near(dvec3(p.position()))) return {};
    if (p.level < Marches::LEVEL) return "Drumul spre Nouă Hotare se deschide de la nivelul 40.";
    return "Urmează drumul prin poartă. Nouă Hotare este legată de Vale pe jos.";
  });
}
