// Trees near and far, and what grows under them.
#pragma once
#include "engine/draw/scene.h"
#include "game/ground/world.h"
#include "game/scenery/screen/place.h"
#include "game/scenery/screen/preset.h"

class Woods {
 public:
  Woods(draw::Scene& scene, const World& world);
  void set(const Preset& p);

  /// Firs inside a circle (x, z, radius; the fourth value isn't used) stand there as blocks. Radius 0: none do.
  void glitch_trees(vec4 circle);
  /// Leaves take on the season's colours. Each weight is from 0 to 1.
  void season_trees(double snow, double autumn, double spring, double summer);
  static Color season_color(const Color& base, double snow, double autumn, double spring, double summer);

 private:
  struct Stand {  // the firs of a square of land, by their two kinds
    std::vector<draw::Copy> firs[2];
    std::vector<draw::Piece> near, far, blocks;
  };
  void plant_firs(const std::vector<Tree>& all);
  void show(Stand& stand);
  void set_ranges(Stand& stand) const;
  void plant_undergrowth();

  draw::Scene& scene;
  const World& world;
  double near_end = 62;  // metres from which a fir is a picture
  vec4 circle{0};                         // of the glitch
  draw::ModelPtr firs[2], glitched[2];
  draw::Material blocks;
  std::map<Square, Stand> stands;
  std::vector<std::pair<draw::Material, Color>> seasonal;  // with their colours in no season
  std::vector<draw::Piece> under;
};
