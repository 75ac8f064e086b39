#include "game/hub/rooms.h"

void keep_academy(Main&) {}
void serve_academy(Main&) {}
