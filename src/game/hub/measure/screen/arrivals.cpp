// Each model that comes into the world, and on what it hangs there.
#include "engine/base/log.h"
#include "engine/draw/standing.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"

void tell_arrivals(Screen& screen) {
  constexpr int MOST_PARENTS = 4;
  screen.scene.hear.push_back([&screen, last = std::string()](draw::Thing thing) mutable {
    const draw::ShapePtr shape = thing.shape();
    const std::string file = shape ? draw::lodtiers_path(*shape) : "";
    if (file.empty()) return;
    std::string chain;
    draw::Thing on = thing.on();
    for (int i = 0; i < MOST_PARENTS && on; ++i, on = on.on()) chain += phrase("/%s(%s)", on.shape() ? on.shape()->name : "place", on.maker());
    if (chain.empty()) chain = phrase("/(%s)", thing.maker());
    const std::string line = phrase("%s <- %s", file.substr(file.rfind('/') + 1), chain);
    if (line != std::exchange(last, line)) say("NEWLOG t=%.1f %s", screen.main.clock, line);  // one line for all parts of a model
  });
}
