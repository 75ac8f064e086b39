// Server: how guilds are founded, led and left, and their wars. The leading program decides and writes; the others ask it.
#pragma once
#include "game/company/guilds/messages.h"
#include "game/hub/each_player.h"
#include "game/people/guilds/guilds.h"

class Council {
 public:
  static constexpr size_t MOST = 50;
  static constexpr i64 LEVEL = 15, KREDS = 20'000;
  enum Rank : i64 { MEMBER, OFFICER, LEADER };
  explicit Council(Main& main);
  Main& main;

  /// Three letters for a guild that was given none: the first of its words, or of its only one.
  static std::string tag_of(std::string_view name);

 private:
  struct Invitation { std::string guest, guild_name; i64 guild; double until; };
  struct Call { i64 by, to; double until; };  // to a war

  void hear(Player& p, const c_guild& m);
  void found(Player& p, const std::string& name);
  static Task<> settle(Council& c, Ref<Player> p);      // the guild that he has paid for: it stands, or he has his kreds back
  void look_for_shares();
  static Task<> take_share(Council& c, Ref<Player> p);

  // ---- on the leading program
  static Task<> reply(Council& c, Value text, Realm::Reply reply);  // once the disk has what it tells of
  void answer(const Fellow& who, const std::string& what, const std::string& arg);
  std::string create(const Fellow& who, std::string_view arg);  // why not; empty: it stands
  std::string invite(const Fellow& who, const std::string& name);
  void join(const Fellow& who);
  std::string act(const Fellow& who, const std::string& what, const std::string& key);  // kick, promote
  void split(const Fellow& who);
  i64 shared(const std::string& key, i64 had);
  void leave(const std::string& key);
  std::string call_to_war(const Fellow& who, std::string tag);
  void kill(i64 by, i64 of);
  s_guild::War war_of(i64 guild) const;  // as its members see it
  void end_wars();
  void learn_levels();
  s_guild seen(i64 guild) const;         // the same for all of its members
  s_guild told(const std::string& key, s_guild seen) const;  // for him
  s_guild told(const std::string& key) const { return told(key, seen(guilds.of(key))); }
  void tell_all(i64 guild) const;
  Guild* own(const std::string& key);

  Realm& realm;
  Guilds& guilds;
  std::vector<Invitation> invitations;
  std::vector<Call> calls;
  PostedEach<s_guild_tags> tags;

 public:
  Tasks tasks;
};
