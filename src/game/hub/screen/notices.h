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
  /// Lines in the middle of the screen, on a ground of their own; laid out anew only when something changes.
  struct Band {
    double letters = 16;                // their size
    double above = 8;                   // from its edge to the words
    Color fill = {0, 0, 0, 0.72};
    std::string words{};
    double room = 0;
    vec2 size{0};                       // with its ground
    Rect ground{};                      // where it stands, in HUD units
    void lay_out(UI& ui, std::string text, double free);
    void lay_within(UI& ui, const std::string& text, vec2 space, double largest);  // in smaller letters if it must be
    Rect around(vec2 middle) const { return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y}; }
    void draw(UI& ui, Color ink, Color edge) const;
    double step() const { return letters * 1.375; }  // from line to line
  };

  explicit Notices(Main& main);
  void show(std::string text);          // now
  void add(std::string text);           // once nothing else is shown
  void knows(std::string text) { known = std::move(text); }  // he has read it elsewhere: the server needn't say it once more
  std::string_view now() const { return left > 0 && !waits ? std::string_view(notice) : std::string_view(); }
  const std::string& said() const { return last_said; }  // by the server, to this player
  /// hidden: what lies over the world is read first; busy: he has no eyes for news.
  void frame(bool hidden, bool busy, double dt);
  /// So long that it lies over others: what can wait gives way until it is gone.
  bool crowded() const { return crowds && left > 0; }
  void place(Screen& screen);           // over the world, before names look for a place
  void draw(Screen& screen);            // over windows, too; a finger on it sends it away

 private:
  void find_room(Screen& screen, const std::string& words, const Rect& over);
  std::string begin(UI& ui, const std::string& words, vec2 space);
  // The notice as it may be shown. For want of other room: strip, above an open window; last, in place of the chat.
  Band wide, slim, strip{.above = 3, .fill = {0.05, 0.04, 0.03, 0.96}}, last{.fill = {0.05, 0.04, 0.03, 0.96}};
  Band quiet;                           // that the server is silent
  const Band* shown = &wide;
  std::string notice, last_said, known;
  std::string torn;                     // the whole line, while a piece of it is shown
  double left = 0;                      // seconds
  bool crowds = false, waits = false, aside = false;    // aside: a foe came near, or a thing's card, while it was shown
  bool busy = false;                    // news wait, and don't grow old
  bool light = false;                   // what is shown gives way to any other line
  struct Waiting {
    std::string text;
    bool news = false;
    std::string whole{};                // of a line that found room only for its beginning: this is the rest
    double seconds = 0;                 // while others were shown
  };
  std::deque<Waiting> news;
};
