// Models that stand in a place as soon as they are here: a browser fetches them when somebody comes.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/places/expeditions/props.h"

class Arrivals {
 public:
  /// `light`: for phones and browsers, with lighter copies of what has some; `seen`: metres from the eye.
  Arrivals(draw::Art& art, draw::Thing place, bool light, double seen = 80) : art(art), place(place), light(light), seen(seen) {}
  void put(const std::string& model, std::vector<draw::Copy> copies, draw::Shadow shadow = draw::Shadow::CASTS, const char* part = "");
  void put(const Prop& p, draw::Shadow shadow = draw::Shadow::CASTS);
  /// One that moves or goes; `part`: that piece of its file alone.
  draw::Thing one(const std::string& model, const mat4& at, const char* part = "");
  bool step();  // in each frame; true when more stands there than before

 private:
  struct Single { draw::Thing holder; std::string file, part; };
  std::string file_of(const std::string& model) const;

  draw::Art& art;
  draw::Thing place;
  bool light;
  double seen;
  std::vector<Single> singles;
  std::map<std::tuple<std::string, std::string, draw::Shadow>, std::vector<draw::Copy>> crowds;
};
