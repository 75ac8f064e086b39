#include "game/fight/fighter.h"

Affliction affliction(std::string_view name) {
  constexpr const char* NAMES[] = {"", "chill", "root", "stun", "daze", "poison", "burn", "freeze", "virus"};
  for (size_t i = 0; i < std::size(NAMES); ++i) if (name == NAMES[i]) return Affliction(i);
  return Affliction::NONE;
}

void Fighter::play(const char* animation, double rate) {
  if (current != animation) {
    current = animation;
    ++anim_seq;
  }
  anim_rate = rate;
}
