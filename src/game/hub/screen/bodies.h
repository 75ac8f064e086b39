// Whom a screen draws, each where he is drawn in this frame. Characters stand in `Bodies`, monsters in `Mobs`.
#pragma once
#include <unordered_map>
#include "engine/base/ref.h"
#include "engine/draw/figure.h"

class Fighter;

/// Somebody as he is drawn. Whoever follows him for a while, an effect that waits, holds a `Ref<DrawnBody>`.
class DrawnBody {
 public:
  DrawnBody() = default;
  explicit DrawnBody(Fighter& who);
  virtual ~DrawnBody() = default;

  virtual void step(double) {}  // after each physics step
  /// Moves and poses him. `fraction`: how far this frame lies between the last physics step and the next.
  virtual void frame(double, double) {}
  virtual draw::Thing thing() = 0;     // all of him; empty while it is being read
  virtual draw::Figure* figure() = 0;  // his bones and what he wears; none while it is being read, and for who has no bones

  /// So many metres over his feet, for a man; more for who is larger.
  vec3 over(double metres) const { return at + vec3(0, float(metres * std::max(1.0, 0.8 * size)), 0); }

  vec3 at{0};       // his feet, where they are drawn
  double size = 1;  // as large as a man, or a wolf
  const Ref<Fighter> who{};  // a character; none for monsters, whom `Mobs` moves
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
