// What stands in a scene, thing by thing, for those who measure it.
#pragma once
#include "engine/draw/scene.h"

namespace draw {

struct Standing {
  Thing thing, on;              // on: what it hangs on, or empty
  std::string maker;            // folder and source of whoever put it into the scene: "scenery/woods"
  ShapePtr shape;
  std::vector<Material> worn;   // seen from near
  size_t copies = 0;            // drawn of it; 0: it is one thing
  bool shown = false, casts = false, alive = false;  // alive: a living figure, or on one
  double until = 0;             // metres from the eye at which it ends; 1e9: never
};

/// The file of a mesh, also of one that was given simpler forms since; empty when a program made it.
std::string lodtiers_path(const Shape& mesh);

}  // namespace draw
