// Plays a long run to its end, much faster than the clock, and takes pictures: most of them of its chiefs and of what comes after them.
//
//   tools_screen_long_run folder tower|crypt|subnet|factory|strigoi|iele|solomonari|temple|fortress [--level=60] [--minutes=60] [--every=30]
//                         [--size=1280x720] ["--server=--crypthp=0.3"] [--class=mag]
#include "film.h"
#include "engine/base/log.h"
#include "game/fight/monster/monster.h"
#include "game/land/places/closed.h"
#include "game/land/places/expeditions/expeditions.h"

namespace {
std::string driver(std::string_view name) {
  if (name == "tower" || name == "crypt") return phrase("--%s", name);
  return name == "fortress" ? "--raidauto=50" : "--expedition=alone";
}
dvec3 entrance(const Ground& ground, std::string_view name) {
  if (name == "tower") return ground.tower.world(8, 0.2, 0);
  if (name == "crypt") return ground.crypt.world(0, 0.2, 0);
  for (const Expedition& e : EXPEDITIONS) if (name == e.id) return e.entry + dvec3(0, 0.2, 0);
  return {-17, 0.5, 5};  // beside the Hotarnic
}

bool faces_a_chief(Main& server, const Player& p) {
  for (const Monster& m : server.monsters)
    if (m.alive() && m.kind->rank == Kind::CHIEF && distance(m.position(), p.position()) < 20 && !apart(dvec3(m.position()), dvec3(p.position()))) return true;
  return false;
}
}  // namespace

int main(int count, char** words) {
  if (count < 3) return say("long_run folder tower|crypt|fortress|an expedition's id [--level=60] [--minutes=60] [--every=30]"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  const std::string level = phrase("--testlevel=%d", args.whole("--level=", 60));
  std::vector<std::string> switches = args.all;
  for (const char* own : {"--login=Ana:parola12", "--register", "--autotest", "--times=1e9", "--skills"}) switches.emplace_back(own);
  switches.push_back(driver(words[2]));
  Home home(switches, series.width, series.height, for_server(args, {"--server", level, "--testgear"}));
  if (!home.in_world()) return say("he didn't come in"), 1;
  Player& there = *home.server.players.begin();
  there.bag.pots = {{"en", 40}, {"hp", 40}};
  there.put(vec3(entrance(home.server.world.ground, words[2])));

  double next = 0, chief_at = -INFINITY, out_since = 0;
  bool was_in = false;
  const auto now = [&] { return home.screen->main.clock; };
  while (now() < 60 * args.real("--minutes=", 60) && !(was_in && now() > out_since + 15)) {
    if (faces_a_chief(home.server, there)) chief_at = now();
    if (closed_at(home.server.world.ground, dvec3(there.position()))) was_in = true, out_since = now();
    if (now() >= next) {
      next = now() + (now() < chief_at + 40 ? now() > chief_at ? 1.5 : 15 : args.real("--every=", 30));
      shoot(home, series, now());
    }
    home.until([&] { return false; }, 0.25);
  }
  say("long_run: %s after %.0f s", was_in && now() > out_since + 15 ? "out again" : "no end", now());
}
