// Everything that may lie over the world, at once, in windows of several sizes and both languages: whether it all has its place.
//
//   tools_screen_hud folder [--sizes=1280x720,390x844f] [--window=bag] [--note=...] [--quiet: no fight] [--place=x,z]
//       [--alone: the notice and nothing else] [--silent: the server says nothing any more]
//       with f behind a size fingers play there, as on a phone
#include "engine/base/log.h"
#include "game/company/chat/messages.h"
#include "game/company/groups/messages.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/melee/melee.h"
#include "game/fight/monster/monster.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/messages.h"
#include "game/ui/hud/screen/hud.h"
#include "game/ui/tracker/screen/tracker.h"
#include "game/ui/windows/screen/windows.h"
#include "../../tests/support/home.h"
#include "pictures.h"

/// By friends who say something, by what he is after and where he is.
static void surround(Home& home, Player& he) {
  s_group group{{he.id}};
  for (const char* name : {"Ileana", "Greuceanu", "Făt-Frumos", "Sânziana"}) {
    Player& p = home.server.players.join(std::make_unique<Player>(home.server, Role::SERVER, -i64(group.members.size())));
    p.label = p.account = name;
    p.put(he.position() + facing_of(1.3 * double(group.members.size())) * 4.f);
    group.members.push_back(p.id);
  }
  home.frame(30);
  home.server.calls.send(he.id, group);
  for (const char* line : {"salut, cine vine la turn?", "eu, imediat ce repar armura", "ne vedem la fântână, e o bandă de lupi cu lider lângă drum"})
    home.server.calls.send(he.id, s_chat{"Ileana", line});
  home.screen->hud->banners.add([] { return std::optional(Banner{"Turnul Demonilor, etajul 7", "Doboară gărzile: 3 / 9"}); });
  home.screen->tracker->tell.add(Tracker::TASK, [](Tracker::Lines& lines) {
    lines.push_back({"!", "Căpitanul Radu: Ucide lupi lângă Moară  3 / 12", {1, 0.85, 0.4}});
    lines.push_back({"◇", "Contract: strigoi  1 / 8", {0.4, 1, 0.75}});
    lines.push_back({"☄", "Un meteorit cade lângă Moară în 2 min", {1, 0.6, 0.4}, 0.85});
  });
}

static void show_all(Home& home, const Arguments& args) {
  const bool alone = args.has("--alone"), fights = !alone && !args.has("--quiet");
  Player& he = *home.server.players.begin();
  he.level = 30;
  he.kreds = 1234567;
  he.recount();
  he.hp = he.max_hp / 2;
  const std::vector<double> where = reals(args.text("--place=", "-34,20"));
  he.put(home.server.world.ground.on_ground({float(where[0]), 0, float(where.back())}));
  if (!alone) surround(home, he);
  for (Monster& m : home.server.monsters)
    if (fights && m.alive() && m.kind->rank == Kind::CHIEF) {
      m.put(m.home = he.position() + vec3(0, 0, -9));
      break;
    }
  home.frame(30);
  home.server.calls.send(he.id, s_note{args.text("--note=", "Maimuța hoață ți-a furat 12500 kreds și fuge! Doboar-o în 14 s și îți dă înapoi dublu.")});
  for (int i = 0; i < 45; ++i) {
    if (fights && i % 10 == 0) home.button(home.window->size() * 0.5f, i % 20 == 0);
    if (fights) he.melee->combo = 7, he.melee->combo_t = 0, he.wounds->chill(3), he.wounds->poison(1, 3);
    home.frame(1);
  }
}

int main(int count, char** words) {
  if (count < 2) return say("hud folder [--sizes=1280x720,390x844f]"), 1;
  const Series series(count, words);
  const std::string sizes = series.args.text("--sizes=", "1280x720,1920x1080,960x540,600x900,844x390f,390x844f,1024x768f");
  for (const std::string_view size : split(sizes, ',')) {
    const bool fingers = size.ends_with('f');
    const auto sides = split(size.substr(0, size.size() - fingers), 'x');
    std::vector<std::string> switches = series.args.all;
    for (const char* own : {"--login=Ana:parola12", "--register"}) switches.emplace_back(own);
    if (fingers) for (const char* own : {"--phone", "--touch", "--touchemu"}) switches.emplace_back(own);
    Home home(switches, int(to_real(sides[0])), int(to_real(sides[1])));
    if (!home.in_world()) return say("he didn't come in"), 1;
    if (const std::string window = series.args.text("--window="); !window.empty()) home.screen->windows->open(window);
    show_all(home, series.args);
    const auto frame = [&](int frames) {
      if (!series.args.has("--silent")) return home.frame(frames);
      for (; frames > 0; --frames) home.screen->frame(1 / 60.0, 0);
    };
    for (const char* language : {"ro", "en"}) {
      home.ui->L.choose(language);
      frame(150);
      home.ui->canvas.dry = home.screen->scene.dry = false;
      frame(2);
      const vec2 s = home.window->size();
      write_whole((series.folder / phrase("%s_%s.png", size, language)).string(), write_png(drawn_pixels(int(s.x), int(s.y))));
      home.ui->canvas.dry = home.screen->scene.dry = true;
    }
  }
}
