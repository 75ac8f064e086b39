#include "game/company/duels/screen/duel_view.h"
#include "game/company/factions/screen/faction_view.h"
#include "game/company/tables/screen/tables_look.h"
#include "game/hub/screen/rooms.h"

void add_company(Screen& screen) {
  add_duel_pilot(screen);
  add_wars(screen);
  screen.features.make<FactionView>(screen);
  screen.features.make<TablesLook>(screen);
}
