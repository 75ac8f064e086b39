// The Academy's terminal on the screen. The list leads; what is picked stands beside it with the one thing to do next: start its target,
// then send the flag. What the signal doesn't reach is seen through static. On a phone the picked one takes the list's place.
#pragma once
#include "game/academy/link/screen/terminal.h"
#include "game/ui/windows/screen/windows.h"

class Screen;

class AcademyWindow {
 public:
  explicit AcademyWindow(Screen& screen);
  void open_at(int terminal);                  // one of the District's
  void open_away(AcademyTerminal::Mode mode);  // by the pocket terminal, or beside the open day's hologram
  std::function<bool(const vec3& at)> at_holo;  // beside the open day's hologram, while it lasts

 private:
  bool stays() const;
  std::string title() const;
  void draw(Room& room);
  void waiting(Room& room);
  void list(Room room);
  void row(const Rect& r, const Challenge& c, int number);
  void about(Room room);
  void target(Room& in, const Challenge& c);
  void send(Room& in);
  void locked(Room& in, const Challenge& c);
  void foot(const Rect& r);
  void graph_button(const Rect& r);
  void rank(const Rect& r);
  void account(Room room);
  void tell(Room& in, const AcademyTerminal::Said& said, int lines);
  Task<> write(std::string text, std::string AcademyTerminal::*line);
  Task<> trial(std::string steps);

  Screen& screen;
  UI& ui;
  AcademyTerminal terminal;
  Windows::Pane& pane;
  i64 page = 0;
  bool detail = false, linking = false;        // on a phone: the picked one, or the account, in the list's place
  std::string shown_title;

 public:
  Tasks tasks;
};
