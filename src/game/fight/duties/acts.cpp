#include "game/fight/duties/acts.h"

namespace duties {
// Not built yet. Healers, shield-bearers, heralds, trappers and the cursed act as any other of their kind.
void pre(Monster&, double) {}
bool act(Monster&, double) { return false; }
i64 shield(Monster&, i64 damage) { return damage; }
void died(Monster&, Fighter*) {}
void curse_lands(Monster&, const vec3&, double) {}
}  // namespace duties
