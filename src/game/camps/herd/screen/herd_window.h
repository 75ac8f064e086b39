// What the Hotarnic keeps for a player: the window "hotarnic". Its pages belong to several features (`windows->page("hotarnic", ...)`);
// this one shows the herd, and each of its monsters.
#pragma once
#include "game/camps/herd/screen/beast_view.h"
#include "game/camps/messages.h"
#include "game/hub/screen/known.h"
#include "game/ui/windows/screen/windows.h"

class HerdWindow {
 public:
  explicit HerdWindow(Screen& screen);
  Known<s_hotar> camp;

 private:
  const Herd& herd() const;
  std::set<i64> busy() const;  // those who stand in his camp or at a gate
  void ask(const char* what, i64 n) const;
  void draw(Room& room);
  void draw_ahead(Room& room) const;
  void draw_empty(Room& room) const;
  void draw_card(const Rect& r, const Caught& c);
  Screen& screen;
  BeastView beast;
  i64 shown = 0;  // the monster that is looked at; 0: all
  double drawn_at = 0;
};
