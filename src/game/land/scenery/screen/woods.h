// Trees near and far, and what grows under them.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/ground/world.h"
#include "game/land/places/built.h"
#include "game/land/scenery/screen/place.h"
#include "game/land/scenery/screen/preset.h"
#include "game/land/scenery/screen/undergrowth.h"

class Woods {
 public:
  Woods(Work& work, draw::Scene& scene, const World& world);
  void set(const Preset& p);
  void plant_jungle(Work& work);  // once somebody comes near it
  void plant_marches(Work& work, const std::vector<Built>& trees);

  /// Firs inside a circle (x, z, radius; the fourth value isn't used) stand there as blocks. Radius 0: none do.
  void glitch_trees(vec4 circle);
  /// Leaves take on the season's colours. Each weight is from 0 to 1.
  void season_trees(double snow, double autumn, double spring, double summer);
  static Color season_color(const Color& base, double snow, double autumn, double spring, double summer);

 private:
  enum Kind { FIR_A, FIR_B, BEECH, BIRCH, LARCH, CANOPY, PALM, OAK, PINE, KINDS };
  struct Stand {  // the trees of a square of land
    std::vector<draw::Copy> trees[KINDS];
    std::vector<draw::Piece> near, middle, shades, far, blocks;
  };
  void plant(const Tree& tree, Kind kind, Random& random, double copper = 0);  // copper: how much its leaves are of it
  void fetch(Kind kind);
  void clothe_mountains(Random& random, Random& dice, int tries);
  void show(Stand& stand);
  void set_ranges(Stand& stand) const;

  draw::Scene& scene;
  const World& world;
  double near_end = 62;  // metres from which a tree is a picture
  bool levels = true;    // a simpler form stands between
  vec4 circle{0};        // of the glitch
  struct Forms { draw::ShapePtr near, middle, far; } forms[KINDS];
  draw::ModelPtr glitched[2];
  draw::Material blocks;
  vec4 season{0};
  std::map<Square, Stand> stands;
  struct Leaves { draw::Material material; Color base; Kind kind; };  // base: their colour in no season
  std::vector<Leaves> seasonal;
  Undergrowth undergrowth;
};
