#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"
#include "game/things/market/screen/market_window.h"

void add_things(Screen& screen) { screen.features.make<MarketWindow>(screen); }
