#include "game/hub/rooms.h"

void keep_trials(Main&) {}
void serve_trials(Main&) {}
