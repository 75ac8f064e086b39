#include "game/hub/screen/rooms.h"
#include "game/tales/captain/screen/captain_view.h"
#include "game/tales/missions/screen/offers.h"

void add_tales(Screen& screen) {
  add_offers(screen);
  add_captain(screen);
}
