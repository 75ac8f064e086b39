// Server: somebody deletes his own account, with all characters, by an order in the chat. He gives his password, and twice.
#pragma once
#include <string>
#include <string_view>
#include "engine/base/joined.h"
#include "engine/base/ref.h"
#include "engine/base/tasks.h"

class Main;
class Player;

class AccountEnd {
 public:
  explicit AccountEnd(Main& main);
  /// Why an account can't be deleted; the first reason counts.
  Joined<std::function<std::string(const Player&)>> refusals;
  Tasks tasks;

 private:
  std::string ask(Player& p, std::string_view rest);
  Task<> check(Ref<Player> p, std::string password, bool confirmed);
  Task<> end(Ref<Player> p);
  Main& main;
};
