// Light on the ground round who bought it: a seal that turns under him, and the prints that he leaves behind for a moment. Of a crowd only
// the nearest show theirs.
#pragma once
#include "game/fight/effects/screen/lights.h"

class DrawnBody;
class Player;
class Screen;

class Footlights {
 public:
  explicit Footlights(Screen& screen);
  /// The seal of these cosmetics, for a place of one's own: 2.5 m wide; none when none is worn.
  static draw::Piece seal(draw::Scene& scene, u32 cosmetics);
  /// The same for prints, each a copy; `age`: seconds since somebody trod there.
  static draw::Piece prints(draw::Scene& scene, u32 cosmetics);
  static draw::Copy print(u32 cosmetics, vec3 at, double age);

 private:
  struct Trail;                              // in his pockets
  void step(double dt);
  void light(const Player& p, const DrawnBody& body, u32 cosmetics, double strength, double dt);
  void lay(vec3 at, double facing, double half, Color light, vec4 how);
  Screen& screen;
  Batch& all;
};
