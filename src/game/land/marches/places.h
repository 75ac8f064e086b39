// What stands in the Nine Marches: forts, a village, landmarks along the roads, and trees. Every program finds the same, since all of
// it follows from the land, from fixed numbers and from the models' sizes:
//
//   const marches::Places places(ground.marches, files);
//   places.rows                                      // solid on every program, and shown by screens
#pragma once
#include "engine/base/value.h"
#include "game/land/places/built.h"

class Ground;
class Marches;
class ProgramFiles;
class Random;

namespace marches {
struct Size { double half_x, half_z, height; };  // metres

/// A place that others need, and how many metres round it landmarks, trees, and the trees of the deep forest leave free.
struct Needed { dvec2 at; double landmarks, trees, forest; };
/// Those of tasks, people and monsters: `tales/chronicle/room.cpp` knows them all.
std::vector<Needed> needed();

constexpr dvec2 DEEP_FOREST{-260, -100};  // the middle of Codrul Fără Somn, in the land's own points as all below

/// How large the countryside's models are: "mi_casa".
class Book {
 public:
  explicit Book(const ProgramFiles& files);
  bool knows(std::string_view model) const;
  Size size(std::string_view model, const Size& otherwise) const;

 private:
  Value forts, rural;
};

class Places {
 public:
  Places(const Marches& land, const ProgramFiles& files);

  const Book book;
  std::vector<Built> rows;   // forts, village, gateways, then the landmarks; a row without a form is a body alone
  size_t first_landmark = 0;
  bool blocked(dvec2 p, double margin = 0.5) const;  // something of these stands there
  std::vector<Built> trees() const;  // "ex_oak", "ex_pine", "ex_crag", "mi_salcie"

 private:
  struct Foot { dvec2 at, half; };
  struct Standing { const char* form; dvec2 at; double turn = 0, scale = 1; bool gate = false; };
  void stand(const char* form, dvec2 at, const Size& size);
  bool place(const Standing& s);
  void place_near(Standing s, double radius);
  void furnish();
  void mark_roads(Random& random);
  void fence();
  double height(dvec2 p) const;

  const Marches& land;
  std::vector<Needed> kept;
  std::vector<Foot> feet;
};

/// All of it, solid.
void build(Solids& solids, const Ground& ground, const ProgramFiles& files);
/// Where the fishermen of Marea de Sticlă land: boats, lamps, a hut, and "landing", the planks on which one walks out over the water.
std::vector<Built> landings(const Marches& land, const Book& book);
/// Beside the road from the Valley: its gate, crosses and boundary stones, oaks, two sheepfolds.
std::vector<Built> along_the_passage(const Ground& ground, const Book& book);
}  // namespace marches
