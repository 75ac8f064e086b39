#include "game/land/ways/ways.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "game/land/district/place.h"
#include "game/land/ground/world.h"
#include "game/land/passage/road.h"

namespace {
dvec2 in_frame(dvec2 p, dvec2 side) { return {dot(p, side), side.x * p.y - side.y * p.x}; }

/// Whether the way from a to b touches a box round the origin.
bool crosses(dvec2 a, dvec2 b, dvec2 half) {
  double from = 0, to = 1;
  for (int i = 0; i < 2; ++i) {
    const double way = b[i] - a[i];
    if (std::abs(way) < 1e-12) {
      if (std::abs(a[i]) > half[i]) return false;
      continue;
    }
    const double one = (-half[i] - a[i]) / way, other = (half[i] - a[i]) / way;
    from = std::max(from, std::min(one, other));
    to = std::min(to, std::max(one, other));
  }
  return from <= to;
}
i64 square_at(double x, double z) { return i64(std::floor(x)) * 65536 + i64(std::floor(z)); }
}  // namespace

// ---- what one walks round

void Obstacles::file(const Shape& s, dvec2 reach) {
  const dvec2 low = (s.centre - reach - MARGIN) / SQUARE, high = (s.centre + reach + MARGIN) / SQUARE;
  for (double x = std::floor(low.x); x <= high.x; ++x)
    for (double z = std::floor(low.y); z <= high.y; ++z) squares[square_at(x, z)].push_back(u32(all.size()));
  all.push_back(s);
}
void Obstacles::add_box(dvec2 centre, dvec2 side, dvec2 half) {
  file({centre, side, half, false}, {std::abs(side.x) * half.x + std::abs(side.y) * half.y, std::abs(side.y) * half.x + std::abs(side.x) * half.y});
}
void Obstacles::add_round(dvec2 centre, double radius) { file({centre, {1, 0}, dvec2(radius), true}, dvec2(radius)); }

bool Obstacles::blocks(const Shape& s, dvec2 a, dvec2 b, bool leaving) {
  a = in_frame(a - s.centre, s.side);
  b = in_frame(b - s.centre, s.side);
  // What is convex isn't met by who walks away from its nearest point.
  const dvec2 half = s.half + MARGIN, nearest = s.round ? dvec2(0) : clamp(a, -s.half, s.half);
  const bool touched = s.round ? length(a) < half.x : std::abs(a.x) < half.x && std::abs(a.y) < half.y;
  if (touched) {
    const bool out = s.round ? length(b) >= half.x : std::abs(b.x) >= half.x || std::abs(b.y) >= half.y;
    const bool on_top = a == nearest;
    return !leaving || !out || (!on_top && dot(b - a, a - nearest) <= 0);
  }
  if (!s.round) return crosses(a, b, half);
  const dvec2 way = b - a;
  const double t = dot(way, way) > 0 ? clamp(-dot(a, way) / dot(way, way), 0, 1) : 0;
  return length(a + way * t) < half.x;
}

bool Obstacles::free(dvec2 a, dvec2 b, bool leaving) const {
  const dvec2 low = min(a, b) / SQUARE, high = max(a, b) / SQUARE;
  for (double x = std::floor(low.x); x <= high.x; ++x)
    for (double z = std::floor(low.y); z <= high.y; ++z) {
      const auto square = squares.find(square_at(x, z));
      if (square == squares.end()) continue;
      for (const u32 i : square->second) if (blocks(all[i], a, b, leaving)) return false;
    }
  return true;
}

namespace {
struct Standing {                       // a part that is solid, from above
  dvec2 at, side{1, 0}, half;
  double low, high;
  bool round = true;
};
Standing standing(const Part& p) {
  Standing s{.at = {p.centre.x, p.centre.z}, .half = dvec2(p.half.x), .low = p.centre.y - p.half.y, .high = p.centre.y + p.half.y};
  if (p.kind == Part::CAPSULE) {
    s.half = dvec2(p.round);
    s.low = std::min(p.centre.y, p.centre.y + p.axis[0].y) - p.round;
    s.high = std::max(p.centre.y, p.centre.y + p.axis[0].y) + p.round;
  } else if (p.kind == Part::BOX) {
    const dvec2 side(p.axis[0].x, p.axis[0].z);
    s.side = side / std::max(0.01, length(side));
    s.half = {p.half.x * length(side), p.half.z};
    s.round = false;
  }
  return s;
}
/// Somebody who walks there runs into it; what he walks on, or under, is none.
bool in_the_way(const Standing& s, const WalkedLand& land) {
  constexpr double STEP = 0.3, HEAD = 1.7, NARROW = 0.4;
  const auto meets = [&](dvec2 at) { const double floor = land.height(at); return s.high > floor + STEP && s.low < floor + HEAD; };
  if (std::abs(land.height(s.at) - s.high) < STEP) return false;
  if (meets(s.at)) return true;
  const double narrow = std::min(s.half.x, s.half.y);
  const dvec2 beside = (s.half.x < s.half.y ? s.side : dvec2(-s.side.y, s.side.x)) * (narrow + 0.6);
  return narrow < NARROW && (meets(s.at + beside) || meets(s.at - beside));  // a rail at its deck's edge, over the water
}
/// Where players are held, whatever they could climb.
bool may_be_there(const Ground& ground, dvec2 p) {
  using namespace district;
  constexpr double BESIDE_ROAD = 40, BORDER = 14;
  if (passage::near(p.x, p.y, BESIDE_ROAD)) return true;
  if (p.x > passage::GATE.x && p.x < Marches::CENTER.x - Marches::HALF && std::abs(p.y) < 110) return false;
  if (Marches::contains(p.x, p.y)) return std::max(std::abs(p.x - Marches::CENTER.x), std::abs(p.y - Marches::CENTER.y)) < Marches::HALF - BORDER;
  const double aside = std::abs(p.y - BRIDGE_Z);
  if (p.x > CUT_X + 6 && p.x < BRIDGE_A + 50 && aside < BRIDGE_W + 12 + 2 * WayFinder::CELL) {
    return aside < BRIDGE_W + 12;  // nobody leaves its foot by the side
  }
  if (district::in_reach(p.x, p.y)) return aside < BRIDGE_W - 0.6;
  if (district::in_void(p.x, p.y)) return false;
  if (district::contains(p.x, p.y)) {
    const double out = std::max(std::abs(p.x - district::CENTER.x), std::abs(p.y - district::CENTER.y));
    return out < district::HALF - 26 || aside < BRIDGE_W;
  }
  return length(p) < EDGE || ground.lands.open_ground(p.x, p.y) || ground.crypt.in_cave(p.x, p.y);
}
}  // namespace

WalkedLand walked_land(const World& world) {
  const Ground& ground = world.ground;
  WalkedLand land{.low = {-1100, -880}, .high = {1420, 640}};
  land.height = [&ground](dvec2 p) { return Village::deck(p.x, p.y).value_or(ground.land_at(p.x, p.y)); };
  land.open = [&ground](dvec2 p) { return may_be_there(ground, p); };
  land.deep = WATER_Y - 0.75;
  std::vector<Solid> gates;
  for (const auto& [place, of] : world.gates) gates.insert(gates.end(), of.begin(), of.end());
  world.solids.each(WORLD, [&](const Part& p) {
    if (p.kind != Part::BOX && p.kind != Part::CYLINDER && p.kind != Part::CAPSULE) return;
    const Standing s = standing(p);
    if (s.at.x < land.low.x || s.at.x > land.high.x || s.at.y < land.low.y || s.at.y > land.high.y || !in_the_way(s, land)) return;
    if (contains(gates, p.thing)) return;
    if (s.round) land.obstacles.add_round(s.at, s.half.x);
    else land.obstacles.add_box(s.at, s.side, s.half);
  });
  return land;
}

// ---- the search

WayFinder::WayFinder(WalkedLand l)
    : land(std::move(l)), columns(int(std::ceil((land.high.x - land.low.x) / CELL))), rows(int(std::ceil((land.high.y - land.low.y) / CELL))),
      cells(size_t(columns * rows)) {}

int WayFinder::at(dvec2 p) const {
  const dvec2 place = (p - land.low) / CELL;
  return int(clamp(place.y, 0, rows - 1)) * columns + int(clamp(place.x, 0, columns - 1));
}
dvec2 WayFinder::middle(int cell) const { return land.low + (dvec2(cell % columns, cell / columns) + 0.5) * CELL; }

WayFinder::Cell& WayFinder::look(int cell) {
  Cell& c = cells[size_t(cell)];
  if (c.kind == UNKNOWN) {
    const dvec2 m = middle(cell);
    c.height = float(land.height(m));
    c.kind = !land.obstacles.free(m) || (land.open && !land.open(m)) || steep(m) ? BLOCKED : c.height < land.deep ? DEEP : OPEN;
  }
  return c;
}

dvec2 WayFinder::beside(dvec2 goal) const {
  if (land.obstacles.free(goal)) return goal;
  const double towards = std::atan2(from.y - goal.y, from.x - goal.x);
  for (const double radius : {0.75, 1.5, 2.5, 4.0, 7.0, 10.0})
    for (int i = 0; i < 16; ++i) {
      const double way = towards + i * TAU / 16;
      const dvec2 p = goal + radius * dvec2(std::cos(way), std::sin(way));
      if (land.obstacles.free(p)) return p;
    }
  return goal;
}

void WayFinder::begin(dvec2 start, dvec2 goal) {
  from = start;
  to = beside(goal);
  first = at(from);
  last = at(to);
  ++search;
  way.clear();
  corners.clear();
  heap.clear();
  squeezes = false;
  open(first, -1, 0);
}

void WayFinder::open(int cell, int before, double cost) {
  Cell& c = look(cell);
  if (c.search == search && (c.done || cost >= c.cost)) return;
  c.search = search;
  c.cost = float(cost);
  c.before = before;
  c.done = false;
  const dvec2 left(cell % columns - last % columns, cell / columns - last / columns);
  heap.push_back({-(cost + length(left) * CELL), cell});
  std::push_heap(heap.begin(), heap.end());
}

bool WayFinder::go_on(int places) {
  for (; places > 0; --places) {
    if (!corners.empty()) {
      if (corner + 1 >= corners.size()) return true;
      smooth();
    } else if (!heap.empty()) {
      expand();
    } else if (!std::exchange(squeezes, true)) {  // he stands between chairs
      ++search;
      open(first, -1, 0);
    } else {
      return true;
    }
  }
  return false;
}

void WayFinder::expand() {
  const int here = heap.front().second;
  std::pop_heap(heap.begin(), heap.end());
  heap.pop_back();
  Cell& cell = cells[size_t(here)];
  if (std::exchange(cell.done, true)) return;
  if (here == last) return follow_back();
  const int x = here % columns, z = here / columns;
  const dvec2 a = place(here);
  for (int dz = -1; dz <= 1; ++dz)
    for (int dx = -1; dx <= 1; ++dx) {
      if ((!dx && !dz) || x + dx < 0 || x + dx >= columns || z + dz < 0 || z + dz >= rows) continue;
      const int next = here + dz * columns + dx;
      const Cell& other = look(next);
      if (other.search == search && other.done) continue;
      const double factor = dx && dz ? 1.4142 : 1, step = std::abs(other.height - cell.height);
      if (next != last && (other.kind == BLOCKED || step > CLIMB * factor)) continue;
      if (!(here == first && squeezes) && !land.obstacles.free(a, place(next), here == first)) continue;
      if (next != last && !climbs(a, place(next))) continue;
      open(next, here, cell.cost + factor * CELL * (other.kind == DEEP ? 3 : 1) * (1 + 0.15 * step));
    }
}

void WayFinder::follow_back() {
  for (int cell = last; cell != -1; cell = cells[size_t(cell)].before) corners.push_back(place(cell));
  std::reverse(corners.begin(), corners.end());
  if (corners.size() == 1) corners.push_back(to);  // he stands in the goal's cell
  corner = 0;
  way = {from};
}

/// The farthest of the next points to which one can walk straight.
void WayFinder::smooth() {
  size_t next = std::min(corner + 12, corners.size() - 1);
  while (next > corner + 1 && !clear(corners[corner], corners[next])) --next;
  way.push_back(corners[next]);
  corner = next;
}

bool WayFinder::clear(dvec2 a, dvec2 b) {
  if (!land.obstacles.free(a, b, true) || !climbs(a, b)) return false;
  const int steps = int(length(b - a) / 2) + 1;
  int before = at(a);
  for (int i = 1; i <= steps; ++i) {
    const int here = at(mix(a, b, double(i) / steps));
    if (here == before) continue;
    const Cell& cell = look(here);
    if (cell.kind != OPEN || std::abs(cell.height - look(before).height) > CLIMB) return false;
    before = here;
  }
  return true;
}

bool WayFinder::climbs(dvec2 a, dvec2 b) const {
  const int steps = int(length(b - a)) + 1;
  const double most = length(b - a) / steps * STEEP;
  double before = std::max(land.height(a), land.deep);
  for (int i = 1; i <= steps; ++i) {
    const double height = std::max(land.height(mix(a, b, double(i) / steps)), land.deep);
    if (std::abs(height - before) > most) return false;
    before = height;
  }
  return true;
}
bool WayFinder::steep(dvec2 at) const {
  const auto height = [&](dvec2 p) { return std::max(land.height(p), land.deep); };
  const double here = height(at);
  const auto slope = [&](dvec2 way) {  // the gentler side's: beside an edge one stands well
    return 2 * std::min(std::abs(height(at + way) - here), std::abs(height(at - way) - here));
  };
  return length(dvec2(slope({0.5, 0}), slope({0, 0.5}))) > STEEP;
}
