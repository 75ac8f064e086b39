#include "game/hub/pace.h"
#include "engine/base/switches.h"

namespace {
const Switch SWITCHES[] = {
    {"--slowmo=0.1", "the game runs so much slower, down to a tenth"},
    {"--phys30", "30 physics steps a second in place of 60"},
};
}  // namespace

double speed_of_game(const Arguments& args) { return clamp(args.real("--slowmo=", 1), 0.1, 1); }

void set_pace(Loop& loop, const Arguments& args) {
  loop.rate = args.has("--phys30") ? 30 : 60;
  loop.scale = speed_of_game(args);
  if (loop.scale < 1) loop.rate = std::round(60 * loop.scale) / loop.scale;  // a whole number of steps in a real second
}
