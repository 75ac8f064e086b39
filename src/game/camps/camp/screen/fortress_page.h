// The page "Cetate" of the Hotarnic's window: one's own three gates, who came to them, and the fortresses of others.
#pragma once
#include "game/camps/screen/hotar_page.h"

class CampEditor;

class FortressPage : HotarPage {
 public:
  FortressPage(Screen& screen, const Known<s_hotar>& camp, CampEditor& editor);

 private:
  void draw(Room& room);
  void draw_closed(Room& room) const;
  void draw_gates(Room& room);
  void draw_gate(const Rect& r, i64 number);
  void draw_trial(Room& room) const;
  void draw_log(Room& room) const;
  void draw_targets(Room& room) const;
  bool ready() const;  // it may be tried
  CampEditor& editor;
};
