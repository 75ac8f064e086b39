// What effects are made of: flashes, sparks, dust, and the shapes of light that all classes share. Each of these lives by itself: say
// where, how large, in which colour and for how long, and it ends alone. An effect that follows somebody is a function that waits and
// shows its own `lights` in each frame: docs/drawing.md, "Effects".
#pragma once
#include "engine/base/tasks.h"
#include "engine/draw/figure.h"
#include "engine/draw/particles.h"
#include "game/fight/effects/screen/lights.h"

class Vfx {
 public:
  Vfx(draw::Scene& scene, const World& world, bool light);
  void step(double dt);  // after all figures have moved
  void run(Task<> effect) { fresh.push_back(std::move(effect)); }  // begins in this frame's turn

  /// A colour as people name it, as light. Brighter ones (above 1) keep their hue.
  static Color linear(const Color& c);

  // Places in the world, metres, seconds, colours as people name them.
  void flash(vec3 at, double size, Color color, double life, double light = 0);  // `light`: how strongly it lights what stands there
  void streaks(vec3 at, Color color, int count, double speed, bool up = false);  // sparks drawn out along their flight
  void dust(vec3 at, int count, double reach, Color color = {0.55, 0.48, 0.38, 0.55}, double life = 1);
  void embers(vec3 at, int count, double life, Color color = {0.35, 0.62, 1});   // rise
  void ring(vec3 at, double size, Color color, double life);                     // spreads over the ground until it is so wide
  void warn(vec3 at, double radius, Color color, double seconds);                // a ring that fills until something lands in it
  void sigil(vec3 at, double radius, Color color, double life, int detail = 1);  // a circle of letters on the ground
  void pillar(vec3 at, double radius, double height, Color color, double life);
  void lightning(vec3 from, vec3 to, Color color, double life);
  void beam(vec3 from, vec3 to, Color color, double width, double life);
  void crescent(vec3 at, double facing, double reach, Color color, double size, bool flip = false);  // a cut that flies forward
  void dome(vec3 at, double radius, Color color, double life);
  void spiral(vec3 at, Color color, double radius, double height);               // two strands that wind upwards
  void crack(vec3 at, double radius, double life);                               // the ground breaks, and glows

  /// Somebody as he stands now, in light: it swells by `grow` and fades.
  void after_image(const draw::Figure& of, double grow, double life, double strength = 1, Color color = {0.5, 0.8, 1}) {
    after_image(image_of_light, of, grow, life, strength, color);
  }
  void after_image(const draw::Material& worn, const draw::Figure& of, double grow, double life, double strength, Color color);

  /// Lent to an effect: what it takes on is drawn as long as the effect holds it.
  struct Return { Vfx* to; void operator()(draw::Image* i) const; void operator()(draw::Figure* f) const; };
  using Image = std::unique_ptr<draw::Image, Return>;
  using Puppet = std::unique_ptr<draw::Figure, Return>;
  Image image(const draw::Material& worn, const draw::Model* of);  // whose look declares `each vec4 light`; of whom it will be
  Puppet puppet(const draw::ModelPtr& skeleton);    // bones alone, that play clips of their own
  const draw::Figure& dressed(const draw::ModelPtr& model);  // a figure of it that nobody sees, for images to look like

  /// Grains of an effect's own. Fewer are let out on weak machines, far away, and where very many are in the air already.
  draw::Thing let_out(draw::Spray spray, vec3 at, draw::Thing on = {});

  vec3 ground(vec3 at) const { return lights.ground(at); }
  vec3 any_way();  // each part from -1 to 1
  const draw::Material& worn(std::string_view look);  // the same at each call

  draw::Scene& scene;
  const World& world;
  Radiance lights;  // of this frame
  bool light;  // a phone, a browser or the lightest picture: half of everything
  const draw::Material spark{"spark", {}, ORDER}, streak{"spark along", {}, ORDER}, puff{"puff", {}, ORDER - 1};
  const draw::Material drop{"spark blended", {}, ORDER}, flame{"flame", {}, ORDER}, image_of_light{"image", {}, ORDER};
  double clock = 0;  // seconds, of all effects
  Random random{fresh_seed()};

 private:
  static constexpr int ORDER = draw::Material::LIGHTS;
  std::map<std::string, draw::Material, std::less<>> materials;
  double out = 0;  // about how many grains are in the air
  std::vector<std::unique_ptr<draw::Image>> spare_images;
  std::vector<std::unique_ptr<draw::Figure>> spare_puppets;
  std::vector<std::unique_ptr<draw::Figure>> looks;
  std::vector<Task<>> fresh;

 public:
  Tasks tasks;  // last: they end before what they use
};
