// The page "Atacă" of the Hotarnic's window: three camps to choose from.
#pragma once
#include "game/camps/screen/hotar_page.h"

class AttackPage : HotarPage {
 public:
  AttackPage(Screen& screen, const Known<s_hotar>& camp);

 private:
  void draw(Room& room) const;
  void draw_camp(const Rect& r, const CampChoice& c, i64 number) const;
};
