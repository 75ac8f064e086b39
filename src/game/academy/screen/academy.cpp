#include "game/hub/screen/rooms.h"

void add_academy(Screen&) {}
