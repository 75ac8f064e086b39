// What levels take and what they are paid: the server's rewards and the windows that tell of them reckon alike.
#pragma once
#include "engine/base/numbers.h"

namespace progression {
constexpr i64 LATE = 25;  // from this level on, monsters and tasks pay by what a level takes

/// Experience that leads from this level to the next.
i64 threshold(i64 level);
/// What a monster pays. `weight`: its kind's.
i64 mob_xp(i64 level, double weight);
/// What base is worth to a character of this level, from a monster of that one.
i64 xp_worth(i64 base, i64 level, i64 mob_level);

/// A task of the chronicle. `early`: what it pays below LATE.
i64 story_xp(i64 level, i64 task_level, bool kills, bool repeated, i64 early);
i64 expedition_xp(i64 level, i64 entry_level, i64 early);
}  // namespace progression
