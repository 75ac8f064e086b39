// For trials: a character who keeps the feast as the arrows and the key "talk" tell him.
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/selftest.h"
#include "game/tales/feasts/screen/feast_view.h"
#include "game/ui/guide/screen/guide.h"

void FeastView::keep_by_itself() {
  constexpr double PAUSE = 1.5, AHEAD = 2, CLOSE = 4, SIGHT = 30;  // seconds; metres
  screen.test->drivers.add(SelfTest::TASK, [this] {
    if (!feast || !screen.player) return false;
    if (DrawnBody* own = screen.bodies.of(screen.player); !own || FeastPeople::dances(*own)) return true;
    for (const char* beast : {"fe_boar", "ro_strigoi", "ro_iele"})
      if (const Mob* m = screen.fight->mobs.nearest(screen.drawn_at, SIGHT, beast)) return screen.fight->fencer->fight(m->at), true;
    if (here && screen.main.clock > pressed + PAUSE) {
      pressed = screen.main.clock;
      screen.interaction.use();
    }
    if (here || screen.main.clock < pressed + PAUSE) return true;
    if (!next) return true;
    Guide& guide = *screen.guide;
    if (guide.follows() != "feast") guide.follow("feast");
    const dvec2 at(screen.drawn_at.x, screen.drawn_at.z);
    const bool swims = feast->id == "boboteaza" && feast->there && length(*next - at) < 2 * CLOSE;
    const dvec2 to = swims ? feasts::WATER : length(*next - at) < CLOSE || guide.way().size() < 2 ? *next : ahead_on(guide.way(), at, AHEAD);
    if (length(to - at) > 0.4) screen.test->hands.go(to - at);
    return true;
  });
}
