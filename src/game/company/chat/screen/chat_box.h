// What people say, in the lower left corner, and the line in which the player answers them. Letters typed there are never keys of
// the game.
#pragma once
#include <deque>
#include <string>
#include <vector>
#include "game/hub/commands/commands.h"

class Screen;
struct Rect;

class ChatBox {
 public:
  explicit ChatBox(Screen& screen);

  /// Opens the line with this in it, the caret at its end.
  void write(std::string text = {});
  /// Says a line as if he had entered it. The server hears one a second; what is said faster waits its turn.
  void send(std::string_view line);
  /// Whether the player wants to hear nothing of somebody, however he is named in a line: "[STR] Ana", "Ana · caută grup".
  bool ignores(std::string_view who) const;

 private:
  struct Line {
    std::string who, text;
    double age = 0;                  // seconds
    std::string shown{};
    double width = 0, letters = 0, height = 0;  // the height that it takes in this width, with letters of this size
    bool english = false;
  };
  struct Said {
    std::string text;
    i64 number;                           // grows with each
    double at;                            // the clock when he entered it
    i64 as = 0;                           // his body's number on the program that was told last
  };
  void add(std::string who, std::string text);
  void speak();                           // what the server hasn't heard yet
  bool own_order(std::string_view line);  // those that need no server
  void ignore(std::string_view name, bool on);

  void draw();
  void draw_lines(Rect room, bool hangs);
  std::string words(const Line& l) const;
  void draw_input(const Rect& r);
  bool seeks_order() const { return open && typed.starts_with('/'); }
  void draw_commands();                   // what fits to the one that he is writing

  Screen& screen;
  std::deque<Line> lines;                 // the newest last
  std::deque<Said> unheard;               // the newest last
  i64 said = 0;                           // how many there were
  double heard_at = -9;                   // the clock when the server had heard the last one
  std::string typed, last_whisper;
  bool open = false, was_focused = false;
  std::vector<std::string> ignored;       // in small letters
  std::vector<s_commands::Row> commands;
};
