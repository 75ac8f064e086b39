// The page "Tabăra ta" of the Hotarnic's window: how one's camp stands, what waits in its vault, who came for it.
#pragma once
#include "game/camps/screen/hotar_page.h"

class CampEditor;

class CampPage : HotarPage {
 public:
  CampPage(Screen& screen, const Known<s_hotar>& camp, CampEditor& editor);

 private:
  void draw(Room& room);
  void draw_vault(Room& room, const s_hotar::Own& own) const;
  void draw_log(Room& room, const s_hotar::Own& own) const;
  void draw_foot(const Rect& r, double key);
  CampEditor& editor;
};
