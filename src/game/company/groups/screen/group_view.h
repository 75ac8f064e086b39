// The own group: its other members on the HUD, a window to gather and to leave it, and the question to who is invited.
#pragma once
#include <string>
#include <vector>
#include "game/ui/windows/screen/windows.h"

class FriendsView;
class Invitations;
class Player;
class Screen;

class GroupView {
 public:
  GroupView(Screen& screen, Invitations& invitations, FriendsView& friends);
  bool has(i64 player) const;  // is he in the own group?

 private:
  void draw_strips() const;
  void draw_window(Room& room);
  void member(const Rect& r, const std::string& name, const Player* p, double letters) const;  // p: null where he can't be seen
  const Player* other(i64 id) const;  // null: he isn't here, or it is the player himself
  void accept(const std::string& from);

  Screen& screen;
  FriendsView& friends;
  Windows::Pane& window;
  std::vector<i64> members;
  std::vector<std::string> names;  // of all of them, also of who plays in another land
  std::string name;            // whom he is about to invite
  std::string yes_to;          // whose invitation he accepted last
  double yes_at = -99;         // on the interface's clock
};
