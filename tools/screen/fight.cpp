// Skills in a real fight, in successive pictures, however slow the machine: a server and a screen in one process, step by step.
//
//   tools_screen_fight folder [--class=razboinic] [--path=zid] [--sub=secerator] [--slots=6,7,8] [--sklv=15] [--runes=fopx]
//       [--every=0.1] [--lasts=2] [--yaw= --pitch= --dist=] [--size=960x540]
#include "engine/base/log.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/messages.h"
#include "game/fight/screen/fight_view.h"
#include "game/things/runes/runes.h"
#include "../../tests/support/home.h"
#include "pictures.h"

int main(int count, char** words) {
  if (count < 2) return say("fight folder [--sub=secerator]"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  Home home({"--login=Ana:parola12", "--register", "--class=" + args.text("--class=", "razboinic")}, series.width, series.height);
  if (!home.in_world()) return say("he didn't come in"), 1;
  Screen& s = *home.screen;
  s.hud_shown = false;
  Player& he = *home.server.players.begin();
  he.level = 40;
  he.set_path(args.text("--path=", "zid"));
  he.set_sub(args.text("--sub=", "secerator"));
  he.growth.sk_lv.fill(args.whole("--sklv=", 15));
  he.recount();
  const vec3 place = home.server.world.ground.on_ground({-34, 0, 20});

  const double every = args.real("--every=", 0.1), yaw = args.real("--yaw=", 2.6);
  const auto frame = [&](bool seen) {
    s.rig.yaw = yaw, s.rig.pitch = args.real("--pitch=", -0.4), s.rig.dist = args.real("--dist=", 8);
    s.scene.dry = !seen;
    home.turn();
  };
  const std::string slots = args.text("--slots=", "6,7,8");
  for (const std::string_view slot : split(slots, ',')) {
    if (const std::string on = args.text("--runes="); on.size() == 4) {
      std::string& weapon = he.bag.equip["weapon"];
      weapon = runes::make(weapon, on.substr(0, 2), on.substr(2), i64(to_real(slot)));
    }
    he.put(place);
    he.hp = he.max_hp, he.energy = 100;
    for (int i = 0; i < 150; ++i) {
      s.art.step(10);  // whatever stands here is read first
      frame(false);
    }
    int near = 0;
    for (Monster& m : home.server.monsters) {
      if (near == 4 || !m.alive() || m.rank > 0 || std::string_view(m.kind->key) != "wolf_grey") continue;
      const vec3 at = place + facing_of(yaw + PI + 0.5 * (near - 1.5)) * float(2.5 + 0.8 * near);
      m.put(home.server.world.ground.on_ground(at));
      m.hp = m.max_hp = 9000;
      ++near;
    }
    for (int i = 0; i < 12; ++i) frame(false);
    s.main.calls.send(SERVER, c_skill{i64(to_real(slot))});
    double next = 0;
    for (double t = 0; t < args.real("--lasts=", 2); t += 1 / 60.0) {
      const bool seen = t >= next;
      frame(seen);
      if (!seen) continue;
      next += every;
      series.save(s.view, fill("%s_%05.2f", slot, t));
    }
  }
}
