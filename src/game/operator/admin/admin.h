// Server: those who keep the place decent. Their orders are commands of the chat; what they may do, and how, stands with each one.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/ref.h"
#include "game/operator/admin/sanctions.h"

class Main;
class Player;
class Realm;

class Admin {
 public:
  explicit Admin(Main& main);
  const std::string& damaged() const { return sanctions.damaged(); }
  void step(double dt);

  bool is_admin(const Player& p) const;
  /// `what`: "ban" or "mute"; minutes below 0: for good, 0 lifts it. `by`: an account, or who else gives it.
  Task<bool> sanction(std::string account, std::string what, i64 minutes, std::string why, std::string by);
  /// Prints a line and writes it down.
  void log(const std::string& line, const char* file = "admin.log");

  Sanctions sanctions;

 private:
  static Task<> hush(Admin& a, std::string account, i64 minutes);  // who insults others again and again
  using Words = std::vector<std::string_view>;
  using Order = std::string (Admin::*)(Player& by, const Words& words);
  void add_order(const char* word, const char* form, const char* does, Order order);

  std::string report(Player& p, std::string_view rest);
  // Orders of administrators: each gives its answer.
  std::string who(Player& by, const Words& words);
  std::string kick(Player& by, const Words& words);
  std::string ban(Player& by, const Words& words);
  std::string ban_address(Player& by, const Words& words);
  std::string unban(Player& by, const Words& words);
  std::string mute(Player& by, const Words& words);
  std::string unmute(Player& by, const Words& words);
  std::string go_to(Player& by, const Words& words);
  std::string bring(Player& by, const Words& words);
  std::string announce(Player& by, const Words& words);
  std::string password(Player& by, const Words& words);

  Task<> give(Ref<Player> by, std::string whom, std::function<void(Sanction&)> how, std::string done);
  Task<> set_password(Ref<Player> by, std::string account, std::string password);
  Player* here(std::string_view name) const;      // by the name over his head or his account's
  std::string not_here(std::string_view name) const;
  std::string account_of(std::string_view name) const;
  std::string banned_why(const Player& p) const;  // by his account or his address
  void look();                                    // who is banned goes
  void put_out(Player& p, const std::string& why);

  Main& main;
  Realm& realm;
  double next_look = 0;  // seconds until then

 public:
  Tasks tasks;
};
