// The window that greets who comes into the game on a new day: the gift he was given, and the days to come.
#pragma once
#include "game/things/rewards/gifts.h"
#include "game/ui/windows/screen/windows.h"

class Screen;

class DailyWindow {
 public:
  explicit DailyWindow(Screen& screen);

 private:
  static constexpr double QUIET = 8, RESTS = 3;  // seconds without anything to look at; in which he neither walks nor fights
  struct Line {
    std::string text;
    Color color;
  };
  std::vector<Line> lines(const Gift& gift) const;
  bool quiet();
  void open();
  void draw(Room& room);
  void draw_first(const Gift& gift, vec2 at, double clear);  // a picture of its first thing
  void draw_day(const Rect& place, int day);

  Screen& screen;
  Windows::Pane& pane;
  s_daily told;
  bool due = false;      // it came, and waits for the world to be shown
  double opened_at = 0, came_at = 0, busy_at = -QUIET, moved_at = -RESTS;  // on the interface's clock
  int columns = gifts::DAYS;
};
