// The player's skills on his screen: their keys, and the bar that tells when each may be used.
#pragma once
#include <array>
#include "game/people/player/player.h"
#include "game/ui/screen/ui.h"

class Screen;
struct Event;

class SkillBar {
 public:
  explicit SkillBar(Screen& screen);
  double waits(int slot) const { return pauses[size_t(slot)].left; }  // seconds until it may be used again
  static constexpr double MARGIN = 10;  // of its ground round the slots
  /// Its ground, with room for two potions at the right end of the upper row; empty without skills.
  Rect ground() const;
  void use(int slot);  // asks the server; nothing for a slot without a skill
  const Picture& icon(int slot);

 private:
  struct Pause { double left = 0, full = 0.1; };  // seconds
  bool press(const Event& e);
  void step(double dt);
  void draw();
  int slots() const;  // that hold a skill
  void draw_slot(const Rect& r, int slot);

  Screen& screen;
  std::array<Pause, Growth::SLOTS> pauses;
  struct {
    std::string klass, path, subclass;     // whose they are
    std::array<Picture, Growth::SLOTS> of;  // an empty one for what isn't there
  } icons;
};
