// Effects in successive pictures, however slow the machine: what `--playfx=` plays is drawn at even steps of the game's time.
//
//   SDL_VIDEODRIVER=offscreen tools_screen_effects folder --playfx=heavy,cry --fxstep=3 [--every=0.1] [--place=x,z] [--class=mag]
//       [--yaw= --aside= --pitch= --dist=] [--size=960x540] [--night] [--quality=1]
#include <filesystem>
#include "engine/base/log.h"
#include "engine/files/store.h"
#include "engine/window/pixels.h"
#include "game/fight/effects/screen/preview.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/body.h"
#include "game/people/player/screen/seen.h"

int main(int count, char** words) {
  if (count < 3) return say("effects folder --playfx=..."), 1;
  Arguments args;
  args.all.assign(words + 2, words + count);
  const std::filesystem::path folder = words[1];
  std::filesystem::create_directories(folder);
  const std::string size = args.text("--size=").empty() ? "960x540" : args.text("--size=");
  const size_t x = size.find('x');
  const auto window = Window::open({"effects", int(to_real(std::string_view(size).substr(0, x))), int(to_real(std::string_view(size).substr(x + 1)))});
  if (!window) return 1;
  Screen s(args, folder / "home", *window);
  s.ui.canvas.dry = true;
  s.hud_shown = false;

  const std::string place = args.text("--place=");
  const size_t comma = place.find(',');
  const vec3 at = s.main.world.ground.on_ground(place.empty() ? vec3(-34, 0, 20) : vec3(float(to_real(std::string_view(place).substr(0, comma))), 0, float(to_real(std::string_view(place).substr(comma + 1)))));
  Player& me = s.main.players.join(std::make_unique<Player>(s.main, Role::LOCAL, 5));
  me.put(at);
  s.bodies.add(std::make_unique<PlayerBody>(me, s.scene, Placing::EACH_FRAME));
  s.player = me;
  s.rig.at = at;
  const EffectPreview& preview = *s.fight->preview;
  const auto look = [&] {
    s.rig.yaw = args.real("--yaw=", 2.6) + (preview.began < 0 ? 0 : args.real("--aside=", 0)), s.rig.pitch = args.real("--pitch=", -0.35), s.rig.dist = args.real("--dist=", 8), s.rig.focus_h = args.real("--focus=", 1.2);
  };
  look();
  s.rig.settle();

  const double every = args.real("--every=", 0.1);
  for (double next = 0; preview.began < 0 || s.main.clock < preview.began + preview.length;) {
    const bool seen = preview.began >= 0 && s.main.clock >= preview.began + next;
    look();
    s.scene.dry = s.main.clock > 0.1 && !seen;
    if (preview.began < 0) s.art.step(50);  // whatever stands here is read first
    s.frame(1 / 60.0, 0);
    if (!seen) continue;
    s.view.draw(s.scene);
    write_whole((folder / fill("%06.2f.jpg", next)).string(), write_jpeg(s.view.pixels(), 90));
    next += every;
  }
}
