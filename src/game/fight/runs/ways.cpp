#include "game/fight/runs/ways.h"
#include "game/door/characters/characters.h"
#include "game/fight/melee/melee.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/land/places/closed.h"
#include "game/people/player/player.h"

bool ways::fights(const Player& p, double seconds) { return p.main.clock - p.hurt_at < seconds || p.melee->attacking || p.skills->under_way >= 0; }

void ways::bring(Player& p, const vec3& at, double unharmed) {
  p.melee->stop();
  p.moves.now = nullptr;
  p.skills->under_way = -1;  // a leap would carry him back
  p.put(at + vec3(0, 0.12f, 0));
  p.in.direction = vec2(0);
  p.target = nullptr;
  p.get_off();
  p.conditions.lengthen(Condition::UNTOUCHABLE, unharmed);
  if (p.main.characters) p.main.characters->save(p);
}

bool ways::bring_out(Player& p) {
  const Ground& ground = p.main.world.ground;
  const Closed in = closed_at(ground, dvec3(p.position()));
  if (!in) return false;
  const dvec2 out = way_out(ground, in);
  bring(p, ground.on_ground({float(out.x), 0, float(out.y)}));
  p.shelter_until = p.main.clock + Player::SHELTER;  // whoever waits outside lets him look round
  return true;
}
