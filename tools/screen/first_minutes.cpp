// Plays the first minutes as a newcomer does, by the cards, the arrows, keys and buttons, and takes pictures on the way.
//
//   tools_screen_first_minutes folder [--size=1280x720] [--fingers] [--minutes=4] [--every=10] [--from=0] [--lang=en] [--class=mag]
#include "film.h"
#include "engine/base/log.h"

int main(int count, char** words) {
  if (count < 2) return say("first_minutes folder [--size=1280x720] [--fingers] [--minutes=4] [--every=10]"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  std::vector<std::string> switches = args.all;
  for (const char* own : {"--login=Ana:parola12", "--register", "--firsthour"}) switches.emplace_back(own);
  if (args.has("--fingers")) for (const char* own : {"--phone", "--touch", "--touchemu"}) switches.emplace_back(own);
  Home home(switches, series.width, series.height);
  if (!home.in_world()) return say("he didn't come in"), 1;
  const double every = args.real("--every=", 10);
  film(home, series, std::max(every, args.real("--from=", 0)), 60 * args.real("--minutes=", 4), every);
}
