// Numbers and short words that rise from a place in the world. No two of them, and none and the own figure, lie on each other.
#pragma once
#include <deque>
#include "engine/draw/view.h"
#include "game/fight/effects/show.h"
#include "game/ui/screen/ui.h"

class Floats {
 public:
  void add(const FloatText& text);
  void step(double dt);
  /// `taken`: where something else is drawn already.
  void draw(UI& ui, const draw::View& view, std::vector<Rect> taken);
  std::vector<Rect> names;  // written over heads in the last frame: no text lies on them

 private:
  enum Channel : u8 { DAMAGE, STATUS, REWARD };
  struct Float {
    vec3 at;
    std::string text;
    Color color;
    Channel channel;
    double life, age = 0;
    vec2 offset{0};  // from where it would like to be
  };
  static Channel channel_of(const FloatText& text);
  std::deque<Float> all;
};
