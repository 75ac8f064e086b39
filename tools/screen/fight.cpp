// Skills in a real fight, in successive pictures, however slow the machine: a server and a screen in one process, step by step.
//
//   tools_screen_fight folder [--class=razboinic] [--path=zid] [--sub=secerator] [--slots=6,7,8] [--sklv=15] [--runes=fopx]
//       [--every=0.1] [--lasts=2] [--yaw= --aside= --pitch= --dist=] [--size=960x540] [--foe=wolf_grey] [--place=x,z] [--quality=1] [--night]
//       [--camp[=vraci]: a whole camp, round the one who has this duty; a shield-bearer unless told] [--life=0.5: what is left of theirs]
//       [--with=4: others who do the same beside him, each against his own foes] [--walks=6: so many metres, in a bow, until he begins]
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/duties/duties.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/skills.h"
#include "game/fight/screen/fight_view.h"
#include "game/things/runes/runes.h"
#include "../../tests/support/home.h"
#include "pictures.h"

static Task<> open_hacker(Main& server) { co_await server.accounts->unlock("ana", "hacker"); }

int main(int count, char** words) {
  if (count < 2) return say("fight folder [--sub=secerator]"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  std::vector<std::string> switches = args.all;
  for (const std::string& own : {std::string("--login=Ana:parola12"), std::string("--register"), "--class=" + args.text("--class=", "razboinic")}) switches.push_back(own);
  Home home(switches, series.width, series.height);
  home.server.tasks.run(open_hacker(home.server));
  if (!home.in_world()) return say("he didn't come in"), 1;
  Screen& s = *home.screen;
  s.hud_shown = false;
  Player& he = *home.server.players.begin();
  std::vector<Player*> all{&he};
  for (int i = 0; i < args.whole("--with="); ++i) {
    Player& p = *all.emplace_back(&home.server.players.join(std::make_unique<Player>(home.server, Role::SERVER, -(i + 1))));
    p.label = phrase("Ajutor%d", i);
    p.klass = he.klass;
    p.bag.equip = he.bag.equip;
  }
  for (Player* p : all) {
    p->level = 40;
    p->set_path(args.text("--path=", "zid"));
    p->set_sub(args.text("--sub=", "secerator"));
    p->growth.sk_lv.fill(args.whole("--sklv=", 15));
    if (const std::string shield = args.text("--shield="); !shield.empty()) p->bag.equip["shield"] = shield;
    p->recount();
  }
  const std::string foe = args.text("--foe=", "wolf_grey");
  const std::vector<double> where = reals(args.text("--place=", "-34,20"));
  const vec3 place = home.server.world.ground.on_ground({float(where[0]), 0, float(where.back())});

  const double every = args.real("--every=", 0.1), yaw = args.real("--yaw=", 2.6);
  double aside = 0;  // seen from there once he has begun
  const auto frame = [&](bool seen) {
    s.rig.yaw = yaw + aside, s.rig.pitch = args.real("--pitch=", -0.4), s.rig.dist = args.real("--dist=", 8);
    s.scene.dry = !seen;
    home.turn();
  };
  const std::string slots = args.text("--slots=", "6,7,8");
  for (const std::string_view slot : split(slots, ',')) {
    if (const std::string on = args.text("--runes="); on.size() == 4) {
      std::string& weapon = he.bag.equip["weapon"];
      weapon = runes::make(weapon, on.substr(0, 2), on.substr(2), i64(to_real(slot)));
    }
    aside = 0;
    for (size_t i = 0; i < all.size(); ++i) {
      Player& p = *all[i];
      p.put(home.server.world.ground.on_ground(place + (i ? facing_of(yaw + PI + (double(i) - 0.5 * double(all.size())) * 0.7) * 7.f : vec3(0))));
      p.hp = p.max_hp, p.energy = 100;
    }
    for (Monster& m : home.server.monsters) if (m.kind->key != foe && distance(m.home, place) < 60) m.put(m.home += vec3(0, 0, 200));  // nobody joins in
    const double walks = args.real("--walks=");
    for (int i = 0; i < 150; ++i) {
      const double left = 1 - i / 149.0;
      if (walks > 0) he.put(home.server.world.ground.on_ground(place + facing_of(yaw + PI / 2 + left) * float(walks * left)));
      s.art.step(10);  // whatever stands here is read first
      frame(false);
    }
    std::string camp;
    const Duty duty = duties::of(args.text("--camp=", "scutier"));
    const bool camps = args.has("--camp") || !args.text("--camp=").empty(), any = args.text("--foe=").empty();
    for (const Monster& m : home.server.monsters) if (camps && (any || m.kind->key == foe) && m.duty == duty) camp = m.camp;
    std::vector<Monster*> foes;
    for (Monster& m : home.server.monsters) if (m.alive() && (camp.empty() ? m.kind->key == foe : m.camp == camp)) foes.push_back(&m);
    std::stable_partition(foes.begin(), foes.end(), [&](const Monster* m) { return !camp.empty() && m->duty == duty; });
    foes.resize(std::min<size_t>(foes.size(), camp.empty() ? 4 * all.size() : 8));
    for (size_t near = 0; near < foes.size(); ++near) {
      Monster& m = *foes[near];
      const vec3 at = (camp.empty() ? all[near / 4]->position() : place) +
                      facing_of(yaw + PI + 0.5 * (double(near % 4) - 1.5)) * float(2.5 + 0.8 * double(camp.empty() ? near % 4 : near));
      m.put(m.home = home.server.world.ground.on_ground(at));
      m.max_hp = 9000;
      m.hp = std::max<i64>(1, whole(9000 * args.real("--life=", 1)));
    }
    for (int i = 0; i < 12; ++i) frame(false);
    if (const std::string why = he.skills->use(int(to_real(slot))); he.skills->under_way < 0) say("%s can't use %s: %s", he.klass, slot, why);
    for (Player* p : all) if (p != &he) p->skills->use(int(to_real(slot)));
    aside = args.real("--aside=");
    double next = 0;
    for (double t = 0; t < args.real("--lasts=", 2); t += 1 / 60.0) {
      const bool seen = t >= next;
      frame(seen);
      if (!seen) continue;
      next += every;
      series.save(s.view, phrase("%s_%05.2f", slot, t));
    }
  }
}
