// What stands in a scene, thing by thing, for those who measure it.
#pragma once
#include "engine/draw/scene.h"

namespace draw {

struct Standing {
  Thing thing, on, root;        // on: what it hangs on, or empty; root: the last of these, or itself
  std::string maker;            // folder and source of whoever put it into the scene: "scenery/woods"
  ShapePtr shape;
  std::vector<Material> worn;   // seen from near
  size_t copies = 0;            // drawn of it; 0: it is one thing
  bool shown = false, casts = false, alive = false;  // alive: a living figure, or on one
  double until = 0;             // metres from the eye at which it ends; 1e9: never
  vec3 middle{0};               // of all its copies
  double from = 0;              // metres at which it begins, in place of something finer
  double bias = 1;              // how far its finer forms reach, against those of other things
};
/// What one source has in the scene. moved, posed: of these, by the last frame; posed are living figures.
struct Made { i64 things = 0, moved = 0, posed = 0; };
/// What lets out particles, so many at most.
struct Spraying { std::string maker; vec3 at; i64 amount; bool on; };

/// "scenery/woods" for a source, as `__FILE__` names it.
std::string maker_name(const char* source);

/// The file of a mesh, also of one that was given simpler forms since; empty when a program made it.
std::string lodtiers_path(const Shape& mesh);

}  // namespace draw
