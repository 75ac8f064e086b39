// The window in which a player spends the points of his levels on his four marks, and sees what each does for him now.
#pragma once
#include <array>
#include <string>
#include "engine/base/joined.h"
#include "game/ui/windows/screen/windows.h"

class Player;
class Screen;

class StatsWindow {
 public:
  explicit StatsWindow(Screen& screen);
  /// Further rows under the marks; what one answers is its help, while the pointer is on it.
  Joined<std::function<std::string(Room&)>> more;

 private:
  void draw(Room& room);
  /// True while the pointer is on it.
  bool draw_mark(const Rect& r, int mark);
  void ask(const char* what, i64 n);
  void add_trials();

  Screen& screen;
  Windows::Pane& pane;
  std::string title;
};
