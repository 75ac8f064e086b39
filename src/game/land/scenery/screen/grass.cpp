#include "game/land/scenery/screen/grass.h"
#include <algorithm>
#include "engine/base/clock.h"
#include "game/land/scenery/screen/plants.h"

using namespace draw;
using namespace meadow;

static constexpr double CLOSE = 24, CLOSE_ENDS = 30;  // metres

Grass::Grass(Scene& scene, const World& world) : scene(scene), world(world), amount(Preset::of(1)) {
  for (int p = 0; p < PLANTS; ++p) shapes[size_t(p)] = shape_of(scene.art, Plant(p));
  set(amount);
}

void Grass::set(const Preset& p) {
  amount = p;
  const double from = SIDE * (p.reach - 1.2), to = SIDE * (p.reach - 0.1);
  far = Material("grass", {{"fade", vec2(float(from), float(to))}});
  far_ends = to;
  near = Material("grass", {{"fade", vec2(float(std::min(from, CLOSE)), float(std::min(to, CLOSE_ENDS)))}});
  near_ends = std::min(to, CLOSE_ENDS);
  cells.clear();
  waiting.clear();
  sowing.reset();
  growing.clear();
  at_cell = {99999, 99999};
  // Room for all of it at once, or lists and tables would grow while somebody walks.
  const int all = (2 * p.reach + 1) * (2 * p.reach + 1), room = all * p.tufts * int(sizeof(Copy) / sizeof(vec4));
  scene.art.table.give(scene.art.table.keep(room), room);
  Bed places;
  for (int i = 0; i < all * 40; ++i) places.emplace_back(scene.add());
}

void Grass::keep_off(const marches::Places& built) {
  places = &built;
  std::erase_if(cells, [](const auto& c) { return Marches::contains((double(c.first.first) + 0.5) * SIDE, (double(c.first.second) + 0.5) * SIDE); });
  at_cell = {99999, 99999};
}

void Grass::list_cells(vec3 eye) {
  const Square here(cell(eye.x, SIDE), cell(eye.z, SIDE));
  if (here == at_cell) return;
  at_cell = here;
  const auto within = [&](const Square& k) { return std::max(std::abs(k.first - here.first), std::abs(k.second - here.second)) <= amount.reach; };
  std::erase_if(cells, [&](const auto& c) { return !within(c.first); });
  if (sowing && !within(sowing->cell)) {
    sowing.reset();
    growing.clear();
  }
  std::vector<Square> list;
  for (i64 j = -amount.reach; j <= amount.reach; ++j)
    for (i64 i = -amount.reach; i <= amount.reach; ++i)
      if (const Square k(here.first + i, here.second + j); !cells.contains(k) && !(sowing && sowing->cell == k)) list.push_back(k);
  std::sort(list.begin(), list.end(), [&](const auto& a, const auto& b) {
    const auto away = [&](const auto& k) { return (k.first - here.first) * (k.first - here.first) + (k.second - here.second) * (k.second - here.second); };
    return std::pair(away(a), a) < std::pair(away(b), b);
  });
  waiting.assign(list.begin(), list.end());
}

bool Grass::plant() {
  while (planted < 2 * int(sowing->grown.size())) {
    const size_t kind = size_t(planted) / 2;
    const bool close = planted++ % 2;
    std::vector<Copy> copies;
    for (const auto& [number, copy] : sowing->grown[kind])
      if ((number >= sowing->count / 2) == close) copies.push_back(copy);
    if (copies.empty()) continue;
    Piece& batch = growing.emplace_back(scene.add(shapes[kind / Sowing::QUARTERS], close ? near : far));
    batch.copies(copies);
    batch.range(0, close ? near_ends : far_ends);
    return true;
  }
  return false;
}

void Grass::step(vec3 eye, double budget) {
  const double until = seconds_now() + budget;
  list_cells(eye);
  while (seconds_now() < until) {
    if (!sowing) {
      if (waiting.empty()) return;
      sowing = std::make_unique<Sowing>(world.ground, places, waiting.front(), amount.tufts);
      planted = 0;
      waiting.pop_front();
    } else if (!sowing->go_on() && !plant()) {
      cells[sowing->cell] = std::move(growing);  // also when nothing grows there: it is known then
      growing.clear();
      sowing.reset();
    }
  }
}
