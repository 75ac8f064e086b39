// A question of another player, which can be answered for half a minute.
#pragma once
#include <functional>
#include <string>
#include "engine/canvas/canvas.h"

class ChatBox;
struct Room;
class Screen;

class Invitations {
 public:
  Invitations(Screen& screen, const ChatBox& chat);
  /// The question has a place for the name. Nothing is asked in the name of somebody whom the player ignores; a new question takes the
  /// place of the old one.
  void ask(std::string from, const char* question, std::function<void(bool yes)> answer);
  void take_back(const char* question);  // it has its answer

 private:
  void draw();
  void draw_over(const Rect& beam);
  void buttons(Room& row);
  Screen& screen;
  const ChatBox& chat;
  std::string from, words;
  std::function<void(bool)> answer;
  double until = 0;  // on the screen's clock
  Rect place;        // that the HUD keeps free for it, in its units
};
