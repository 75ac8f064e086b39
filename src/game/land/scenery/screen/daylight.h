// The light of the hour, of the lands, and of the village's lanterns.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"

/// How much of each light there is, 0 to 1.
struct Lights {
  double night = 0;
  double cyber = 0, jungle = 0;          // the lands' own
  double crypt = 0, tower = 0;           // indoors
  double neon = 0, glitch = 0;           // the neon tide and the glitch zone: set from outside in each frame

  /// Night, lands and rooms come slowly.
  void follow(const Lights& wanted, double dt);
  double lanterns() const { return smoothstep(0.2, 0.6, night); }
  /// The air of the hour as all of these change it; `fog`: the land's, per metre.
  draw::Air over(draw::Air air, double fog) const;
};

class Daylight {
 public:
  Daylight(draw::Scene& scene, const World& world);

  Lights now;
  double fog;                            // of the land, per metre: a preset may thicken it

  /// Each frame. `hour`: 12 at noon; `night`: the hub's, 0 to 1; `middle`: what the camera turns about; `own`: the feet of the own body.
  struct Moment { double hour, night; vec3 middle, own, eye; };
  void step(const Moment& m, double dt);
  void hour(double hour, vec3 own = vec3(0), vec3 eye = vec3(0));  // at once: for pictures

 private:
  void shine(double hour);
  void city_light(const Moment& m);

  draw::Scene& scene;
  const World& world;
  draw::Material sky;
  std::vector<draw::Piece> lamps;
  draw::Piece key_light;                 // keeps the own body visible in the neon dusk
};
