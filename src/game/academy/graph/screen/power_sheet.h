// The powers over the graph: what each does, which are in slots, and at a terminal the way to change that. The server decides; this shows
// its last answer.
#pragma once
#include "game/academy/graph/messages.h"
#include "game/ui/screen/ui.h"

class Screen;

class PowerSheet {
 public:
  explicit PowerSheet(Screen& screen);
  void draw(const Rect& r, const s_graph::Powers& now);
  bool shown = false;
  void shut() { shown = false, picked = nullptr; }

  // ---- what it says of them
  struct Action {
    const char* words;
    bool can;             // by what this screen knows; the server is asked in any case, and says why not
    std::string why_not;
    const char* verb;     // for c_power
  };
  static Action action(const s_graph::Powers& now, const graph::Power& p);
  static std::string state(const s_graph::Powers& now, const graph::Power& p);
  static std::string status(i64 solved, i64 listed, i64 level);
  static std::string jump(i64 left);

 private:
  void head(const Rect& r, const s_graph::Powers& now);
  void branch(const Rect& r, const s_graph::Powers& now, int number);
  void chip(const Rect& r, const s_graph::Powers& now, const graph::Power& p);
  void foot(Room& room, const s_graph::Powers& now);

  Screen& screen;
  UI& ui;
  const graph::Power* picked = nullptr;
};
