// Friends, below the group in its window.
#pragma once
#include "game/company/friends/friends.h"
#include "game/hub/screen/known.h"

class ChatBox;

class FriendsView {
 public:
  FriendsView(Screen& screen, ChatBox& chat);
  void draw(Room& room);
  void ask() const { screen.main.calls.send(SERVER, c_social{"list"}); }

 private:
  Screen& screen;
  ChatBox& chat;
  Known<s_friends> friends;
  std::string name;
};
