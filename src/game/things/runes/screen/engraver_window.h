// The engraver's window: the weapon in one's hand with its rune and chip, what can be cut into it, and the hybrid that comes of both.
#pragma once
#include "game/ui/windows/screen/windows.h"

class Screen;

class EngraverWindow {
 public:
  explicit EngraverWindow(Screen& screen);

 private:
  static constexpr const char* ROLES[] = {"runes", "netrunner"};
  void draw(Room& room);
  void weapon(Room& room);
  void signs(Room& room);
  void chosen(const Rect& all);
  void hybrid(Room& room);
  void ask(const char* word, i64 n) const;
  const std::string& id() const;  // of the weapon

  Screen& screen;
  UI& ui;
  Windows::Pane& pane;
  std::string title;
  std::string_view role = ROLES[0], picked = "fo";
};
