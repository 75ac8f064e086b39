// District 77 as one sees it: black glass and light on the edge of an abyss, and an air of its own.
#pragma once
#include <array>
#include "engine/base/work.h"
#include "game/land/district/layout.h"
#include "game/land/district/screen/words.h"
#include "game/land/scenery/screen/land.h"

class District {
 public:
  District(Work& work, draw::Scene& scene);
  void step(const vec3& watched, double dt);

  /// How far a quarter's alarm is, 0 to 1, and whether its Warden is out: its lights redden. Set from outside.
  struct Alarm { double full = 0; bool warden = false; };
  std::array<Alarm, std::size(district::SECTORS)> alarms{};
  /// The language in which the terminals' names stand.
  std::function<std::string(std::string_view)> translate;

  /// The sky's own, from the middle of the bridge on.
  static draw::Air air();
  /// The torn picture in a street of Cybercity that leads here.
  static Pieces dead_pixel(draw::Scene& scene, const Ground& ground);

 private:
  void lay_floor();
  void raise_glass();
  void light_quarters();
  void fill_quarters();
  void write_signs();
  void build_bridge();
  void float_cubes();
  void name_terminals();
  void tell_time();
  void breathe(double dt);
  draw::Piece& put(const draw::ShapePtr& shape, const draw::Material& look, vec3 at = vec3(0));

  draw::Scene& scene;
  Pieces pieces;
  struct Quarter { draw::Piece lamp, beam, halo; double breath = 0; };
  std::vector<Quarter> quarters;
  struct Ring { draw::Piece piece; vec3 at; double tilt, spin; };
  std::vector<Ring> rings;
  draw::Piece caret, clocks, cubes, names;
  std::string told, named;                // what clocks and terminals show now
  double seconds = 0;
};
