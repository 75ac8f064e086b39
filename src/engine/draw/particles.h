// Particles: grains of light, dust, leaves, let out in a burst or a stream. They live on the processor and cost a record each.
#pragma once
#include "engine/base/random.h"
#include "engine/draw/scene.h"

namespace draw {

struct Range {
  double low = 0, high = 0;
  Range() = default;
  Range(double both) : low(both), high(both) {}
  Range(double low, double high) : low(low), high(high) {}
};

/// Up to six values over a life, in even steps.
template <class T> struct Steps {
  std::array<T, 6> all{};
  size_t count = 0;
  Steps(std::initializer_list<T> values) {
    for (const T& v : values) if (count < all.size()) all[count++] = v;
  }
  T at(double t) const {
    if (count < 2) return all[0];
    const double along = t * double(count - 1);
    const size_t i = std::min(size_t(along), count - 2);
    return between(all[i], all[i + 1], along - double(i));
  }

 private:
  static double between(double a, double b, double t) { return mix(a, b, t); }
  static Color between(const Color& a, const Color& b, double t) { return a.toward(b, t); }
};

/// What is let out, and how. Angles in degrees, as one thinks of them here.
struct Spray {
  Material material{"spark"};
  ShapePtr shape;               // none: a square of 1 m, for looks that face the eye
  int count = 20;               // alive at most, or all of a burst
  double life = 1, vary = 0;    // seconds; how much shorter a life may be, 0 to 1
  bool stream = false;          // goes on until it is stopped
  double over = 0;              // a burst leaves within this share of a life: 0 at once
  bool settled = false;         // a stream that has run for a while already

  enum From { POINT, BALL, BOX, RING } from = POINT;
  vec3 extent{0};               // BALL: radius in x; BOX: half its sides; RING about the vertical: inner, outer radius, height
  vec3 aside{0};                // how far from their place that is
  vec3 way{0, 1, 0};            // flight
  double spread = 0;            // up to so far away from it; 180: every direction
  double flat = 0;              // 1: only sideways
  Range speed = 1;              // metres a second
  vec3 pull{0};                 // metres a second, each second
  Range slowing = 0;            // speed lost each second
  double orbit = 0;             // turns a second about the vertical through its place
  double swirl = 0;             // metres a second of aimless drift

  Range size = 0.1;             // metres
  Steps<double> sizes{1};       // over a life
  Color color;
  Steps<Color> colors{Color()};
  double hue = 0;               // how far colours may differ, 0 to 1
  Range angle = 0, spin = 0;    // degrees, and degrees a second
  double stretch = 0;           // drawn out along its flight by so many times its size
  bool follows = false;         // all of them move with their place
  vec4 own{0};                  // what the look declares as `each`
};

class Emitter {
 public:
  Emitter(Scene& scene, const Spray& spray, Thing place);
  Emitter(const Emitter&) = delete;
  ~Emitter();
  bool suits(const Spray& s) const { return spray.material == s.material && spray.shape == s.shape && size_t(s.count) <= grains.capacity(); }
  void begin(const Spray& spray, Thing place);  // once more, after its last grain is gone
  void step(double dt);
  void stop() { stopped = true; }
  void rest() { drawn.show(false); }
  i64 most() const { return spray.count; }
  bool emits() const { return !stopped && drawn.shown(); }
  bool over() const { return !place || ended; }
  Thing place;  // where they come from; goes away with a burst

 private:
  struct Grain { vec3 at, speed; float age, life, size, angle, spin, slowing, seed; Color tint; };
  void birth(Grain& g, double before);
  void show();
  Scene& scene;
  Spray spray;
  Random random;
  std::vector<Grain> grains;
  Thing drawn;
  double born = 0, due = 0, time = 0;
  bool stopped = false, ended = false;
};

}  // namespace draw
