// What one sees of the Nine Marches besides their ground: forts, villages and landmarks, trees, meadows, the forest's mist.
#pragma once
#include "engine/draw/scene.h"
#include "game/land/marches/places.h"
#include "game/land/scenery/screen/arrivals.h"
#include "game/land/scenery/screen/preset.h"

class Woods;
class Work;
struct World;

class Countryside {
 public:
  Countryside(Work& work, draw::Scene& scene, const World& world, Woods& woods);
  void set(const Preset& p);
  void show(bool on) { all.show(on), late.step(); }
  const marches::Places& built() const { return **places; }
  void bar_road(bool barred);  // by a fence at the gate, for whom it is too early

 private:
  void put_up(const Ground& ground, const marches::Places& places);
  void wall_up(const marches::Places& places);
  void sow(const Ground& ground, const marches::Places& places);
  void furnish_shore(const Marches& land, const marches::Book& book);
  void let_mist_rise(const Marches& land);
  draw::ShapePtr form(std::string_view name) const;

  void keep(draw::Piece piece, double until);  // metres from the eye

  draw::Scene& scene;
  std::shared_ptr<std::optional<marches::Places>> places;
  draw::Piece all;  // they hang on it
  Arrivals late;
  struct Kept { draw::Piece piece; double until; };
  std::vector<Kept> pieces, meadows;
  draw::Piece fence, mist;
};
