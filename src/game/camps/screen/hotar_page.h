// What the pages of the Hotarnic's window have in common that show camps: they draw what the server told last, and ask it by numbers.
#pragma once
#include "game/camps/messages.h"
#include "game/hub/screen/known.h"

class HotarPage {
 public:
  enum Place { TOO_YOUNG, REPLAY, HERD, CAMP, ATTACK, BANDS, FORTRESS };  // the pages, TOO_YOUNG and REPLAY in place of all others

 protected:
  static constexpr Color SOFT = UI::MUTED.toward(WHITE, 0.2), AMBER{1, 0.72, 0.35}, BUDGET{0.85, 0.62, 0.25};

  HotarPage(Screen& screen, const Known<s_hotar>& camp) : screen(screen), ui(screen.ui), camp(camp) {}
  i64 now() const { return camp->now + i64(camp.age()); }  // by the server's clock
  void ask(const char* what, i64 n) const;
  void raid(i64 n) const;                                  // it begins, and the window makes room for it
  bool known(const Room& room) const;                      // else it says so
  void draw_state(Room& room, std::string_view words, bool open) const;
  void draw_shield(Room& room, std::string_view words) const { ui.text({room.x, room.top(16).y + 12}, words, 13, UI::BLUE); }
  static constexpr i64 minutes(i64 seconds) { return (seconds + 59) / 60; }
  /// A line of a log: red where the attacker won. What is left of it, before how long ago that was, is for buttons.
  Room draw_attack(Room& room, const std::string& words, bool broke, i64 at, double buttons) const;
  void draw_new_list(const Rect& r, double next, i64 request) const;

  Screen& screen;
  UI& ui;
  const Known<s_hotar>& camp;
};
