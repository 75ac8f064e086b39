#include "game/hub/rooms.h"

void keep_camps(Main&) {}
void serve_camps(Main&) {}
