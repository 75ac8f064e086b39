// The monsters that a screen knows: the server's list, what its reports say of them, and their figures.
#pragma once
#include "engine/base/joined.h"
#include "engine/draw/view.h"
#include "game/fight/monster/list.h"
#include "game/fight/monster/screen/figure.h"
#include "game/fight/monster/screen/marks.h"
#include "game/hub/screen/bodies.h"
#include "game/hub/snapshots/record.h"
#include "game/people/player/screen/glide.h"

class Main;

/// One monster as this screen knows it.
struct Mob final : DrawnBody {
  draw::Thing thing() override { return shape ? shape->thing() : draw::Thing(); }
  draw::Figure* figure() override { return shape ? shape->figure() : nullptr; }
  const Kind& row() const { return own ? *own : *kind; }
  bool shown() const { return seen && shape; }       // it is drawn
  bool is_alive() const { return seen && last.alive; }
  bool moves() const { return shown() && waited < 1; }  // its figure was posed within the last second
  std::string title() const;                          // Romanian
  double label_height() const;                        // of its name over its feet, metres

  i64 number = 0;
  const Kind* kind = nullptr;
  std::unique_ptr<Kind> own;      // an elite's row
  MobEntry entry;
  MobRecord last;                 // what the server said last
  double heard_at = -100;         // on the screen's clock of the game, like all times here
  bool seen = false;              // it is reported, and was awake once

  // how it is drawn
  double facing = 0;
  double held_until = -1;         // a blow that met it holds it still
  std::unique_ptr<MobFigure> shape;

 private:
  friend class Mobs;
  Glide glide;
  MobMarks marks;
  quat lean{1, 0, 0, 0};          // with the ground
  double pace = 0;                // metres a second over the ground
  double died_at = -100, flashed_at = -100, waited = 0;
};

class Mobs {
 public:
  Mobs(Main& main, draw::Scene& scene, bool light);
  void know(const MobRecord& r);  // of a report
  /// All figures for this frame.
  void frame(const draw::View& view, double dt);
  void take(std::vector<MobEntry> list);  // all there are, anew
  void clear();

  Mob* find(i64 number);
  /// Each one that is drawn.
  template <class F> void each(F f) const { for (const auto& m : all) if (m->shown()) f(*m); }
  /// The nearest living one that is drawn closer than `reach` metres; of one kind, when its key is given. Null when there is none.
  const Mob* nearest(const vec3& at, double reach, std::string_view key = {}) const;
  i64 alive() const;              // how many of those that are drawn
  size_t size() const { return all.size(); }
  bool left_out = false;          // for trials: nobody is drawn or moved
  /// What an event lays over its beasts: a film of this colour. The first that answers shows, and any mark of a fight comes before it.
  enum Sheen { METEOR, TIDE, GLITCH };
  Joined<std::function<std::optional<Color>(const Mob&)>> sheens;
  /// Whether the neon has touched it: it leaves more then.
  Joined<std::function<bool(const Mob&)>> neon;

 private:
  void add(const MobEntry& e);
  void look_ahead(const vec3& eye);
  void build(const draw::View& view);
  void move(Mob& m, double now, double dt);
  void pose(Mob& m, const draw::View& view, double now, double dt);

  Main& main;
  const bool light;               // a phone or a browser: nobody far away
  const bool still;               // for trials: they stand in one pose
  MobArt art;
  MobsArriving arriving;
  std::vector<std::unique_ptr<Mob>> all;  // by their numbers
  size_t next = 0;                // whose model is asked for next
  double list_at = -1;            // when the list came, until all of its figures in sight were made
  i64 frames = 0;
};
