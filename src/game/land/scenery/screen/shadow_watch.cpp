#include "game/land/scenery/screen/shadow_watch.h"
#include <utility>
#include "engine/base/log.h"
#include "game/land/scenery/screen/quality.h"

int ShadowWatch::frame(double dt, bool watches, double most) {
  constexpr double PAYS = 1.06, SLOW = 0.88;
  if (std::exchange(wished, most) != most || !watches || over || !picture.preset().splits) {
    settles = PAUSE, pace = {};
    return 0;
  }
  if (settles > 0) return settles -= dt, 0;
  const double now = pace.over(dt, COUNTS);
  if (now <= 0) return 0;
  const int step = picture.shadow_step;
  if (const double was = std::exchange(before, 0); was > 0) {
    over = now < PAYS * was;
    if (over) picture.set_shadow_step(step - 1);
    if (over) say("SCREEN shadow: step %d bought nothing (%.0f -> %.0f a second), back, and left so", step, was, now);
    else say("SCREEN shadow: step %d: %.0f -> %.0f pictures a second", step, was, now);
    return 0;
  }
  const double wanted = most > 0 && most < 60 ? most : 60;
  if (now >= SLOW * wanted) return 0;
  picture.set_shadow_step(step + 1);
  over = picture.shadow_step == step;
  if (over) return 0;
  before = now;
  return step == 0 ? int(now) : 0;
}
