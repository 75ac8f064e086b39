#include "engine/physics/solids.h"
#include <tuple>
#include "engine/base/contains.h"
#include "engine/base/exact.h"
#include "engine/physics/mover.h"

namespace {

struct Ground {
  Solid name;
  double x, z, spacing;
  int columns, rows;
  std::vector<float> heights;
};

/// A box, or the wedge in it.
Part boxed(Part::Kind kind, dvec3 centre, const dquat& turn, dvec3 size) {
  return {.kind = kind, .centre = centre, .axis = {turn * dvec3(1, 0, 0), turn * dvec3(0, 1, 0), turn * dvec3(0, 0, 1)}, .half = size / 2.0};
}
}  // namespace

struct Solids::Entry {  // of a part in a cell of the grid
  float low[3], high[3];
  Layers layers;
  const Part* part;

  /// One order for the same things, whoever was added first: it decides the last bit of a movement.
  bool operator<(const Entry& o) const {
    if (low[0] != o.low[0]) return low[0] < o.low[0];
    const Part &a = *part, &b = *o.part;
    return std::tie(low[1], low[2], high[0], high[1], high[2], a.kind, a.centre.x, a.centre.y, a.centre.z,
                    a.axis[0].x, a.axis[0].y, a.axis[0].z, a.axis[1].x, a.axis[1].y, a.axis[1].z) <
           std::tie(o.low[1], o.low[2], o.high[0], o.high[1], o.high[2], b.kind, b.centre.x, b.centre.y, b.centre.z,
                    b.axis[0].x, b.axis[0].y, b.axis[0].z, b.axis[1].x, b.axis[1].y, b.axis[1].z);
  }
};

struct Solids::Thing {
  Solid name{};
  u32 lives = 0;  // how many things had this place
  Layers layers = 0;
  bool on = true;
  std::vector<Part> parts;
  std::optional<Ground> ground;
  Entry entry(const Part& part) const;
};

/// Square cells on the ground plane, 32 km wide in all; what lies beyond belongs to the cells at the rim. Blocks of cells are
/// made when something comes there.
class Solids::Grid {
 public:
  static constexpr double SIZE = 8;
  static constexpr int BLOCK = 32, BLOCKS = 128, CELLS = BLOCK * BLOCKS;

  static int cell(double at) {  // what is no number belongs to the first
    const double c = at / SIZE + CELLS / 2;
    return c > 0 ? c < CELLS - 1 ? int(c) : CELLS - 1 : 0;
  }
  std::vector<Entry>& operator()(int x, int z) {
    auto& block = blocks[z / BLOCK * BLOCKS + x / BLOCK];
    if (!block) block = std::make_unique<Block>();
    return (*block)[z % BLOCK * BLOCK + x % BLOCK];
  }
  const std::vector<Entry>* find(int x, int z) const {
    const auto& block = blocks[z / BLOCK * BLOCKS + x / BLOCK];
    return block ? &(*block)[z % BLOCK * BLOCK + x % BLOCK] : nullptr;
  }
  template <class F> void each_cell(const Entry& e, F visit) {
    const int x1 = cell(e.high[0]), z1 = cell(e.high[2]);
    for (int z = cell(e.low[2]); z <= z1; ++z)
      for (int x = cell(e.low[0]); x <= x1; ++x) visit((*this)(x, z));
  }

 private:
  using Block = std::array<std::vector<Entry>, BLOCK * BLOCK>;
  std::vector<std::unique_ptr<Block>> blocks{BLOCKS * BLOCKS};
};

Solids::Solids() : grid(std::make_unique<Grid>()) {}
Solids::~Solids() = default;

// ---- what stands

Solids::Thing* Solids::find(Solid thing) const {
  const size_t place = size_t(u32(thing)) - 1;
  return place < things.size() && things[place]->name == thing ? things[place].get() : nullptr;
}

Solid Solids::add(std::vector<Part> parts, Layers layers) {
  if (free.empty()) {
    things.push_back(std::make_unique<Thing>());
    free.push_back(u32(things.size()));
  }
  const u32 place = free.back();
  free.pop_back();
  Thing& thing = *things[place - 1];
  thing.name = Solid(u64(thing.lives++) << 32 | place);
  thing.layers = layers;
  thing.parts = std::move(parts);
  for (Part& p : thing.parts) p.thing = thing.name;
  put(thing);
  return thing.name;
}

Solids::Entry Solids::Thing::entry(const Part& p) const {
  dvec3 low = p.centre, high = p.centre;
  switch (p.kind) {
    case Part::BOX:
    case Part::WEDGE: {
      const dvec3 reach = abs(p.axis[0]) * p.half.x + abs(p.axis[1]) * p.half.y + abs(p.axis[2]) * p.half.z;
      low -= reach;
      high += reach;
      break;
    }
    case Part::CYLINDER:
      low -= p.half;
      high += p.half;
      break;
    case Part::CAPSULE:
    case Part::TRIANGLE:  // a capsule's second axis is zero
      low += min(dvec3(0), min(p.axis[0], p.axis[1])) - p.round;
      high += max(dvec3(0), max(p.axis[0], p.axis[1])) + p.round;
      break;
    case Part::GROUND:
      high += p.half;
      break;
  }
  Entry e{{}, {}, layers, &p};
  for (int k = 0; k < 3; ++k) {  // a little larger, for the rounding
    e.low[k] = float(low[k] - 0.001);
    e.high[k] = float(high[k] + 0.001);
  }
  return e;
}

void Solids::put(Thing& thing) {
  if (!thing.on) return;
  for (const Part& p : thing.parts) {
    const Entry e = thing.entry(p);
    grid->each_cell(e, [&](std::vector<Entry>& cell) { cell.insert(std::upper_bound(cell.begin(), cell.end(), e), e); });
  }
}
void Solids::take(Thing& thing) {
  if (!thing.on) return;
  for (const Part& p : thing.parts)
    grid->each_cell(thing.entry(p), [&](std::vector<Entry>& cell) {
      cell.erase(std::find_if(cell.begin(), cell.end(), [&](const Entry& e) { return e.part == &p; }));
    });
}

Solid Solids::add_ground(double x, double z, double spacing, int columns, std::vector<float> heights, Layers layers) {
  const int rows = int(heights.size()) / columns;
  float low = INFINITY, high = -INFINITY;
  for (float h : heights)
    if (h == h) { low = std::min(low, h); high = std::max(high, h); }
  const Solid name = add({}, layers);
  Thing& thing = *find(name);
  thing.ground = Ground{name, x, z, spacing, columns, rows, std::move(heights)};
  const dvec3 size((columns - 1) * spacing, double(high) - low, (rows - 1) * spacing);
  if (low <= high) thing.parts = {{.kind = Part::GROUND, .thing = name, .centre = {x, low, z}, .half = size}};
  put(thing);
  return name;
}
Solid Solids::add_box(dvec3 centre, dquat turn, dvec3 size, Layers layers) {
  return add({boxed(Part::BOX, centre, turn, size)}, layers);
}
Solid Solids::add_wedge(dvec3 centre, dquat turn, dvec3 size, Layers layers) {
  return add({boxed(Part::WEDGE, centre, turn, size)}, layers);
}
Solid Solids::add_cylinder(dvec3 centre, double radius, double height, Layers layers) {
  return add({{.kind = Part::CYLINDER, .centre = centre, .half = {radius, height / 2, radius}}}, layers);
}
Solid Solids::add_capsule(dvec3 from, dvec3 to, double radius, Layers layers) {
  return add({{.kind = Part::CAPSULE, .centre = from, .axis = {to - from}, .round = radius}}, layers);
}
Solid Solids::add_sphere(dvec3 centre, double radius, Layers layers) { return add_capsule(centre, centre, radius, layers); }
Solid Solids::add_mesh(const std::vector<dvec3>& corners, Layers layers) {
  std::vector<Part> parts;
  for (size_t i = 0; i + 2 < corners.size(); i += 3) {
    const dvec3 u = corners[i + 1] - corners[i], v = corners[i + 2] - corners[i];
    const dvec3 dots(dot(u, u), dot(u, v), dot(v, v));
    if (dots.x * dots.z - sqr(dots.y) > 1e-8 * dots.x * dots.z)  // or it is no more than a line
      parts.push_back({.kind = Part::TRIANGLE, .centre = corners[i], .axis = {u, v}, .half = dots});
  }
  return add(std::move(parts), layers);
}

void Solids::remove(Solid name) {
  Thing* thing = find(name);
  if (!thing) return;
  take(*thing);
  *thing = Thing{.lives = thing->lives};
  free.push_back(u32(name));
}
void Solids::move(Solid name, dvec3 by) {
  Thing* thing = find(name);
  if (!thing || thing->ground) return;
  take(*thing);
  for (Part& p : thing->parts) p.centre += by;
  put(*thing);
}
bool Solids::is_on(Solid name) const {
  const Thing* thing = find(name);
  return thing && thing->on;
}
void Solids::enable(Solid name, bool on) {
  Thing* thing = find(name);
  if (!thing || thing->on == on) return;
  take(*thing);
  thing->on = on;
  put(*thing);
}
bool Solids::has(Solid name) const { return find(name); }
size_t Solids::size() const { return things.size() - free.size(); }
void Solids::each(Layers layers, const std::function<void(const Part&)>& visit) const {
  for (const auto& thing : things)
    if (thing->on && (thing->layers & layers))
      for (const Part& p : thing->parts) visit(p);
}

void Solids::join(Body& body, Layers layers) {
  body.self = add_capsule({0, 0, 0}, {0, std::max(0.0, body.height - 2 * body.radius), 0}, body.radius, layers);
  bring(body);
}
void Solids::bring(const Body& body) {
  if (const Thing* thing = find(body.self)) move(body.self, body.position + dvec3(0, body.radius, 0) - thing->parts[0].centre);
}

dquat upright(double facing) { return {exact::cos(facing / 2), 0, exact::sin(facing / 2), 0}; }

// ---- questions

void Mover::look(const Solids& solids, dvec3 from, dvec3 to, Layers layers, std::span<const Solid> except) {
  using Grid = Solids::Grid;
  low = from;
  high = to;
  around.clear();
  ground.clear();
  const dvec3 foot = (from + to) / 2.0;
  from -= gap;
  to += dvec3(gap, gap + length, gap);

  /// The nearest point of its box tells enough of most things.
  const auto add = [&](const Part* part, dvec3 low, dvec3 high) {
    low.y -= length;
    const dvec3 way = foot - glm::clamp(foot, low, high);
    const double apart = glm::length(way);
    if (apart > 0) around.push_back({part, way / apart, dot(way, foot) / apart - apart});
    else around.push_back({part});
  };

  thread_local std::vector<const Ground*> grounds;
  grounds.clear();
  const int x0 = Grid::cell(from.x), x1 = Grid::cell(to.x), z0 = Grid::cell(from.z), z1 = Grid::cell(to.z);
  for (int z = z0; z <= z1; ++z)
    for (int x = x0; x <= x1; ++x) {
      const std::vector<Solids::Entry>* cell = solids.grid->find(x, z);
      if (!cell) continue;
      for (const Solids::Entry& e : *cell) {
        if (e.low[0] > to.x) break;  // they stand in this order
        if (!(e.layers & layers) || e.low[1] > to.y || e.low[2] > to.z || e.high[0] < from.x || e.high[1] < from.y || e.high[2] < from.z) continue;
        // Of the cells that hold the part, only the first counts.
        if (x != std::max(x0, Grid::cell(e.low[0])) || z != std::max(z0, Grid::cell(e.low[2]))) continue;
        if (contains(except, e.part->thing)) continue;
        if (e.part->kind == Part::GROUND) {
          grounds.push_back(&*solids.find(e.part->thing)->ground);
          continue;
        }
        add(e.part, {e.low[0], e.low[1], e.low[2]}, {e.high[0], e.high[1], e.high[2]});
      }
    }

  for (const Ground* g : grounds) {
    const auto square = [&](double at, int count) { return at > 0 ? int(std::min(at / g->spacing, count - 2.0)) : 0; };
    const double size = g->spacing;
    const int z_end = square(to.z - g->z, g->rows), x_begin = square(from.x - g->x, g->columns), x_end = square(to.x - g->x, g->columns);
    for (int z = square(from.z - g->z, g->rows); z <= z_end; ++z)
      for (int x = x_begin; x <= x_end; ++x) {
        const float* h = &g->heights[size_t(z) * g->columns + x];
        const double h00 = h[0], h10 = h[1], h01 = h[g->columns], h11 = h[g->columns + 1];
        if (std::min({h00, h10, h01, h11}) > to.y || std::max({h00, h10, h01, h11}) < from.y || std::isnan(h00 + h10 + h01 + h11)) continue;
        // Two triangles, cut from corner 10 to corner 01.
        const double x0 = g->x + x * size, z0 = g->z + z * size;
        const auto triangle = [&](dvec3 corner, double side, double hx, double hz) {
          const dvec3 u(side, hx - corner.y, 0), v(0, hz - corner.y, side);
          ground.push_back({Part::GROUND, g->name, corner, {u, v}, dvec3(dot(u, u), dot(u, v), dot(v, v))});
        };
        if (from.x + from.z < x0 + z0 + size) triangle({x0, h00, z0}, size, h10, h01);
        if (to.x + to.z > x0 + z0 + size) triangle({x0 + size, h11, z0 + size}, -size, h01, h10);
      }
  }
  for (const Part& p : ground) add(&p, p.centre + min(min(p.axis[0], p.axis[1]), dvec3(0)), p.centre + max(max(p.axis[0], p.axis[1]), dvec3(0)));
}

Hit Solids::sweep(dvec3 from, dvec3 to, double radius, Layers layers, std::span<const Solid> except) const {
  thread_local Mover mover;
  mover.touch = mover.gap = radius;
  const double distance = length(to - from);
  const int pieces = 1 + int(std::min(1e6, distance / 4));
  const dvec3 way = (to - from) / double(pieces);
  for (int i = 0; i < pieces; ++i) {
    const dvec3 start = from + way * double(i), end = start + way;
    mover.look(*this, min(start, end) - TINY, max(start, end) + TINY, layers, except);
    const Mover::Stop stop = mover.sweep(start, way);
    if (stop.part) return {stop.part->thing, distance * (i + stop.t) / pieces, start + way * stop.t - stop.normal * radius, stop.normal};
  }
  return {};
}

Hit Solids::ray(dvec3 from, dvec3 to, Layers layers, std::span<const Solid> except) const {
  constexpr double THIN = 1e-4;  // a sphere too small to matter, and from its touch straight on
  Hit hit = sweep(from, to, THIN, layers, except);
  if (hit.distance > 0) {
    const dvec3 way = normalize(to - from);
    hit.distance += THIN / std::max(0.01, -dot(way, hit.normal));
    hit.point = from + way * hit.distance;
  }
  return hit;
}

std::vector<Solid> Solids::overlap(dvec3 centre, double radius, Layers layers, std::span<const Solid> except) const {
  thread_local Mover mover;
  mover.gap = radius;
  mover.look(*this, centre, centre, layers, except);
  std::vector<Solid> found;
  for (Mover::Neighbour& other : mover.around)
    if (mover.measure(other, centre) <= radius) found.push_back(other.part->thing);
  std::sort(found.begin(), found.end());
  found.erase(std::unique(found.begin(), found.end()), found.end());
  return found;
}
