#include "game/hub/screen/rooms.h"

void add_things(Screen&) {}
