#include "game/fight/skills/skills.h"
#include "game/people/player/player.h"

const SkillRow* Skills::row(int slot) const {
  const auto rows = skills_of(*find_class(me.klass));
  return slot >= 0 && size_t(slot) < rows.size() ? &rows[size_t(slot)] : nullptr;
}

void Skills::tick(double dt) {
  me.conditions.run({Condition::HIDDEN, Condition::WARDED, Condition::VENOM, Condition::UNTOUCHABLE}, dt);
  missiles::fly(me, dt);
}

void Skills::reward_exploit() {
  me.energy = std::min(100.0, me.energy + 10);
  pause[1] = std::max(0.0, pause[1] - 4);
}
