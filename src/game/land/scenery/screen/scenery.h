// What one sees of the land.
#pragma once
#include <optional>
#include "engine/base/work.h"
#include "game/land/city/screen/city.h"
#include "game/land/district/screen/district.h"
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/countryside.h"
#include "game/land/scenery/screen/crypt_halls.h"
#include "game/land/scenery/screen/daylight.h"
#include "game/land/scenery/screen/dressing.h"
#include "game/land/scenery/screen/grass.h"
#include "game/land/scenery/screen/halls.h"
#include "game/land/scenery/screen/houses.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/shore.h"
#include "game/land/scenery/screen/woods.h"

class Scenery {
 public:
  Scenery(draw::Scene& scene, const World& world);
  /// It is there once both are done. The ground needs no models but its cliffs.
  Scenery(Work& ground, Work& rest, draw::Scene& scene, const World& world);
  Scenery(const Scenery&) = delete;
  void set(const Preset& p);
  void step(vec3 eye, double dt = 0);
  void bar_road(bool barred);  // to the Marches: a fence at its gate
  std::function<std::string(std::string_view)> translate;  // for what stands written in the world

 private:
  /// What stands so far away that it waits until somebody comes near: its bundle is fetched, then it is built between two pictures.
  struct Distant {
    const char* bundle;
    Work work{};
    std::optional<Later<bool>> fetched{};
  };

  void plan(Work& ground, Work& rest, draw::Scene& scene, const World& world);
  void come_near(dvec2 at, double dt);
  void build(Distant& part, bool waited_for, double dt);  // a little of it, or as much as a picture allows
  double metres(double away) const { return all_near ? 0 : away; }
  bool outskirts_here() const;  // their models

  draw::Art& art;
  Pieces pieces;
  draw::Piece marches, outback;
  Work outskirts;  // in a browser: camps and the tunnel
  Distant far_marches{"marches.tar"}, far_jungle{"jungle.tar"}, far_city{"city.tar"}, far_district{"district.tar"}, far_crypt{"crypt.tar"};
  const draw::Air district_air = District::air();
  Preset preset;
  bool barred = false;

 public:
  std::optional<Woods> woods;
  std::optional<Shore> shore;
  std::optional<Grass> grass;
  std::optional<Daylight> light;
  std::optional<Dressing> dressing;
  std::optional<Halls> halls;
  std::optional<Houses> houses;
  std::optional<CryptHalls> crypt;
  std::optional<Camps> camps;
  std::optional<City> city;     // once somebody comes near it
  std::optional<District> district;  // as the city
  std::optional<Countryside> countryside;
  bool all_near = false;        // for maps: nothing waits until somebody comes near
  bool city_power = true;       // false: a blackout
};
