// Houses open as a whole before whom the eye follows: with chimney, signs, lamps and whatever else hangs on them.
#pragma once
#include <map>
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"

class Houses {
 public:
  Houses(draw::Scene& scene, const World& world);
  void step(vec3 eye, double dt);  // in each frame, before the picture
  /// Something else that opens as they do, until it is removed.
  Solid add(std::initializer_list<draw::ShapePtr> shapes, const mat4& at);
  void remove(Solid one);

 private:
  struct House {
    mat4 cube;
    bool hides = false;
    double open = 0;
  };
  void add(const draw::Model& model, const mat4& at);
  void add(const Part& solid);
  Solid add(const std::vector<dvec3>& skin, const draw::Box& box, const mat4& at);
  std::vector<Solid> before(const dvec3& eye, const dvec3& him, double more) const;

  draw::Scene& scene;
  Solids skins;  // what of them is seen
  std::map<Solid, House> houses;
};
