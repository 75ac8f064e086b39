// The guild on its members' screens: its window, and tags over heads.
#pragma once
#include "game/company/guilds/messages.h"
#include "game/hub/screen/known.h"
#include "game/ui/windows/screen/windows.h"

class GuildView {
 public:
  explicit GuildView(Screen& screen);
  const s_guild* own() const { return guild && guild->id ? &*guild : nullptr; }  // null: none
  double age() const { return guild.age(); }                                     // seconds since it was told

 private:
  void fit();                  // smaller for who has no guild
  void draw(Room& room);
  void draw_none(Room& room);
  void draw_head(const Rect& r) const;
  void draw_members(Room& room);
  void draw_foot(const Rect& r);
  void draw_member(const Rect& r, const s_guild::Member& m);
  void draw_forts(Room& room);
  bool shares() const { return guild->rank == 2 && guild->bank > 0; }
  void ask(const char* what, std::string arg = {});
  Screen& screen;
  Windows::Pane& window;
  int page = 0;                      // of a narrow one: its members, or the forts
  Known<s_guild> guild;
  Known<s_guild_tags> tags;
  std::string name, tag, guest, chosen;  // what he writes; whose row is open
};
