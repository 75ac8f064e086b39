// What a scene keeps of its things; for its own sources.
#pragma once
#include "engine/draw/scene.h"

namespace draw {

constexpr float SIMPLE = 0.35f;  // of the usual distance: how far finer forms of a figure reach on weak machines
constexpr int RECORD = 5;  // cells: three rows of the placement, colour, own values

struct Scene::Part {  // triangles with a material: what one draw call draws
  Surface surface;
  const Looks::Worn* worn = nullptr;
  u32 traits = 0;
  int users = 0;
  u64 key = 0;
};
struct Scene::Form {  // what a thing shows at each level of detail
  struct Level { float error; std::vector<int> parts; };
  std::vector<Level> levels;
  std::vector<Level> shades;  // for the sun's depth pictures: neighbours that differ in colour alone are one
  const Shape* shape = nullptr;  // of those that wear nothing of their own: shared
  int users = 0;
};
struct Scene::Dress {
  Material instead;
  std::vector<std::pair<int, Material>> surfaces, overlays;
  bool own = false;  // `set` made its material its own
};
struct Scene::Crowd {
  std::vector<Copy> all;  // as given; once they stand in the table just so, they are there alone
  int first = 0;
  size_t count = 0, shown = 0;
  bool lasting = false;
  vec3 middle{0};
  float reach = 0, largest = 1;  // from there to the farthest one's place; the largest one's size
  bool written = false;  // all its copies are in the table, for a thing that stands so and has this tint
  mat4 world{1};
  vec4 tint{0};
};
struct Scene::Node {
  u32 life = 1;
  bool used = false, hidden = false, touched = false, undressed = false, given = false, shown = true, lamp = false, alive = false, shut = false;
  bool ended = false;   // `end_by_size` saw it
  bool simple = false;  // its finer forms end sooner
  Shadow shadow = Shadow::CASTS;
  LeftOut left_out = LeftOut::NOTHING;
  const char* maker = nullptr;
  u32 moved_in = 0, posed_in = 0;  // frames
  i64 parent = -1, child = -1, next = -1, before = -1;
  vec3 at{0}, size{1};
  quat way{1, 0, 0, 0};
  mat4 whole{1}, world{1};  // whole: when a matrix was given
  float gone = 0, faded = 0, from = 0, soft = 0, fine = 0;  // faded: with all that it hangs on; fine: see `whole_until`
  int record = 0;
  u32 bones = 0;
  Color tint;
  vec4 own{0};
  ShapePtr shape;
  std::unique_ptr<Dress> dress;
  std::shared_ptr<Crowd> crowd;
  Color light;
  float light_reach = 0;
};

template <class F> void Thing::below(F f) {
  for (i64 c = home->nodes[number].child; c >= 0; c = home->nodes[size_t(c)].next) f(home->thing(c));
}

}  // namespace draw
