// The people of the villages as one sees them.
#pragma once
#include <list>
#include "engine/draw/figure.h"
#include "engine/draw/view.h"
#include "game/people/villagers/screen/work.h"

class Villagers {
 public:
  Villagers(draw::Scene& scene, const World& world);
  /// Those who are far move more seldom, those out of sight not at all.
  void frame(const draw::View& view, double dt);
  /// What somebody does there, once he stands there: `at_work<Smith>("smith")`.
  template <class Work> Work* at_work(std::string_view id) {
    for (Figure& f : figures) if (id == f.who->id) return dynamic_cast<Work*>(f.work.get());
    return nullptr;
  }
  /// Somebody as he stands there, for what is hung on him; null while he is far.
  draw::Figure* body(std::string_view id) {
    for (Figure& f : figures) if (id == f.who->id) return f.body.get();
    return nullptr;
  }
  /// Where they stand who are drawn.
  void each(const std::function<void(const vec3& at)>& f) const { for (const Figure& one : figures) if (one.body) f(one.body->thing.at()); }
  /// The middle of a smith's anvil's top.
  static vec3 iron(const Person& smith, const World& world, double along = 0.04);
  /// A place of the world in his anvil's own axes and size.
  static vec3 at_anvil(const Person& smith, const World& world, const vec3& place);

 private:
  struct Figure {
    const Person* who;
    std::unique_ptr<draw::Figure> body;
    std::unique_ptr<AtWork> work;
    std::vector<draw::Piece> under;  // signs that turn under him
    int every = 1;       // frames; 0: out of sight
    double held_back = 0;  // seconds not yet shown
    bool works = false;    // he holds what he works with
  };
  bool dress(Figure& f);
  void set_up_workplace(const Person& p);
  bool begin_work(Figure& f);
  void draw_sigil(Figure& f);

  draw::Scene& scene;
  const World& world;
  draw::ModelPtr warrior;
  std::vector<Figure> figures;
  std::vector<draw::Piece> props;
  double next_look = 0, seconds = 0;
  i64 frames = 0;
};
