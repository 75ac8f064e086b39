#include "game/fight/screen/pilot.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"

void hunt(Screen& screen, const std::string& kind, Wish& wish) {
  constexpr double SIGHT = 200, CLOSE = 1.9;  // metres
  const Mob* prey = screen.fight->mobs.nearest(screen.drawn_at, SIGHT, kind == "any" ? "" : kind);
  if (!prey) return;
  const vec3 way = prey->at - screen.drawn_at;
  wish.attack = distance(prey->at, screen.drawn_at) < CLOSE;
  if (!wish.attack) wish.direction = dvec2(way.x, way.z) / std::max(0.01, std::hypot(double(way.x), double(way.z)));
}
