#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"
#include "game/things/counters/screen/terminal.h"
#include "game/things/life/screen/life_view.h"
#include "game/things/market/screen/market_window.h"
#include "game/things/runes/screen/engraver_window.h"
#include "game/things/screen/selftest.h"
#include "game/things/wardrobe/screen/wardrobe_window.h"

void add_things(Screen& screen) {
  screen.features.make<MarketWindow>(screen);
  screen.features.make<EngraverWindow>(screen);
  screen.features.make<WardrobeWindow>(screen);
  add_life(screen);
  add_terminal(screen);
  add_bag_trials(screen);
  add_smith_trials(screen);
  add_request_trials(screen);
}
