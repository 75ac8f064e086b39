// Fishing: a line cast into deep water, a bite that doesn't wait, and what was caught.
#pragma once
#include <optional>
#include <string>
#include "engine/base/numbers.h"

class Main;
class Player;

namespace fishing {
struct Catch {
  const char *key = "", *name = "";
  bool golden = false;  // merchants pay for it on the spot
};
Catch caught(double draw, bool jungle);
/// Where his float would lie: before him, or else beside him; nothing where the water isn't deep enough.
std::optional<vec3> deep_water(const Player& p);
void serve(Main& main);  // server
}  // namespace fishing
