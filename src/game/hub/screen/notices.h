// Lines that the server says to this player: a note at once, news one after another.
#pragma once
#include <deque>
#include <string>
#include "engine/canvas/canvas.h"

class Main;
class Screen;
class UI;

class Notices {
 public:
  explicit Notices(Main& main);
  void show(std::string text);          // now
  void add(std::string text);           // once nothing else is shown
  void frame(double dt);
  void draw(Screen& screen);

 private:
  struct Band {                         // laid out anew only when something changes
    std::string words;
    double room = 0, width = 0, height = 0;
    void lay_out(UI& ui, std::string text, double free);
    Rect ground(double middle) const;   // around it
    void draw(UI& ui, const Rect& ground, Color ink, Color edge) const;
  };
  Band band, quiet;
  std::string notice;
  double left = 0;                      // seconds
  std::deque<std::string> news;
};
