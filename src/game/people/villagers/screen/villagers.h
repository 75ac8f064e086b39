// The people of the villages as one sees them.
#pragma once
#include <list>
#include "engine/draw/figure.h"
#include "engine/draw/view.h"
#include "game/people/villagers/roster.h"

class Villagers {
 public:
  Villagers(draw::Scene& scene, const World& world);
  /// Those who are far move more seldom, those out of sight not at all.
  void frame(const draw::View& view, double dt);

 private:
  struct Figure {
    const Person* who;
    std::unique_ptr<draw::Figure> body;
    std::vector<draw::Thing> pieces;
    int every = 1;       // frames; 0: out of sight
    double held_back = 0;  // seconds not yet shown
  };
  bool dress(Figure& f);
  void set_up_workplace(const Person& p);

  draw::Scene& scene;
  const World& world;
  draw::ModelPtr warrior;
  std::vector<Figure> figures;
  std::vector<draw::Piece> props;
  double next_look = 0;
  i64 frames = 0;
};
