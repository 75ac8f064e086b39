// Things that lie on the ground: a monster's loot, first for who felled it and then for anyone, and what people throw away.
#pragma once
#include <map>
#include <string>
#include "engine/base/ref.h"
#include "engine/base/tasks.h"
#include "engine/net/calls.h"

class Main;
class Player;

struct s_drop {
  i64 id = 0;
  i64 item = 0;  // the catalogue's number; 0: it is gone
  vec3 at{0};
  static constexpr Wire wire{"s_drop", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("id", m.id); f("item", m.item, 0, 65535); f("at", m.at); }
};

/// Server. What lies here is in nobody's file, and ends with the program.
class Lying {
 public:
  static constexpr double LASTS = 90, OWNERS_TIME = 15, REACH = 2.6;  // seconds, seconds, metres
  struct Thing {
    std::string item;  // its identifier
    vec3 at{0};
    Peer owner = NOBODY;
    double until = 0;  // on the hub's clock
    Peer thrower = NOBODY;
  };

  explicit Lying(Main& main);
  /// `owner`: who alone may take it at first.
  void lay(std::string item, vec3 at, Peer owner = NOBODY, Peer thrower = NOBODY);
  /// Once his file is without it, so that nobody can take it while he still has it there.
  std::string drop(Player& p, i64 place);
  /// The nearest that he may take. The answer is why not.
  std::string take(Player& p, double reach = REACH);
  /// One of them comes to him by itself; not what he has thrown away.
  void gather(Player& p, double reach);
  void expire();
  const std::map<i64, Thing>& all() const { return things; }

  Main& main;
  Tasks tasks;

 private:
  bool may_take(const Player& p, const Thing& t) const;
  std::map<i64, Thing>::iterator nearest(const Player& p, double reach, bool thrown);
  void hand_over(Player& p, std::map<i64, Thing>::iterator thing);
  void tell_gone(i64 id);
  std::map<i64, Thing> things;
  i64 next = 1;
};
