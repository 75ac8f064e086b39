// How people hold themselves at their work: a smith at his anvil, an enchantress with her hands clasped.
#pragma once
#include "engine/draw/figure.h"
#include "game/people/villagers/roster.h"

/// What somebody does over his clip.
class AtWork {
 public:
  virtual ~AtWork() = default;
  virtual void pose(draw::Figure& f, double dt) = 0;  // once his clip has set the bones
};

class Smith : public AtWork {
 public:
  static constexpr double HIT = 0.72;  // seconds from the start of a swing to its blow

  /// `iron`: the middle of the anvil's top, in the world; `end`: of the iron, where his tongs hold it.
  Smith(draw::Figure& f, const draw::ModelPtr& hammer, const draw::ModelPtr& tongs, vec3 iron, vec3 end);
  /// Raises his hammer now. Who calls late says by how much, and it still falls in time.
  void swing(double late = 0) { since = late; }
  void pose(draw::Figure& f, double dt) override;
  draw::Thing tool() const { return hammer; }
  bool swings() const { return since >= 0; }
  double held = -1;      // for a trial: the second of a swing at which he stands still

 private:
  struct Arm { vec3 upper, fore; double lean, weight; };
  Arm arm() const;
  void place_hammer(draw::Figure& f);
  void place_tongs(draw::Figure& f);
  draw::Thing hammer, tongs;
  const vec3 iron, end;  // in his own axes
  double since = -1;     // seconds of his last swing; below 0: none yet
  double weight = 0;
};

class Enchantress : public AtWork {
 public:
  void bless() { since = 0; }
  void pose(draw::Figure& f, double dt) override;

 private:
  double since = -1;     // seconds of her last blessing; below 0: her hands are clasped
};
