#include "game/fight/fights.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"

bool Fights::may_strike(const Player& striker, const Player& whom) const {
  return !copy_at(dvec3(striker.position())) && !copy_at(dvec3(whom.position())) && hostile.first(striker, whom);
}
bool Fights::walled_off(const vec3& a, const vec3& b) const { return apart(dvec3(a), dvec3(b)) || walls.first(a, b); }
