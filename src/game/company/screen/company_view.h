// What a screen shows of playing together.
#pragma once
#include "game/company/chat/screen/chat_box.h"
#include "game/company/duels/screen/duel_view.h"
#include "game/company/friends/screen/friends_view.h"
#include "game/company/groups/screen/group_view.h"
#include "game/company/guilds/screen/guild_view.h"
#include "game/company/screen/invitations.h"
#include "game/company/screen/player_panel.h"
#include "game/company/tables/screen/tables_view.h"

class CompanyView {
 public:
  explicit CompanyView(Screen& screen)
      : chat(screen), invitations(screen, chat), friends(screen, chat), group(screen, invitations, friends),
        duels(screen, invitations), guild(screen), tables(screen), panel(screen, *this) {}
  ChatBox chat;
  Invitations invitations;
  FriendsView friends;
  GroupView group;
  DuelView duels;
  GuildView guild;
  TablesView tables;
  PlayerPanel panel;
};
