// Numbers and short words that rise from a place in the world. Each stays near whom it tells of; none lies on another, on a name, on a
// panel or on the own figure. What finds no place there isn't shown.
// The own fight comes first: what others do is smaller and takes what is left.
#pragma once
#include <deque>
#include "engine/canvas/canvas.h"
#include "game/fight/effects/show.h"

class Screen;

class Floats {
 public:
  void add(const FloatText& text);
  void step(double dt);
  void draw(Screen& screen);
  /// Draws all digits that a fight shows, so that none has to be made in it.
  static void warm(Screen& screen);

 private:
  enum Channel : u8 { DAMAGE, STATUS, REWARD };
  struct Float {
    vec3 at;
    std::string text;
    Color color;
    Channel channel;
    double life, age = 0;
    vec2 offset{0};            // from where it would like to be
    std::string shown{};       // in the player's language
    double width = 0, height = 0, k = 1;  // k: how much smaller, by how far it is from the own fight
  };
  static Channel channel_of(const FloatText& text);
  static void measure(Screen& screen, Float& f);
  static void draw(Screen& screen, Float& f, const Rect& area);
  static vec2 drift(const Float& f);
  std::deque<Float> all;
};
