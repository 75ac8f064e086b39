// What a player's program does before its world loads: it brings itself up to date, on any line, and never ends up without a version that
// plays. A new one counts once all that it needs is there.
#pragma once
#include "game/door/updates/updates.h"

/// True: a newer program waits to be started in this one's place. Else `u.files` is what the game begins with.
Task<bool> update_step(Updates& u);
/// The models that the code needs, after that step; the log tells.
Task<Ensured> check_models(Updates& u);

/// The same for a build that was given out without the world. What went wrong, to be read by the player; empty: all is there.
struct Prepared { std::string trouble{}; bool newer = false; };
Task<Prepared> prepare(Updates& u);
