// Fishing: a line cast into deep water, a bite that doesn't wait, and what was caught.
#pragma once
#include <string>

class Main;
class Player;

namespace fishing {
struct Catch {
  const char *key = "", *name = "";
  bool golden = false;  // merchants pay for it on the spot
};
Catch caught(double draw, bool jungle);
void serve(Main& main);  // server
}  // namespace fishing
