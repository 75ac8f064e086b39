// The way out of the game. With a character in the world it asks first, then counts five seconds in which he must neither strike
// nor be struck; the server keeps the same count.
#pragma once
#include "engine/base/joined.h"
#include "engine/base/ref.h"
#include "game/ui/screen/ui.h"

class Player;
class Screen;

class QuitWindow {
 public:
  struct Reason { std::string text; double part = -1; Color color = UI::GOLD; };  // part: how full its bar is; below 0 it has none
  static constexpr size_t REASONS = 4;
  static constexpr Color VIOLET{0.74, 0.6, 1};
  static constexpr double LEAVE_S = 5;

  explicit QuitWindow(Screen& screen);

  /// The player wants to close the game.
  void ask();
  /// True while keys are for this window and not for the game.
  bool holds_keys() const { return mode == ASK || mode == STOPPED; }
  /// What he is close to finishing, in this order; the first ones are shown. Asked while he is in the world.
  enum Turn { LEVEL, TASK, CONTRACT, WANTED, TITAN, SAGA, GIFT };
  Joined<std::function<std::optional<Reason>()>> reasons;

 private:
  enum Mode { CLOSED, ASK, COUNT, STOPPED };
  void question();
  void show(Mode mode);
  void count();
  void stay();
  void try_out();
  void step(double dt);
  void draw();
  void draw_banner(const Rect& r);
  void body(Room& room);
  void clock(const Rect& r);
  void buttons(const Rect& r);

  Screen& screen;
  double tries_at;                   // seconds of the clock
  Mode mode = CLOSED;
  std::vector<Reason> rows;
  Picture banner;
  std::string stopped_by;
  double opened = 0, left = 0;       // when the window came; seconds of the count
  Ref<const Player> told_of;         // whose server program keeps the count, too
  int number = 0, chosen = 0;        // shown last; the button that the keyboard is on
  double number_since = 0;
};
