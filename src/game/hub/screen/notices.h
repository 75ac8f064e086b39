// Lines that the server says to this player: a note at once, what can wait one after another, and not while he fights.
#pragma once
#include <deque>
#include <string>
#include "engine/base/joined.h"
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
    vec2 window{0};                     // letters are a little wider or narrower in another one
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
  void mention(std::string text);       // once nothing else is shown
  void add(std::string text);           // the same, of news: too many of them aren't read
  Joined<std::function<bool()>> deaf;   // while one says so, news are left out: he has other things to learn
  Joined<std::function<bool(std::string_view)>> overtaken;  // asked of a line that has waited: true leaves it out, as it is no longer so
  void knows(std::string text) { known = std::move(text); }  // he has read it elsewhere: the server needn't say it once more
  std::string_view now() const { return left > 0 && !waits ? std::string_view(notice) : std::string_view(); }
  const std::string& said() const { return last_said; }  // by the server, to this player
  /// hidden: what lies over the world is read first; busy: he has eyes for his fight alone.
  void frame(bool hidden, bool busy, double dt);
  /// So long that it lies over others: what can wait gives way until it is gone.
  bool crowded() const { return crowds && left > 0; }
  bool covers(const Rect& r) const { return crowded() && overlap(shown->ground, r); }
  void place(Screen& screen);           // over the world, before names look for a place
  void draw(Screen& screen);            // over windows, too; a finger on it sends it away

 private:
  enum Kind : u8 { LINE, CALM, NEWS };  // all but a LINE wait while he is busy
  void put(std::string text, Kind as);
  void reword(std::string text);        // what is shown
  void put_off();                       // the same: it comes again, unless he has read it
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
  bool busy = false;
  Kind kind = LINE;                     // of what is shown
  bool light = false;                   // what is shown gives way to any other line
  struct Waiting {
    std::string text;
    Kind kind = LINE;
    std::string whole{};                // of a line that found room only for its beginning: this is the rest
    bool kept = false;                  // for the end of a fight: it is neither too old then nor one too many
    double seconds = 0;                 // while others were shown
  };
  std::deque<Waiting> news;
};
