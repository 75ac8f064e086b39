#include "game/camps/herd/herds.h"
#include "game/camps/herd/seals.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"

void keep_camps(Main& main) { main.kept.keep<Herd>("ocol", Audience::OWNER); }
void serve_camps(Main& main) {
  main.services.make<Herds>(main);
  main.services.make<Seals>(main);
}
