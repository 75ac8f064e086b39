// What follows every character without a report: the streak behind his blade, sparks of a fast one, and the images that a skill leaves
// behind him.
#pragma once
#include <deque>
#include "game/fight/effects/screen/stage.h"

class Blades {
 public:
  explicit Blades(Stage& on) : on(on) {}
  void step(double dt);  // before the effects' own turn
  /// From the guard to a little past the point, in the world; none for who has neither weapon nor hand.
  struct Edge { vec3 base, tip; };
  std::optional<Edge> edge(DrawnBody& who) const;

 private:
  struct Sample { Edge blade; double time; vec3 pivot; };
  struct Streak {
    Ref<DrawnBody> of;
    std::vector<Sample> samples{};  // oldest first
    Color color{};
    draw::Piece sparks{};
    double image_in = 0;  // seconds
    double clip = 0;      // how far his move was
  };
  void leave_images(Streak& s, DrawnBody& who, const std::string& move, double dt);
  void strike(Streak& s, DrawnBody& who, const std::string& move, double dt);
  void draw(const Streak& s);
  Streak& streak(DrawnBody& of);

  Stage& on;
  std::vector<std::unique_ptr<Streak>> all;
};
