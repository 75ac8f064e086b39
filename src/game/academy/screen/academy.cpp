#include "game/academy/cards/screen/cards_view.h"
#include "game/academy/cards/screen/decryptor.h"
#include "game/academy/graph/screen/graph_window.h"
#include "game/academy/link/screen/terminal_window.h"
#include "game/academy/openday/screen/ada.h"
#include "game/academy/powers/screen/power_view.h"
#include "game/academy/standing/screen/rank_tags.h"
#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"

void add_academy(Screen& screen) {
  screen.features.make<PowerView>(screen);
  screen.features.make<CardsView>(screen);
  screen.features.make<Decryptor>(screen);
  screen.features.make<AcademyWindow>(screen);
  screen.features.make<Ada>(screen);
  screen.features.make<GraphWindow>(screen);
  add_rank_tags(screen);
}
