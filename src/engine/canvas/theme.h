// How controls look. A theme is plain data; the game fills it.
#pragma once
#include "engine/canvas/canvas.h"

/// One state of something that can be pressed or written in.
struct Look {
  Box box{};
  Color ink{0.94, 0.9, 0.82};
  Color gleam = CLEAR;  // a line of light under its upper edge
  double sink = 0;      // how far its words go down
};
struct Style {
  Look rest{}, over{}, down{}, off{};
  Box focus{};           // drawn round it while the keyboard is on it
  double focus_gap = 3;  // how far outside
  Pen pen{};             // face, size and shadow of its words; the state gives their colour
  vec2 room{14, 7};      // between its edge and its words
  const Look& in(int state) const { return state == 3 ? off : state == 2 ? down : state == 1 ? over : rest; }
};
struct Theme {
  Style button, main, link, danger, line, choice;  // `main`: the one thing a window wants to be pressed; `danger`: can't be undone;
                                                   // `choice`: opens a list
  Style tab, code;                         // one of several pages; a line in even letters
  Style check;                             // a box that is ticked, beside its words
  Color tick{0.1, 0.08, 0.05};
  Box ticked{};                            // the box itself, once ticked
  Color caret = WHITE, hint = white(0.5), selection = white(0.3);  // in text lines
  Box menu{}, menu_over{}, tip{};          // lists that open, the row under the pointer, hints beside the pointer
  Pen menu_pen{}, tip_pen{};
  Box track{}, grip{}, grip_over{}, grip_down{};  // of scroll areas and sliders
  Box fill{};                              // the part of a slider up to its grip
  Pen text{};                              // plain text
  Color link_ink{1, 0.85, 0.6};            // links within texts
};
