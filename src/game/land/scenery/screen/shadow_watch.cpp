#include "game/land/scenery/screen/shadow_watch.h"
#include <utility>
#include "engine/base/log.h"
#include "game/land/scenery/screen/quality.h"

int ShadowWatch::frame(double dt, bool watches, double most) {
  constexpr double PAYS = 1.06, SLOW = 0.88;
  if (!watches || over || !picture.preset().splits) {
    seconds = -PAUSE, frames = 0;
    return 0;
  }
  seconds += dt;
  if (seconds > 0) ++frames;
  if (seconds < COUNTS) return 0;
  const double pace = frames / seconds;
  seconds = 0, frames = 0;
  const int step = picture.shadow_step;
  if (const double was = std::exchange(before, 0); was > 0) {
    over = pace < PAYS * was;
    if (over) picture.set_shadow_step(step - 1);
    if (over) say("SCREEN shadow: step %d bought nothing (%.0f -> %.0f a second), back, and left so", step, was, pace);
    else say("SCREEN shadow: step %d: %.0f -> %.0f pictures a second", step, was, pace);
    return 0;
  }
  const double wanted = most > 0 && most < 60 ? most : 60;
  if (pace >= SLOW * wanted) return 0;
  picture.set_shadow_step(step + 1);
  over = picture.shadow_step == step;
  if (over) return 0;
  before = pace;
  return step == 0 ? int(pace) : 0;
}
