#include "game/hub/screen/program.h"
#include <cstdlib>
#include "engine/base/machine.h"
#include "engine/draw/chip.h"
#include "engine/page/page.h"
#include "game/door/updates/screen/boot.h"
#include "game/door/updates/successor.h"
#include "game/hub/falls/screen/falls.h"
#include "game/hub/pace.h"
#include "game/hub/performance/screen/frame_watch.h"
#include "game/hub/screen/engine_log.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"

/// Where a player's settings are kept.
static std::filesystem::path player_folder() {
  if (const char* own = std::getenv("ULMARO_HOME")) return own;
  if (const char* data = std::getenv("XDG_DATA_HOME")) return std::filesystem::path(data) / "ulmaro";
  const char* home = std::getenv("HOME");
  return std::filesystem::path(home ? home : ".") / ".local/share/ulmaro";
}

namespace {
const Switch SWITCH{"--size=1280x720", "the window"};
constexpr double UNSEEN = 15;  // pictures a second while the player looks elsewhere

struct Running {
  Arguments args;
  std::unique_ptr<Window> window{};
  std::optional<EngineLog> log{};
  std::optional<Falls> falls{};
  std::optional<Screen> screen{};
  Loop loop{};
  int code = 0;  // with which it ends

  /// Before the world: what an update brings. False when the program ends with that.
  bool update(ProgramFiles& files) {
    if constexpr (!IN_BROWSER) if (files.released() && !args.has("--noupdate")) {
      Boot boot(args, player_folder(), *window);
      const Boot::End end = boot.run();
      files = boot.updates.files;
      code = end == Boot::NEWER ? successor::AGAIN : end == Boot::BROKEN ? 2 : 0;
      return end == Boot::WORLD;
    }
    return true;
  }

  void run() {
    ProgramFiles files;
    if (!update(files)) return;
    screen.emplace(args, player_folder(), *window, std::move(files));
    if (screen->ended()) return;
    set_pace(loop, args);
    if (screen->ui.phone() && loop.scale == 1) loop.rate = 30;
    loop.deliver = [&] { screen->deliver(); };
    loop.step = [&](double dt) { screen->step(dt); };
    loop.frame = [&](double dt) {
      screen->frame(dt, loop.fraction());
      falls->frame(*screen, dt);
      if constexpr (!IN_BROWSER) if (loop.turns() == 2) successor::stands();
      loop.most_frames = screen->most_frames;
      loop.scale = speed_of_game(args) * screen->pace;
      if (const FrameWatch* watch = screen->features.find<FrameWatch>(); watch && watch->steps > 0) loop.rate = watch->steps;
      if (!window->focused() && !args.has("--autotest")) loop.most_frames = loop.most_frames ? std::min(loop.most_frames, UNSEEN) : UNSEEN;
      if (screen->ended()) loop.stop();
    };
    loop.run();
  }
};
}  // namespace

int run_screen(const Arguments& args) {
  WindowSettings looks{.title = UI::NAME};
  const std::string wanted = args.text("--size=");
  if (const auto size = split(wanted, 'x'); size.size() == 2) {
    looks.width = int(to_whole(size[0]));
    looks.height = int(to_whole(size[1]));
  }
  if constexpr (!IN_BROWSER) if (const auto code = successor::run(args, player_folder())) return *code;
  std::unique_ptr<Running> all(new Running{args});
  // A damaged cache of shaders fells the game at each start: it stands where Falls can clear it.
  if (!args.has("--autotest")) setenv("MESA_SHADER_CACHE_DIR", (player_folder() / "shader_cache").c_str(), 0);
  all->window = Window::open(looks);
  if (!all->window) return 1;
  if (!args.has("--autotest") || args.has("--crashtest")) all->log.emplace(player_folder(), draw::adapter());
  all->falls.emplace(all->args, player_folder(), draw::adapter());
  if constexpr (IN_BROWSER) page::soon([all = all.release()] { all->run(); });  // the page breathes between the two, and goes on with it
  else {
    all->run();
    const int code = all->code;
    all.reset();
    if (code == successor::AGAIN && !successor::is_one()) return run_screen(args);  // which starts it
    return code;
  }
  return 0;
}
