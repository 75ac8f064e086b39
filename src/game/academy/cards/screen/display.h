// The display of Root's device: a canvas on which text is typed sign after sign. Long texts scroll.
#pragma once
#include <string>
#include <vector>
#include "game/ui/screen/ui.h"

class CrtDisplay {
 public:
  static constexpr double WIDE = 680, HIGH = 640;
  static constexpr Color CYAN{0.45, 0.9, 1}, GREEN{0.45, 1, 0.6}, RED{1, 0.35, 0.3}, AMBER{1, 0.72, 0.35};
  enum Mode : u8 { IDLE, READ, TEXT, FLASH };

  explicit CrtDisplay(UI& ui) : ui(ui) {}
  void idle(size_t cards);
  void read();
  /// The first line is its title; `data`: these lines, from .. until, are what is to be deciphered.
  void text(std::vector<std::string> lines, Color color, size_t data_from = 0, size_t data_until = 0);
  void flash(std::string word, Color color);   // then the last text comes back as it stood
  void scroll(double by) { down = clamp(down + by, 0, most); }
  void draw(Canvas& canvas, double clock);
  /// Whether it looks otherwise than a moment ago.
  bool moves(double clock) const { return mode == IDLE || mode == FLASH || clock - page.since < 6; }

 private:
  struct Line { std::string text; bool data = false; };
  struct Page { std::vector<Line> lines; Color color = CYAN; double since = -1; };
  std::vector<Line> wrapped(double size) const;
  void draw_idle(Canvas& canvas, double clock) const;
  void draw_read(Canvas& canvas, double clock) const;
  void draw_text(Canvas& canvas, double clock);
  double smallest() const { return ui.fingers() ? 22 : 14; }

  UI& ui;
  Mode mode = IDLE;
  Page page;
  std::string word;                            // that flashes
  Color word_color = RED;
  double flashed = -9, down = 0, most = 0;
  size_t cards = 0;
};
