// Takes triangles out of a mesh where nobody will miss them.
#pragma once
#include <queue>
#include "engine/draw/shape.h"

namespace draw {

/// Spots of a mesh are joined with their neighbours, the least missed first. Corners never move: a simpler form is a list of
/// triangles on those of the whole one. Each spot remembers the planes of all triangles that it stands for, so the error is a
/// true distance and does not add up. Loose parts (shingles, posts) may flatten and vanish, which the usual ways forbid.
class Thinner {
 public:
  /// Surfaces that lie together, so that no gaps open between them; nullptr: one to leave alone. `outline`: only the shape
  /// counts, not how it is painted.
  Thinner(const std::vector<const Mesh*>& surfaces, bool outline);
  void go(double error);                         // until the next one would stray farther, in metres
  std::vector<u32> triangles(int surface) const;  // what is left of it, on its own corners
  std::vector<u32> triangles() const;            // of all; corners are counted through

 private:
  struct Triangle { int surface; std::array<u32, 3> corners, spots; bool gone = false; };
  struct Step {
    float error;
    u32 from, to, life;
    bool operator<(const Step& o) const { return std::tie(error, from, to) > std::tie(o.error, o.from, o.to); }
  };
  u32 plane_of(vec3 normal, vec3 at);
  void hold_badges();
  void offer(u32 from, u32 to);
  void join(u32 from, u32 to, double error);

  bool outline;
  float slit = 1;                 // how wide a gap between surfaces may get, as a share of the error
  std::vector<u32> starts;        // of each surface's corners
  std::vector<vec3> places;       // of corners
  std::vector<Triangle> all;
  struct Spot {
    vec3 at;
    u32 corner, life = 1;
    std::vector<u32> around, planes;
    bool held = false;
  };  // life 0: gone; around: triangles; held: under a badge, or of one
  std::vector<Spot> spots;
  std::vector<vec4> planes;
  std::unordered_map<u64, std::vector<u32>> known;  // planes, by their rough place
  std::priority_queue<Step> steps;
};

}  // namespace draw
