// Plays the first minutes as a newcomer does, by the cards, the arrows and the keys, and takes pictures on the way.
//
//   tools_screen_first_minutes folder [--size=1280x720] [--fingers] [--minutes=4] [--every=10] [--from=0] [--lang=en] [--class=mag]
#include "engine/base/log.h"
#include "../../tests/support/home.h"
#include "pictures.h"

int main(int count, char** words) {
  if (count < 2) return say("first_minutes folder [--size=1280x720] [--fingers] [--minutes=4] [--every=10]"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  std::vector<std::string> switches = args.all;
  for (const char* own : {"--login=Ana:parola12", "--register", "--firsthour"}) switches.emplace_back(own);
  if (args.has("--fingers")) for (const char* own : {"--phone", "--touch", "--touchemu"}) switches.emplace_back(own);
  Home home(switches, series.width, series.height);
  if (!home.in_world()) return say("he didn't come in"), 1;
  const double every = args.real("--every=", 10), ends = 60 * args.real("--minutes=", 4);
  for (double next = std::max(every, args.real("--from=")); next <= ends; next += every) {
    home.until([&] { return home.screen->main.clock >= next; }, ends);
    home.ui->canvas.dry = home.screen->scene.dry = false;
    home.frame(2);
    write_whole((series.folder / phrase("%04d.jpg", whole(next))).string(), write_jpeg(drawn_pixels(series.width, series.height), 88));
    home.ui->canvas.dry = home.screen->scene.dry = true;
  }
}
