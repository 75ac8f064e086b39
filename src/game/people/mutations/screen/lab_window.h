// Doctor Vera's lab: a body with three places, and what each family's genes would change there.
#pragma once
#include "game/people/mutations/mutations.h"
#include "game/ui/windows/screen/windows.h"

class Screen;

class LabWindow {
 public:
  explicit LabWindow(Screen& screen);

 private:
  void draw(Room& room);
  void state(Room& room, const Mutations& mine);
  void family(Room& room, int number, const Mutations::Graft& here);
  void ask(const char* word, i64 n);

  Screen& screen;
  UI& ui;
  Windows::Pane& pane;
  int place = 0;  // stays chosen
  double asked_at = -9;
};
