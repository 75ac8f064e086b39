// A camp's plot as it is seen: on a raid in the open world, and small in a window. Monsters and the Heart itself are others' work.
//
//   CampArt plot(scene, layout, vec3(raid::origin(slot)));   // stands there as long as this lives
//   plot.step();                                             // in each frame: models come when they are here
#pragma once
#include "game/camps/camp/camp.h"
#include "game/land/scenery/screen/arrivals.h"
#include "game/land/scenery/screen/forms.h"

class CampArt {
 public:
  /// `light`: for phones and browsers.
  CampArt(draw::Scene& scene, const Layout& layout, vec3 origin = vec3(0), bool light = false);
  bool step();                             // true when more stands there than before
  static draw::Air air();                  // the high warm sun of every camp, at any hour

  struct Snare { draw::Thing ring; vec3 at; };
  std::vector<Snare> snares;               // in the layout's order, in the world

 private:
  void lay_ground();
  void raise_walls(const Layout& layout);
  void mark_edge(bool neon, bool light);
  void pitch_tents(bool light);
  void grow_wood(bool light);
  void sow_grass();  // where few walk
  void dress(const ::Piece& p);
  void put(const std::string& model, vec3 at, double turn = 0, double size = 1) {
    arrivals.put(model, {draw::Copy(forms::at(at, turn, vec3(float(size))), {}, vec4(float(turn), 0, 0, 0))});
  }
  void lamp(vec3 at, bool neon, double reach);

  draw::Scene& scene;
  draw::Piece plot;
  std::vector<draw::Piece> wood;      // what of it comes with no model
  bool laid = false;                       // the ground: a browser may have to fetch its pictures
  Arrivals arrivals;
};
