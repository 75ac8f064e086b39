// The Valley as it is drawn, at everything that a player can choose.
#pragma once
#include <string>
#include "engine/files/program.h"
#include "game/land/scenery/screen/scenery.h"

struct Valley {
  draw::Art art;
  draw::Scene scene{art};
  World world;
  Scenery scenery;
  explicit Valley(const ProgramFiles& files) : art(files), scenery(scene, (build_world(world, files, {.server = false}), world)) {}
};

/// `f` gets each preset and its name.
template <class F> void each_preset(F f) {
  for (const bool light : {false, true})
    for (int q = 0; q < 3; ++q) f(Preset::of(q, light), std::string(light ? "light " : "preset ") + std::to_string(q));
}
