#include "game/academy/graph/screen/graph_window.h"
#include "game/academy/powers/screen/power_view.h"
#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"

void add_academy(Screen& screen) {
  screen.features.make<PowerView>(screen);
  screen.features.make<GraphWindow>(screen);
}
