// The Academy's graph covers the screen: a sky of what one has learned, to be dragged and enlarged. A node that was pressed tells about
// itself; over all of it lie the powers.
#pragma once
#include "engine/canvas/plane.h"
#include "game/academy/graph/screen/power_sheet.h"

class GraphWindow {
 public:
  explicit GraphWindow(Screen& screen);

 private:
  struct Look { Color color; double size; std::string icon; };  // of a node; its size in the graph's units

  void open();
  void take(s_graph m);                 // what the server says
  void draw(const Rect& all);
  void lay_out(const Rect& all);
  bool hear(const Touch& t);
  void sky_behind(const Rect& all) const;
  void branches() const;
  void ring() const;
  void links() const;
  void node(int n) const;
  void core(vec2 at, double r) const;
  Rect plate(int n) const;              // of its name
  void name(int n) const;
  void names() const;
  void head(const Rect& r);
  void progress(const Rect& r) const;   // of each branch
  void card(const Rect& free);
  void write(Room& room, int n) const;
  std::string branch_power(const graph::Node& n) const;
  void report();

  double age() const { return ui.seconds - since; }
  double appears(int n) const { return clamp((age() - 0.15 - 0.11 * length(graph::nodes()[size_t(n)].at)) / 0.45, 0, 1); }
  graph::Progress of(int n) const { return size_t(n) < now.state.size() ? now.state[size_t(n)] : graph::Progress(); }
  bool is_hot(int n) const { return n == chosen || n == over; }
  int told() const { return chosen >= 0 ? chosen : over; }

  Screen& screen;
  UI& ui;
  PowerSheet powers;
  s_graph now;
  std::vector<Look> looks;              // of each node
  std::vector<int> fresh;               // earned since his account looked here last, on this device
  Plane sky{.low = dvec2(-7.85), .high = dvec2(7.85)}, goal = sky;  // as it is seen now, and will be in a moment
  Rect below, beside;                   // of the graph: for what is told of it
  int chosen = -1, over = -1;           // nodes
  double since = 0;                     // it was opened
  bool answered = false;                // since then
  int reports = 0;
};
