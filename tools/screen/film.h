// Films somebody who plays by his switches, in the game's own time, however slow this machine is.
#pragma once
#include "../../tests/support/home.h"
#include "pictures.h"

/// A picture every so many seconds, named by its second.
inline void film(Home& home, const Series& to, double from, double until, double every) {
  const auto draws = [&](bool on) { home.ui->canvas.dry = home.screen->scene.dry = !on; };
  for (double next = from; next <= until; next += every) {
    home.until([&] { return home.screen->main.clock >= next; }, until);
    draws(true);
    home.frame(2);
    write_whole((to.folder / phrase("%06.1f.jpg", next)).string(), write_jpeg(drawn_pixels(to.width, to.height), 88));
    draws(false);
  }
}
