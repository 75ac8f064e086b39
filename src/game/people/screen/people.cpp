#include "game/hub/screen/rooms.h"
#include "game/hub/screen/screen.h"
#include "game/people/goals/screen/goals_window.h"
#include "game/people/mutations/screen/lab_window.h"
#include "game/people/titles/screen/title_view.h"

void add_people(Screen& screen) {
  screen.features.make<GoalsWindow>(screen);
  screen.features.make<LabWindow>(screen);
  screen.features.make<TitleView>(screen);
}
