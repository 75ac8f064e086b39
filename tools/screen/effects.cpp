// Effects in successive pictures, however slow the machine: what `--playfx=` plays is drawn at even steps of the game's time.
//
//   SDL_VIDEODRIVER=offscreen tools_screen_effects folder --playfx=heavy,cry --fxstep=3 [--every=0.1] [--place=x,z] [--class=mag]
//       [--yaw= --aside= --pitch= --dist=] [--size=960x540] [--night] [--quality=1]
#include "engine/base/log.h"
#include "game/fight/effects/screen/preview.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/body.h"
#include "game/people/player/screen/seen.h"
#include "pictures.h"

int main(int count, char** words) {
  if (count < 3) return say("effects folder --playfx=..."), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  const auto window = Window::open({"effects", series.width, series.height});
  if (!window) return 1;
  Screen s(args, series.folder / "home", *window);
  s.ui.canvas.dry = true;
  s.hud_shown = false;

  const std::vector<double> place = reals(args.text("--place=", "-34,20"));
  const vec3 at = s.main.world.ground.on_ground({float(place[0]), 0, float(place.back())});
  Player& me = s.main.players.join(std::make_unique<Player>(s.main, Role::LOCAL, 5));
  me.put(at);
  s.bodies.add(std::make_unique<PlayerBody>(me, s.scene, Placing::EACH_FRAME));
  s.player = me;
  s.rig.at = at;
  const EffectPreview& preview = *s.fight->preview;
  const auto look = [&] {
    s.rig.yaw = args.real("--yaw=", 2.6) + (preview.began < 0 ? 0 : args.real("--aside=", 0));
    s.rig.pitch = args.real("--pitch=", -0.35);
    s.rig.dist = args.real("--dist=", 8);
    s.rig.focus_h = args.real("--focus=", 1.2);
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
    series.save(s.view, phrase("%06.2f", next));
    next += every;
  }
}
