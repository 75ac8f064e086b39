// Server: up to five characters who hunt together, on whichever programs they play. The leading program keeps the groups, the
// others hold copies.
#pragma once
#include <map>
#include <string>
#include <vector>
#include "game/hub/realm/book.h"

class Groups {
 public:
  static constexpr size_t MOST = 5;
  explicit Groups(Main& main);
  i64 of(const std::string& key) const;  // a character's; 0: none

 private:
  struct Group {
    std::vector<std::string> members;  // keys of characters, in the order in which they joined; the first leads
    std::map<std::string, std::string> names;  // by these keys
    static void fields(auto& r, auto&& f) { f("members", r.members, MOST); f("names", r.names); }
  };
  struct Table {
    std::map<i64, Group> groups;       // by their numbers
    static void fields(auto& r, auto&& f) { f("groups", r.groups); }
  };
  struct Invitation {
    Fellow host;
    std::string guest;                 // his key
    double until;                      // on the hub's clock
  };
  void invite(const Fellow& who, const std::string& name);
  /// `from`: whose invitation it is; the newest one when that is empty.
  void answer(const Fellow& who, const std::string& from, bool yes);
  void join(const Fellow& who, const Fellow& host);
  void leave(const Fellow& who);
  void miss_all();                       // those that there were when the program ended
  void changed();
  void apply(const Player* without = nullptr);  // to those who play here, and their screens; but for him who is leaving
  void put(Player& p, i64 number, const Group& group, const std::vector<i64>& here);
  void hint_channel(const Fellow& who, const Fellow& other) const;

  Main& main;
  Realm& realm;
  Book<Table> book;
  Table& table = book.now;
  i64 next = 1;
  std::vector<Invitation> invitations;  // the newest last
};
