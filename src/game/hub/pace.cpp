#include "game/hub/pace.h"

void set_pace(Loop& loop, const Arguments& args) {
  loop.rate = args.has("--phys30") ? 30 : 60;
  loop.scale = clamp(args.real("--slowmo=", 1), 0.1, 1);
  if (loop.scale < 1) loop.rate = std::round(60 * loop.scale) / loop.scale;  // a whole number of steps in a real second
}
