// Server: the open land's own beasts, of which an event may take some. Chiefs and who follows one are left alone.
#pragma once
#include "game/fight/monster/monster.h"

inline bool is_wild(const Monster& m) { return !m.owner && !m.chief && m.rank < Kind::CHIEF; }
