// The program: reads its role and runs it.
#include "engine/base/log.h"
#include "engine/base/machine.h"
#include "engine/base/switches.h"
#include "game/hub/help.h"
#include "game/hub/server.h"
#include "game/ui/maps/sheets.h"
#ifdef ULMARO_SCREEN
#include "game/hub/screen/program.h"
#endif

namespace {
const Switch SWITCH{"--dumpmap=folder", "paints the maps anew, and ends"};
}  // namespace

int main(int count, char** all) {
  const Arguments args(count, all);
  if (args.has("--help")) return print_help(), 0;
  if constexpr (!IN_BROWSER) if (const std::string folder = args.text("--dumpmap="); !folder.empty()) return maps::paint(folder) ? 0 : 1;
  if constexpr (!IN_BROWSER) if (args.has("--server")) return run_server(args);
#ifdef ULMARO_SCREEN
  return run_screen(args);
#else
  say("This program was built without the player's part: start it with --server.");
  return 1;
#endif
}
