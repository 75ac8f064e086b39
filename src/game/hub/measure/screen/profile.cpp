#include "engine/base/log.h"
#include "engine/base/profile.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

void tell_profile(Screen& screen) {
  const double frame = Profile::of_frame("ENGINE_frame");  // asked before the report, which begins anew
  const double process = Profile::of_frame("main_proc"), physics = Profile::of_frame("main_phys");
  i64 shown = 0, moving = 0;
  const Mobs& mobs = screen.fight->mobs;
  mobs.each([&](const Mob& m) {
    if (!m.shape->thing().shown()) return;
    ++shown;
    moving += m.moves();
  });
  say("CPARTS %s", Profile::report());
  say("CPROF fps=%d proc_ms=%.2f phys_ms=%.2f draws=%d nodes=%d mobs=%d visible=%d animating=%d",
      frame > 0 ? 1000 / frame + 0.5 : 0, process, physics, screen.view.spent.draws, screen.scene.things(), mobs.size(), shown, moving);
}
