#include "game/trials/screen/events.h"
#include "game/trials/glitch/screen/glitch_view.h"
#include "game/trials/meteors/screen/meteor_view.h"
#include "game/trials/outposts/screen/forts_view.h"
#include "game/trials/screen/pixels.h"
#include "game/trials/tide/screen/tide_view.h"
#include "game/trials/titan/screen/titan_view.h"

void add_events(Screen& s) {
  s.features.make<FortsView>(s);
  add_glitch(s);
  add_meteors(s);
  add_tide(s);
  add_titan(s);
  draw_event_effects(s);
}
