#include "game/camps/bands/bands.h"
#include "game/camps/herd/gear.h"
#include "game/camps/herd/herds.h"
#include "game/camps/herd/seals.h"
#include "game/camps/raid/raids.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"
#include "game/people/player/player.h"
#include "game/things/items/wear.h"

void keep_camps(Main& main) {
  main.kept.keep<Herd>("ocol", Audience::OWNER);
  main.kept.keep<ReportsDue>("camp_reports");
  Mending& mending = main.services.need<Mending>();
  mending.price.add([](const Player& p) { return p.pockets.find<Herd>() ? beast_gear::repair_cost(*p.pockets.find<Herd>()) : 0; });
  mending.mend.add([](Player& p) { if (Herd* herd = p.pockets.find<Herd>()) beast_gear::repair(*herd); });
}
void serve_camps(Main& main) {
  main.services.make<Herds>(main);
  main.services.make<Bands>(main);
  main.services.make<Raids>(main);
  main.services.make<Seals>(main);
}
