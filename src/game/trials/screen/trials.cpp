#include "game/hub/screen/rooms.h"

void add_trials(Screen&) {}
