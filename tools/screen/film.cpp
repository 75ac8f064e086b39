// Films a trial: a server, and a screen that plays by its switches.
//
//   tools_screen_film folder --hunt=orc --reel=1 --orbit=7,2,1,12 --nohud [--size=1280x720] [--from=8] [--until=30] [--every=0.5]
//                     ["--server=--testlevel=30;--testgear;--testpos=-66,5,-125"] [--class=vanator] and whatever `ulmaro --help` lists
#include "film.h"
#include "engine/base/log.h"

int main(int count, char** words) {
  if (count < 2) return say("film folder [--from=8] [--until=30] [--every=0.5] [\"--server=--testlevel=30;--testgear\"] and a screen's switches"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  std::vector<std::string> switches = args.all;
  for (const char* own : {"--login=Ana:parola12", "--register"}) switches.emplace_back(own);
  Home home(switches, series.width, series.height, for_server(args, {"--server"}));
  if (!home.in_world()) return say("he didn't come in"), 1;
  film(home, series, args.real("--from=", 8), args.real("--until=", 30), args.real("--every=", 0.5));
}
