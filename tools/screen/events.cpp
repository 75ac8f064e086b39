// What happens in the open land, in successive pictures, however slow the machine: a server and a screen in one process, step by step.
// All other switches are the server's, and begin an event there.
//
//   tools_screen_events folder --titan=1 [--from=3: seconds] [--lasts=6] [--every=0.5] [--place=x,z] [--by=w_titan,12: so far from the nearest]
//       [--strikes=w_titan,500: each second] [--yaw= --pitch= --dist= --up=] [--size=960x540] [--quality=1] [--night] [--hud]
#include "engine/base/log.h"
#include "game/fight/monster/monster.h"
#include "game/fight/screen/fight_view.h"
#include "../../tests/support/home.h"
#include "pictures.h"

namespace {
struct Named { std::string kind; double number = 0; };
Named named(const Arguments& args, std::string_view what) {
  const std::string text = args.text(std::string(what));
  const auto parts = split(text, ',');
  return parts.size() == 2 ? Named{std::string(parts[0]), to_real(parts[1])} : Named();
}
Monster* nearest(Main& server, const vec3& at, std::string_view kind) {
  Monster* found = nullptr;
  for (Monster& m : server.monsters) if (m.alive() && kind == m.kind->key && (!found || distance(m.position(), at) < distance(found->position(), at))) found = &m;
  return found;
}
}  // namespace

int main(int count, char** words) {
  if (count < 2) return say("events folder --titan=1"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  Arguments servers = args;
  servers.all.insert(servers.all.begin(), {"--server", "--shotlog", "--testgear", "--testlevel=40"});
  Home home({"--login=Ana:parola12", "--register", "--lang=en", "--quality=" + args.text("--quality=", "1"), args.has("--night") ? "--night" : "--day"},
            series.width, series.height, servers);
  if (!home.in_world()) return say("he didn't come in"), 1;
  Screen& s = *home.screen;
  s.hud_shown = args.has("--hud");
  Player& he = *home.server.players.begin();
  if (const auto place = args.reals("--place="); place.size() == 2) he.put(home.server.world.ground.on_ground({float(place[0]), 0, float(place[1])}, 0.1));
  const Named by = named(args, "--by="), foe = named(args, "--strikes=");
  const double from = args.real("--from=", 3), every = args.real("--every=", 0.5), ends = from + args.real("--lasts=", 6), began = home.server.clock;
  double next = from, blow = from;
  for (double t = 0; t < ends; t = home.server.clock - began) {
    he.hp = he.max_hp;
    const Monster* beside = nearest(home.server, he.position(), by.kind);
    if (beside) he.put(home.server.world.ground.on_ground(beside->position() + facing_of(beside->motion.facing + args.real("--aside=", 0.4)) * float(by.number), 0.1));
    if (t >= blow) {
      blow += 1;
      if (Monster* m = nearest(home.server, he.position(), foe.kind)) m->take_damage(whole(foe.number), &he);
    }
    s.rig.yaw = beside ? std::atan2(he.position().x - beside->position().x, he.position().z - beside->position().z) + args.real("--yaw=", 0.2) : args.real("--yaw=", 2.6);
    s.rig.pitch = args.real("--pitch=", -0.15), s.rig.dist = args.real("--dist=", 8);
    const bool seen = t >= next;
    s.scene.dry = s.ui.canvas.dry = !seen;
    if (t < from || !seen) s.art.step(t < from ? 10 : 1);
    home.turn();
    if (!seen) continue;
    next += every;
    series.save(s.view, phrase("shot_%05.2f", t));
  }
}
