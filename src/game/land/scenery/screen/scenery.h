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
  void plan(Work& ground, Work& rest, draw::Scene& scene, const World& world);

  bool farther_here() const;

  draw::Art& art;
  Pieces pieces;
  draw::Piece marches, outback;
  Work farther;  // in a browser: camps and the tunnel
  Work afar, jungle, city_work, district_work, cave;  // what stands in the Marches, the jungle, Cybercity, District 77 and the crypt waits until somebody comes near; in a browser the Marches' ground, too
  std::optional<Later<bool>> marches_come, jungle_comes, city_comes, district_comes, crypt_comes;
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
  std::optional<CryptHalls> crypt;
  std::optional<Camps> camps;
  std::optional<City> city;     // once somebody comes near it
  bool all_near = false;        // for maps: nothing waits until somebody comes near
  bool city_power = true;       // false: a blackout
  std::optional<District> district;  // once somebody comes near it
  std::optional<Countryside> countryside;
};
