// What effects are drawn with: a few shapes of light and dust. An effect that lasts is a function that waits; what it made is held
// by its variables and goes with it.
#pragma once
#include "engine/base/tasks.h"
#include "engine/draw/particles.h"

struct World;

class Vfx {
 public:
  Vfx(draw::Scene& scene, const World& world, bool light);
  void step(double dt) { tasks.step(dt); }  // after all figures have moved

  /// A colour as people name it, as light.
  static Color linear(const Color& c) { return {std::pow(c.r, 2.2), std::pow(c.g, 2.2), std::pow(c.b, 2.2), c.a}; }

  // Places in the world, metres, seconds.
  void flash(vec3 at, double size, Color color, double life, double light = 0);
  void streaks(vec3 at, Color color, int count, double speed, bool up = false);
  void dust(vec3 at, int count, double reach, Color color = {0.55, 0.48, 0.38, 0.55}, double life = 1);
  void embers(vec3 at, int count, double life, Color color);      // rise
  void ring(vec3 at, double size, Color color, double life);      // spreads over the ground and fades
  void warn(vec3 at, double radius, Color color, double seconds);  // a ring that fills until something lands in it

  vec3 ground(vec3 at) const;                                     // the land or the water under it
  const draw::ShapePtr& shape(const std::string& name, const std::function<draw::ShapePtr(draw::Art&)>& make);

  draw::Scene& scene;
  const World& world;
  const draw::Material spark{"spark"}, streak{"spark along"}, puff{"puff"}, drop{"spark blended"}, ripple{"ripple"}, warning{"warning"};
  Random random{fresh_seed()};

 private:
  int fewer(int count) const { return light ? (count + 1) / 2 : count; }
  const bool light;  // a phone or a browser
  std::map<std::string, draw::ShapePtr> shapes;

 public:
  Tasks tasks;  // last: they end before what they use
};
