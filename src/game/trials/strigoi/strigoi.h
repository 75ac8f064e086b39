// Who falls twice in one place leaves his strigoi there: his own figure, grave-grey, that walks for twenty minutes. Anybody may lay it
// to rest and is paid for it; who lays his own to rest is paid twice.
#pragma once
#include <map>
#include <set>
#include "game/hub/main.h"

/// The falls of one account that still count.
struct FallsOfOne {
  struct Fall { vec3 at; double when; };  // on the hub's clock
  std::vector<Fall> all;
  /// One more. True when he fell about there before; `room`: one may rise now, else that waits for his next fall.
  bool add(const vec3& at, double now, bool room);
};

/// Server.
class Strigoi {
 public:
  explicit Strigoi(Main& main);

 private:
  void fell(const Player& p);
  void rise(const Player& owner, const vec3& at);
  static Task<> walk(Strigoi& of, std::string account, std::string label, std::string klass, Map look, vec3 at, i64 level);
  static Task<> try_out(Strigoi& of);
  void rests(const Monster& m, Player* by, const std::string& account);

  Main& main;
  std::map<std::string, FallsOfOne> falls;  // by account, like all here
  std::set<std::string> up;

 public:
  Tasks tasks;
};
