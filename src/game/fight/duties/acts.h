// Server: what the members of a camp do for it. Monsters' steps call these.
#pragma once
#include "game/fight/duties/duties.h"

class Fighter;
class Monster;

namespace duties {
void pre(Monster& m, double dt);               // in each step, also of the dead: snares wait
bool act(Monster& m, double dt);               // true: its duty took this step
i64 shield(Monster& m, i64 damage);            // what of a blow lands on whom a shield-bearer covers
void died(Monster& m, Fighter* by);
void curse_lands(Monster& m, const vec3& at, double radius);
}  // namespace duties
