// What makes the village lived in: things that people keep and leave about, smoke, warm windows. Only drawn: nobody bumps into it.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"
#include "game/land/scenery/screen/preset.h"

class Dressing {
 public:
  Dressing(draw::Scene& scene, const World& world);
  void set(const Preset& p);
  void step();  // lamps follow the hour, flowers the season

 private:
  struct Lamp { draw::Piece piece; Color light; double reach, by_day; };
  void set_out(const World& world);        // each thing in its place
  void strew(const World& world);          // grass along walls, flagstones, straw
  void let_out_smoke(const World& world);  // and embers, and moths

  draw::Scene& scene;
  std::vector<draw::Piece> strewn, kept, pieces, moths;  // strewn: fewer in lighter pictures
  draw::Piece summer;                      // what blooms: gone while snow lies
  std::vector<Lamp> lamps;
  double lit = -1;
};
