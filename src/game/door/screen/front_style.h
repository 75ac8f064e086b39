// The look of the screens before the game: softer and rounder than its windows, on violet black.
#pragma once
#include "game/ui/screen/ui.h"

extern const Theme ENTRY;  // its controls; `main` is the gold pill

class FrontStyle {
 public:
  static constexpr Color INK{0.031, 0.027, 0.039}, PANEL{0.075, 0.066, 0.094, 0.86}, EDGE{0.913, 0.761, 0.478, 0.22};
  static constexpr Color TEXT{0.945, 0.914, 0.855}, MUTED{0.714, 0.678, 0.616}, CYAN{0.302, 0.878, 1}, GOLD{0.913, 0.761, 0.478};
  static constexpr Color GOLD_HI{0.973, 0.867, 0.647}, DARK{0.114, 0.078, 0.031}, VEIL{0.03, 0.027, 0.04}, RED{1, 0.62, 0.56};

  explicit FrontStyle(UI& ui);

  void glass(const Rect& r);                         // a panel with its corner marks
  void title(vec2 at, std::string_view words, double size = 30, Align align = LEFT, double width = -1);
  void text(vec2 at, std::string_view words, double size = 15, Color color = TEXT, Align align = LEFT, double width = -1, bool heavy = false);
  void capitals(vec2 at, std::string_view words, Color color = GOLD, double size = 11, Align align = LEFT, double width = -1);
  void rule(vec2 left, double width);
  void logo(const Rect& r);
  void name(vec2 at, double size, Align align = LEFT, double width = -1);  // the game's, in great letters
  void backdrop();                                   // round the scene in which a character is chosen

 private:
  UI& ui;
};

/// Pictures of the game that slowly follow each other, with a seal turning before them.
class FrontBackdrop {
 public:
  explicit FrontBackdrop(UI& ui);
  void draw();
  vec2 seal_at{-1};      // as parts of the width and height
  double seal_size = 0;

 private:
  void shot(i64 number, double age, double opacity);
  UI& ui;
  std::vector<Picture> shots;
  double from;
};
