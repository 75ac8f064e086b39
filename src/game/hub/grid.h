// Bodies by the square in which they stand, for one step.
#pragma once
#include <algorithm>
#include <vector>
#include "engine/base/numbers.h"

/// Answers with whole cells, in the order of the cells: whoever asks tests the distance himself.
template <class T> class Grid {
 public:
  explicit Grid(double side) : side(side) {}
  void clear() { rows.clear(); }
  void add(const vec3& at, T what) { rows.push_back({key(cell(at.x, side), cell(at.z, side)), what}); }
  void finish() { std::stable_sort(rows.begin(), rows.end(), [](const Row& a, const Row& b) { return a.key < b.key; }); }

  /// Calls f for all in the cells that the square around a point touches.
  template <class F> void near(const vec3& at, double reach, F f) const {
    cells(cell(at.x - reach, side), cell(at.x + reach, side), cell(at.z - reach, side), cell(at.z + reach, side), f);
  }
  /// The same for `cells_away` cells each way around the point's own.
  template <class F> void around(const vec3& at, i64 cells_away, F f) const {
    const i64 x = cell(at.x, side), z = cell(at.z, side);
    cells(x - cells_away, x + cells_away, z - cells_away, z + cells_away, f);
  }

 private:
  struct Row {
    u64 key;
    T what;
  };
  static u64 key(i64 x, i64 z) { return u64(x + (i64(1) << 31)) << 32 | u64(z + (i64(1) << 31)); }
  static i64 column(const Row& row) { return i64(row.key >> 32) - (i64(1) << 31); }
  template <class F> void cells(i64 x0, i64 x1, i64 z0, i64 z1, F f) const {
    if (rows.empty()) return;
    x0 = std::max(x0, column(rows.front()));  // some ask for the whole world
    x1 = std::min(x1, column(rows.back()));
    for (i64 x = x0; x <= x1; ++x) {  // the cells of a column lie one after another
      auto r = std::lower_bound(rows.begin(), rows.end(), key(x, z0), [](const Row& row, u64 k) { return row.key < k; });
      for (const u64 last = key(x, z1); r != rows.end() && r->key <= last; ++r) f(r->what);
    }
  }
  double side;
  std::vector<Row> rows;
};
