// Films a trial in the game's own time, however slow this machine is: a server, and a screen that plays by its switches.
//
//   tools_screen_film folder --until=30 [--from=0] [--every=0.5] [--size=1280x720] [--server=--testlevel=30,--testgear] --hunt=any --reel=1 --orbit=7,2,1,12
#include "engine/base/log.h"
#include "../../tests/support/home.h"
#include "pictures.h"

int main(int count, char** words) {
  if (count < 2) return say("film folder --until=30 [--from=0] [--every=0.5] [--server=--testlevel=30,--testgear] and a screen's switches"), 1;
  const Series series(count, words);
  const Arguments& args = series.args;
  std::vector<std::string> switches = args.all;
  for (const char* own : {"--login=Ana:parola12", "--register"}) switches.emplace_back(own);
  Arguments server{"--server"};
  const std::string servers = args.text("--server=");
  for (const std::string_view s : split(std::string_view(servers), ';')) server.all.emplace_back(s);
  Home home(switches, series.width, series.height, server);
  if (!home.in_world()) return say("he didn't come in"), 1;
  const double every = args.real("--every=", 0.5), until = args.real("--until=", 30);
  for (double next = args.real("--from=", 0); next <= until; next += every) {
    home.until([&] { return home.screen->main.clock >= next; }, until);
    home.ui->canvas.dry = home.screen->scene.dry = false;
    home.frame(1);
    write_whole((series.folder / phrase("%06.2f.jpg", next)).string(), write_jpeg(drawn_pixels(series.width, series.height), 88));
    home.ui->canvas.dry = home.screen->scene.dry = true;
  }
}
