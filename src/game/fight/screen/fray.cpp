#include "game/fight/screen/fray.h"
#include "game/fight/fights.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/land/places/closed.h"
#include "game/people/player/screen/seen.h"

namespace {
constexpr double HURTS = 3, LATELY = 3;  // seconds: after a blow that met him, and after the fight
constexpr double FOE_NEAR = 16;          // metres

bool strikes(const std::string& anim) {
  if (anim.starts_with("sw_") || anim.starts_with("sk_")) return true;
  for (const char* a : {"slash", "backslash", "thrust", "h_shot", "m_cast", "a_jab", "a_hook", "a_cross"}) if (anim == a) return true;
  return false;
}
}  // namespace

Fray::Fray(Screen& s) : screen(s) { s.steps[Screen::AFTER_BODIES].add(Screen::FOE, [this](double) { step(); }); }

bool Fray::foe_near() {
  if (screen.fight->mobs.nearest(screen.drawn_at, FOE_NEAR)) return true;
  enemies.clear();
  screen.main.fights->enemies(*screen.player, enemies);
  return std::any_of(enemies.begin(), enemies.end(), [&](const Player* p) { return p->alive() && distance(p->position(), screen.drawn_at) <= FOE_NEAR; });
}

void Fray::step() {
  fights = false;
  Player* me = screen.player;
  if (!me) return;
  const double clock = screen.main.clock;
  if (me->hp < hp) hurt_at = clock;
  hp = me->hp;
  fights = (clock - hurt_at < HURTS || strikes(me->pockets.of<Reported>().anim)) && foe_near();
  if (fights) fought_at = clock;
}

bool Fray::lately() const { return screen.main.clock - fought_at < LATELY; }

bool Fray::takes_his_eyes() const {
  const Player* me = screen.player;
  if (!me) return false;
  const bool chief = !me->dead && screen.fight->bars.chief(screen.drawn_at, screen.fight->picked.now());
  return closed_at(screen.main.world.ground, dvec3(screen.drawn_at)) ? chief || lately() : chief && lately();
}
