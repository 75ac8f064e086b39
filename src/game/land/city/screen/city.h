// Cybercity as one sees it: lit towers over wet streets, advertisements, traffic, and the Terminal's light over the plaza.
#pragma once
#include <array>
#include "engine/base/work.h"
#include "game/land/city/city.h"
#include "game/land/scenery/screen/forms.h"

class City {
 public:
  City(Work& work, draw::Scene& scene, const Ground& ground);
  /// `power`: false leaves the plaza's light alone.
  void step(vec3 eye, double dt, bool power);
  double darkness() const { return dark; }

 private:
  void raise_towers();
  void raise_podiums();
  void hew_windows();
  void hang_screens();
  void lay_streets();
  void let_out_steam();
  void light_plaza();
  void send_cars();
  draw::Material shop(int ad) const;
  void put(const forms::Heap& heap);
  void lamp(vec3 at, Color light, double reach);
  void drive(double dt);
  void dim(double dt, bool power);

  draw::Scene& scene;
  const Ground& ground;
  const std::vector<city::Tower> towers;
  std::vector<Built> props;
  std::map<std::string, draw::Material> looks;
  Random dice{3077};
  static constexpr double SEEN = 420;     // metres, to which it is drawn
  Pieces pieces;
  struct Lamp { draw::Piece piece; Color light; double reach; };
  std::vector<Lamp> lamps;                // that a blackout takes
  struct Car { draw::Piece piece; double radius, up, angle, speed; };
  std::vector<Car> cars;
  std::array<draw::Piece, 3> rings;       // round the Terminal
  draw::Piece skyline;
  draw::Piece rain;                       // where the eye is
  double dark = 0, seconds = 0;
};
