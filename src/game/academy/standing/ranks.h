// Server: the ranks over people's heads, as every screen of this program knows them.
#pragma once
#include <map>
#include "engine/net/peers.h"

class Main;
class Player;

class Ranks {
 public:
  explicit Ranks(Main& main);

 private:
  void look(Player& p);  // whether his is another one now
  Main& main;
  std::map<i64, std::string> labels;
};
