#include "engine/canvas/taken.h"

void Taken::begin(vec2 size) {
  all.clear();
  columns = std::max(1, int(size.x / CELL) + 1);
  rows = std::max(1, int(size.y / CELL) + 1);
  grid.resize(std::max(grid.size(), size_t(columns * rows)));
  for (auto& cell : grid) cell.clear();
}

Taken::Cells Taken::cells(const Rect& r) const {  // what lies outside counts to the cells at the edge
  const auto cell = [](float at, int count) { return std::clamp(int(std::floor(at / CELL)), 0, count - 1); };
  return {cell(r.x, columns), cell(r.y, rows), cell(r.right(), columns), cell(r.bottom(), rows)};
}

void Taken::add(const Rect& r) {
  if (all.size() > 0xffff) return;
  const Cells c = cells(r);
  for (int y = c.top; y <= c.bottom; ++y)
    for (int x = c.left; x <= c.right; ++x) grid[size_t(y * columns + x)].push_back(u16(all.size()));
  all.push_back(r);
}

bool Taken::free(const Rect& r, double apart) const {
  const Rect wide = r.in(-apart);
  const Cells c = cells(wide);
  for (int y = c.top; y <= c.bottom; ++y)
    for (int x = c.left; x <= c.right; ++x)
      for (const u16 n : grid[size_t(y * columns + x)]) {
        const Rect& t = all[n];
        if (wide.x < t.right() && t.x < wide.right() && wide.y < t.bottom() && t.y < wide.bottom()) return false;
      }
  return true;
}
