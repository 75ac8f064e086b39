#include "game/land/jungle/giants.h"
#include "engine/base/exact.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/layers.h"

namespace {
constexpr double RISE = 6.5, ABOVE = 13;              // metres: of the ramp in a turn; of a floor over its grove's highest foot
constexpr int BOARDS = 14;                            // in a turn
constexpr double THICK = 0.32, HIGH = 9;              // of boards; of a trunk over its floor
constexpr double DECK_W = 1.6, DECK_IN = 0.4;         // a bridge's width; how far it lies on the floors
constexpr double OUT_OF_REACH = 2.2;                  // metres up
constexpr double SECTOR = TAU / Giants::SECTORS;

dvec3 way(double angle) { return {exact::cos(angle), 0, exact::sin(angle)}; }
/// Its x axis points along an angle, and rises.
dquat turned(double angle, double rise = 0) { return upright(-angle) * dquat(exact::cos(rise / 2), 0, 0, exact::sin(rise / 2)); }

/// A board from one point to another, both on the middle of its upper side.
Giants::Board laid(Giants::Board::Kind kind, dvec3 from, dvec3 to, dvec3 size) {
  const dvec3 along = to - from;
  const dquat turn = turned(exact::atan2(along.z, along.x), exact::atan2(along.y, std::sqrt(along.x * along.x + along.z * along.z)));
  return {kind, (from + to) * 0.5 - turn * dvec3(0, size.y / 2, 0), turn, size};
}
std::vector<Giants::Board> ramp(const Giants::Tree& t, int parts) {
  std::vector<Giants::Board> all;
  for (int k = 0; k < parts; ++k) {
    const dvec3 from = t.on_ramp(double(k) / parts), to = t.on_ramp(double(k + 1) / parts);
    all.push_back(laid(Giants::Board::STEP, from, to, {distance(from, to) + 0.35, THICK, Giants::RAMP_W}));
  }
  return all;
}
/// A piece of the floor, as wide as `part` of the circle.
Giants::Board ring(const Giants::Tree& t, double angle, double from, double to, double part = SECTOR) {
  const dvec3 middle = t.on_floor(angle, (from + to) / 2) - dvec3(0, THICK / 2, 0);
  return {Giants::Board::FLOOR, middle, turned(angle), {to - from, THICK, 2 * to * exact::sin(part / 2) + 0.12}};
}
}  // namespace

dvec3 Giants::Tree::on_ramp(double t) const { return dvec3(at.x, mix(foot, top, t), at.y) + way(mix(start, end, t)) * RAMP_R; }
dvec3 Giants::Tree::on_floor(double angle, double r) const { return dvec3(at.x, top, at.y) + way(angle) * r; }

void Giants::set_up(const Ground& ground) {
  dvec2 middle[2]{};
  double count[2]{}, top[2] = {-INFINITY, -INFINITY};
  for (const Place& p : TREES) middle[p.grove] += p.at, ++count[p.grove];
  for (size_t i = 0; i < trees.size(); ++i) {
    const auto& [at, grove] = TREES[i];
    Tree& t = trees[i];
    const dvec2 out = at - middle[grove] / count[grove];
    t.at = at;
    t.start = exact::atan2(out.y, out.x);
    const dvec3 foot = t.on_ramp(0);
    t.low = t.foot = ground.land_at(foot.x, foot.z);
    for (int k = 0; k < 8; ++k) {
      const dvec3 round = way(k * TAU / 8) * TRUNK_R;
      t.low = std::min(t.low, ground.land_at(at.x + round.x, at.y + round.z));
    }
    top[grove] = std::max(top[grove], t.foot + ABOVE);
  }
  for (size_t i = 0; i < trees.size(); ++i) {
    Tree& t = trees[i];
    t.top = top[TREES[i].grove];
    const double turns = (t.top - t.foot) / RISE;
    t.end = t.start + turns * TAU;
    t.boards = int(std::ceil(turns * BOARDS));
  }
}

std::vector<Giants::Board> Giants::boards(size_t tree) const {
  const Tree& t = trees[tree];
  std::vector<Board> all = ramp(t, t.boards);
  const auto rail = [&](double angle, double r, double along, double length) {
    all.push_back({Board::RAIL, t.on_floor(angle, r) + dvec3(0, 0.5, 0), turned(along), {length, 1, 0.12}});
  };
  for (int k = 0; k < SECTORS; ++k) {
    const double angle = t.end + (k + 0.5) * SECTOR;
    if (k < HOLE) all.push_back(ring(t, angle, TRUNK_R - 0.15, HOLE_R));
    else rail(angle, HOLE_R, angle + TAU / 4, 2 * HOLE_R * exact::sin(SECTOR / 2) + 0.1);
    all.push_back(ring(t, angle, HOLE_R, FLOOR_R));
  }
  const double edge = t.end + HOLE * SECTOR;
  rail(edge, (TRUNK_R + HOLE_R) / 2, edge, HOLE_R - TRUNK_R);
  return all;
}

Giants::Span Giants::bridge(size_t i) const {
  const Tree &a = trees[size_t(BRIDGES[i][0])], &b = trees[size_t(BRIDGES[i][1])];
  const dvec2 in = normal(b.at - a.at) * (FLOOR_R - DECK_IN), from = a.at + in, to = b.at - in;
  return {{from.x, a.top, from.y}, {to.x, b.top, to.y}};
}
Giants::Board Giants::deck(size_t i) const {
  const Span s = bridge(i);
  return laid(Board::DECK, s.from, s.to, {distance(s.from, s.to), 0.25, DECK_W});
}

void Giants::build(Solids& solids) const {
  constexpr int SMOOTH = 5;  // by the trunk the edges of boards, and of the floor's first piece, stand out and would hold up who leans there
  const auto put = [&](const Board& b) { solids.add_box(b.middle, b.way, b.size, WORLD); };
  for (size_t i = 0; i < trees.size(); ++i) {
    const Tree& t = trees[i];
    const double from = t.low - 1, to = t.top + HIGH;
    solids.add_cylinder({t.at.x, (from + to) / 2, t.at.y}, TRUNK_R, to - from, WORLD);
    const std::vector<Board> seen = boards(i);
    for (size_t k = size_t(t.boards) + 1; k < seen.size(); ++k) put(seen[k]);
    for (const Board& b : ramp(t, SMOOTH * t.boards)) put(b);
    for (int k = 0; k < SMOOTH; ++k) put(ring(t, t.end + (k + 0.5) * SECTOR / SMOOTH, TRUNK_R - 0.15, HOLE_R, SECTOR / SMOOTH));
  }
  for (size_t i = 0; i < std::size(BRIDGES); ++i) put(deck(i));
}

std::optional<double> Giants::floor(const dvec3& at) const {
  constexpr double UNDER = 1.5, REACH = FLOOR_R + 0.3, BESIDE = 1;
  const dvec2 p(at.x, at.z);
  if (distance(p, Lands::JUNGLE) > Lands::JUNGLE_R) return {};
  std::optional<double> found;
  const auto offer = [&](double height) { if (at.y > height - UNDER) found = std::max(height, found.value_or(height)); };
  for (const Tree& t : trees) if (distance(p, t.at) < REACH) offer(t.top);
  for (size_t i = 0; i < std::size(BRIDGES); ++i) {
    const Span s = bridge(i);
    if (const OnSegment on = on_segment(p, {s.from.x, s.from.z}, {s.to.x, s.to.z}); on.distance <= BESIDE) offer(mix(s.from.y, s.to.y, on.t));
  }
  return found;
}

bool Giants::apart(const dvec3& a, const dvec3& b, const Ground& ground) const {
  if (std::abs(a.y - b.y) < OUT_OF_REACH) return false;
  const dvec3& high = a.y > b.y ? a : b;
  if (distance(dvec2(high.x, high.z), Lands::JUNGLE) > Lands::JUNGLE_R || high.y < ground.land_at(high.x, high.z) + OUT_OF_REACH) return false;
  return floor(high) || std::any_of(trees.begin(), trees.end(), [&](const Tree& t) { return distance(dvec2(high.x, high.z), t.at) < FLOOR_R; });
}
