#include "game/hub/pace.h"

double speed_of_game(const Arguments& args) { return clamp(args.real("--slowmo=", 1), 0.1, 1); }

void set_pace(Loop& loop, const Arguments& args) {
  loop.rate = args.has("--phys30") ? 30 : 60;
  loop.scale = speed_of_game(args);
  if (loop.scale < 1) loop.rate = std::round(60 * loop.scale) / loop.scale;  // a whole number of steps in a real second
}
