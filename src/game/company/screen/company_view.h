// What a screen shows of playing together.
#pragma once
#include "game/company/chat/screen/chat_box.h"
#include "game/company/groups/screen/group_view.h"
#include "game/company/screen/invitations.h"
#include "game/company/screen/player_panel.h"

class CompanyView {
 public:
  explicit CompanyView(Screen& screen) : chat(screen), invitations(screen, chat), group(screen, invitations), panel(screen, *this) {}
  ChatBox chat;
  Invitations invitations;
  GroupView group;
  PlayerPanel panel;
};
