// Ways on foot: round what is solid, over bridges, through passes, and through deep water only where that is much shorter. It reads
// nothing that still changes, so any thread may search:
//
//   WayFinder finder(walked_land(world));
//   finder.begin(from, to);
//   while (!finder.go_on(100)) ...;      // in one go, or a little in each frame
//   finder.way                           // points from `from` to `to`; none when there is no way
#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>
#include "engine/base/numbers.h"

struct World;

/// What one walks round, seen from above. A point (x, z) is a dvec2.
class Obstacles {
 public:
  static constexpr double MARGIN = 0.45;  // kept from everything solid
  void add_box(dvec2 centre, dvec2 side, dvec2 half);  // side: the direction in which half.x lies
  void add_round(dvec2 centre, double radius);
  /// Whether one can walk straight from a to b. `leaving`: he may stand at something, as long as he walks away from it.
  bool free(dvec2 a, dvec2 b, bool leaving = false) const;
  bool free(dvec2 at) const { return free(at, at); }
  size_t size() const { return all.size(); }

 private:
  struct Shape { dvec2 centre, side, half; bool round; };
  static constexpr double SQUARE = 8;     // metres of a square in which they are filed
  static bool blocks(const Shape& s, dvec2 a, dvec2 b, bool leaving);
  void file(const Shape& s, dvec2 reach);
  std::vector<Shape> all;
  std::unordered_map<i64, std::vector<u32>> squares;
};

struct WalkedLand {
  dvec2 low, high;                             // its corners
  std::function<double(dvec2 at)> height;      // asked from any thread
  std::function<bool(dvec2 at)> open{};        // one may be there at all; without it everywhere
  double deep = -1e9;                          // where the land lies lower one swims
  Obstacles obstacles;
};
/// The whole world as its screen or server has built it: what stands there, but nobody who walks and no gate.
WalkedLand walked_land(const World& world);

class WayFinder {
 public:
  static constexpr double CELL = 4, CLIMB = 3;  // metres: side of a cell; the highest step to the next one
  static constexpr double STEEP = 0.78;         // metres that one climbs in a metre
  explicit WayFinder(WalkedLand land);

  void begin(dvec2 from, dvec2 to);
  /// Looks at so many more places; true once the search is over.
  bool go_on(int places);
  std::vector<dvec2> way;

 private:
  enum Kind : u8 { UNKNOWN, OPEN, BLOCKED, DEEP };
  struct Cell {
    float height = 0, cost = 0;
    u32 search = 0;                             // the one that reached it last
    int before = -1;                            // the cell from which
    Kind kind = UNKNOWN;
    bool done = false;
  };
  int at(dvec2 p) const;
  dvec2 middle(int cell) const;
  dvec2 place(int cell) const { return cell == first ? from : cell == last ? to : middle(cell); }
  Cell& look(int cell);                         // knows its ground from then on
  void open(int cell, int before, double cost);
  void expand();
  void follow_back();
  void smooth();
  bool clear(dvec2 a, dvec2 b);                 // straight over dry, free land
  bool climbs(dvec2 a, dvec2 b) const;          // nowhere too steep
  bool steep(dvec2 at) const;                   // nobody stands there
  dvec2 beside(dvec2 goal) const;               // the nearest free place, where something stands on it

  const WalkedLand land;
  const int columns, rows;
  std::vector<Cell> cells;
  std::vector<std::pair<double, int>> heap;     // the most promising on top
  std::vector<dvec2> corners;                   // of the way found, a point for each cell
  size_t corner = 0;                            // up to which it has been made straight
  dvec2 from{0}, to{0};
  int first = 0, last = 0;
  bool squeezes = false;                        // no way led out of the first cell: its obstacles are let be
  u32 search = 0;
};
