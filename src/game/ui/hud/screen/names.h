// Names over heads: players, the people of the villages, and monsters with their life, elements and duties. What is nearer or
// matters more gets its place first; a monster's name that would lie on another one is left out.
#pragma once
#include <optional>
#include <string>
#include <vector>
#include "engine/canvas/canvas.h"

class Player;
class Screen;
struct Mob;
struct Person;

class Names {
 public:
  explicit Names(Screen& screen);

 private:
  struct Label {
    const Mob* mob;
    vec2 anchor;
    std::string caption;
    Color color;
    double size;      // of the letters
    Rect place;
    int priority;
    double distance;  // metres from the own body
  };
  void draw();
  void player(const Player& p);
  void person(const Person& p);
  std::optional<Label> label(const Mob& m) const;
  void monsters();
  void draw(const Label& l) const;
  void elements(const Label& l) const;
  void duty(const Label& l) const;
  /// Where a point of the world is on the screen; none behind the eye or farther from it than so many metres.
  std::optional<vec2> seen(const vec3& at, double reach) const;
  void line(vec2 middle, std::string_view text, double size, Color color) const;

  Screen& screen;
  std::vector<Rect> taken;  // in this frame
};
