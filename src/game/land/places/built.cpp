#include "game/land/places/built.h"

std::vector<Solid> Built::raise(Solids& solids, std::span<const Built> rows, Layers layers) {
  std::vector<Solid> made;
  for (const Built& b : rows) {
    const dvec3 middle = b.foot + dvec3(0, b.size.y / 2, 0);
    if (b.body == BOX) made.push_back(solids.add_box(middle, upright(b.turn), b.size, layers));
    if (b.body == ROUND) made.push_back(solids.add_cylinder(middle, b.size.x / 2, b.size.y, layers));
  }
  return made;
}
