#include "game/hub/screen/program.h"
#include "engine/base/log.h"

int run_screen(const Arguments&) {
  say("SCREEN not built yet");
  return 1;
}
