// The season as one sees it: trees, grass and ground take its colours, snow or leaves fall, and the minimap names its gift.
#pragma once
#include "game/hub/screen/screen.h"
#include "game/land/year/folk.h"

class SeasonView {
 public:
  explicit SeasonView(Screen& screen);

 private:
  struct Falling { draw::Piece piece; draw::Material look; };
  void step(double dt);
  void colour_land(double mild);
  void let_fall(double dt);
  void show(size_t sort, double share, const vec3& middle);
  bool sheltered(const vec3& at) const;

  Screen& s;
  const Folk folk;
  vec4 weights{0};         // snow, autumn, spring, summer
  bool begun = false;
  i64 frames = 0;
  double warm = 0;         // how much of the jungle's light the land was coloured for
  double open = 0;         // 0 where nothing falls: under a roof, in a land that has no sky of ours
  std::vector<Falling> falling;
};
