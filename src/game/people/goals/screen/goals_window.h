// The adventurer's journal: goals and how far each has come, companions and trades, mounts. Other features add their pages.
#pragma once
#include "game/ui/windows/screen/windows.h"

class Player;
class Screen;

class GoalsWindow {
 public:
  explicit GoalsWindow(Screen& screen);
  enum Page { OWN_GOALS, OWN_COMPANIONS, EXPEDITIONS, OWN_MOUNTS };

 private:
  void goals(Room& room) const;
  void companions(Room& room) const;
  void trades(Room& room) const;
  void mounts(Room& room) const;
  /// On a desk its list scrolls; on a phone the whole window does.
  void page(Room& room, const char* name, const std::function<void(Room&)>& draw) const;
  void ask(const char* word, i64 n) const;
  const Player& me() const;
  Screen& screen;
};
