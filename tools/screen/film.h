// Films somebody who plays by his switches, in the game's own time, however slow this machine is.
#pragma once
#include "../../tests/support/home.h"
#include "pictures.h"

/// The server's switches: these, and what stands in "--server=--a;--b".
inline Arguments for_server(const Arguments& args, Arguments own) {
  const std::string more = args.text("--server=");
  for (const std::string_view s : split(std::string_view(more), ';')) own.all.emplace_back(s);
  return own;
}
/// What he sees now, named by that second.
inline void shoot(Home& home, const Series& to, double second) {
  const auto draws = [&](bool on) { home.ui->canvas.dry = home.screen->scene.dry = !on; };
  draws(true);
  home.frame(2);
  write_whole((to.folder / phrase("%06.1f.jpg", second)).string(), write_jpeg(drawn_pixels(to.width, to.height), 88));
  draws(false);
}

/// A picture every so many seconds.
inline void film(Home& home, const Series& to, double from, double until, double every) {
  for (double next = from; next <= until; next += every) {
    home.until([&] { return home.screen->main.clock >= next; }, until);
    shoot(home, to, next);
  }
}
