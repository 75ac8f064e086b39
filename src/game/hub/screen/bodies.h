// Whom a screen draws: characters and monsters, each where he is drawn in this frame.
#pragma once
#include <unordered_map>
#include "engine/base/ref.h"
#include "engine/draw/figure.h"

class Fighter;

/// Somebody as he is drawn. Whoever follows him for a while, an effect that waits, holds a `Ref<DrawnBody>`.
class DrawnBody {
 public:
  explicit DrawnBody(Fighter& who) : who(who) {}
  virtual ~DrawnBody() = default;

  virtual void step(double) {}  // after each physics step
  /// Moves and poses him. `fraction`: how far this frame lies between the last physics step and the next.
  virtual void frame(double dt, double fraction) = 0;
  virtual draw::Figure* figure() = 0;  // his bones and what he wears; none while it is being read

  vec3 at{0};  // his feet, where they are drawn
  const Ref<Fighter> who;
  Anchor anchor;
};

class Bodies {
 public:
  void add(std::unique_ptr<DrawnBody> body);  // in place of the one that its fighter had
  DrawnBody* of(const Fighter* who) const;    // none for whom this screen doesn't draw
  template <class F> void each(F f) const { for (const auto& [who, body] : all) if (body->who) f(*body); }

  void step(double dt);
  void frame(double dt, double fraction);  // those whose fighter has left are gone first

 private:
  std::unordered_map<const Fighter*, std::unique_ptr<DrawnBody>> all;
};
