// Server: what people say to all, to one of them, and to the game itself.
#pragma once
#include <string>
#include <string_view>

class Commands;
class Main;
class Player;
class Realm;
struct Fellow;

class Chat {
 public:
  explicit Chat(Main& main);

 private:
  void hear(Player& p, std::string_view text);
  void say_to_all(Player& p, std::string text);
  std::string whisper(Player& p, std::string_view rest);
  void bring(const Fellow& from, const std::string& to, const std::string& text);  // a whisper, where everybody is known
  std::string look_for_group(Player& p, std::string_view text);
  std::string to_village(Player& p);

  Main& main;
  Commands& commands;
  Realm& realm;
};
