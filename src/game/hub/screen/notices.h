// Lines that the server says to this player: a note at once, news one after another.
#pragma once
#include <deque>
#include <string>

class Main;
class UI;

class Notices {
 public:
  explicit Notices(Main& main);
  void show(std::string text);          // now
  void add(std::string text);           // once nothing else is shown
  void frame(double dt);
  /// `silence`: seconds since the server was last heard.
  void draw(UI& ui, double silence) const;

 private:
  std::string notice;
  double left = 0;                      // seconds
  std::deque<std::string> news;
};
