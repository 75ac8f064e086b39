#include "game/hub/screen/rooms.h"
#include "game/trials/alarm/screen/alarm_view.h"
#include "game/trials/atlas/screen/atlas_page.h"
#include "game/trials/blackout/screen/blackout_view.h"
#include "game/trials/bounty/screen/bounty_view.h"
#include "game/trials/calendar/screen/calendar_window.h"
#include "game/trials/crypt/screen/crypt_view.h"
#include "game/trials/expeditions/screen/expedition_view.h"
#include "game/trials/expeditions/screen/rooms/rooms.h"
#include "game/trials/screen/events.h"
#include "game/trials/seasons/screen/season_view.h"
#include "game/trials/tower/screen/tower_look.h"
#include "game/trials/tower/screen/tower_view.h"

void add_trials(Screen& screen) {
  add_atlas(screen);
  screen.features.make<AlarmView>(screen);
  screen.features.make<BountyView>(screen);
  screen.features.make<BlackoutView>(screen);
  screen.features.make<CryptView>(screen);
  screen.features.make<TowerLook>(screen);
  screen.features.make<TowerView>(screen);
  add_events(screen);
  screen.features.make<CalendarWindow>(screen);
  screen.features.make<SeasonView>(screen);
  add_expeditions(screen);
  add_expedition_rooms(screen);
}
