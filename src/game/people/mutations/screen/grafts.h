// What grafts look like: marks on the skin of head and right arm, and on whatever is worn there; lit eyes; what grows out of the head,
// the shoulder and the back, and sways with him.
#pragma once
#include "engine/base/random.h"
#include "engine/draw/figure.h"
#include "game/people/mutations/mutations.h"

class Grafts {
 public:
  /// What the look follows from.
  struct Body {
    Mutations mutations{};
    int color = 0;          // bought for all of it; 0 none
    bool helmet = false;
    std::string clothes{};  // the outfit on his trunk: growths come out of it
    bool operator==(const Body&) const = default;
  };
  static void expect(draw::Art& art);
  static bool here(draw::Art& art, const Mutations& m);  // false while something that grows is still being read
  void grow(draw::Figure& figure, const Body& body);
  /// Lays the marks over what he wears on his head, on his right arm, or as a helmet.
  enum Where { HEAD, ARM, HELMET };
  void mark(draw::Thing thing, Where on);
  void step(const draw::Figure& figure, double dt);
  void near(bool on);  // whether one sees what is as small as spores

 private:
  struct Growth {
    draw::Thing thing;
    mat4 rest;              // its root against the holder
    vec3 axis{0}, way{0};   // it sways about this; where it reaches, so that it lags behind him
    float amount = 0, speed = 0, phase = 0;
    bool shaken = false;
  };
  void grow_head(draw::Figure& figure);
  void grow_back(draw::Figure& figure);
  draw::Thing hold(draw::Figure& figure, const char* bone);
  void add(draw::Thing holder, const char* model, const draw::Material& worn, Growth growth);
  void lay_marks();
  void flicker(double dt);

  Body body;
  std::vector<std::pair<draw::Thing, Where>> marked;
  std::vector<draw::Thing> holders;
  std::vector<Growth> growths;
  draw::Thing back, shoulder, spores;
  vec3 was{0}, bend{0}, bending{0};  // where his back was; how far growths lag behind, and how fast that changes
  double time = 0, next_flicker = 0;
  bool flickers = false, far = false;
  Random random{fresh_seed()};
};
