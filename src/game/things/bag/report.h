// What a player's screen is told of all that he owns and how far he has come.
#pragma once
#include <map>
#include <string>
#include <vector>
#include "engine/base/tasks.h"
#include "engine/net/calls.h"
#include "engine/base/ref.h"

class Main;
class Player;

/// The screen takes it in place of what it had.
struct s_inv {
  std::vector<std::string> inv;              // a text for each place, empty or not
  std::map<std::string, std::string> equip;  // by slot, also what he hides
  Map more;                                  // everything else, by the names of his file; of what is long only what has changed
  static constexpr Wire wire{"s_inv", TO_SCREEN};
  static void fields(auto& m, auto&& f) { f("inv", m.inv, 96, 200); f("equip", m.equip, 6, 200); f("more", m.more, 64); }
};

/// Server: something of his changed, or his screen may be wrong about it. He is told at the end of this tick, once.
void tell_bag(Player& p);

/// Server: who is to be told.
class BagReports {
 public:
  explicit BagReports(Main& main);
  void add(Player& p);
  void send();

 private:
  Main& main;
  std::vector<Ref<Player>> due;
};
