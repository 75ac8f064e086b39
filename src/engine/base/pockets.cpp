#include "engine/base/pockets.h"

size_t Pockets::next() { static size_t n = 0; return n++; }

void Keepers::load(Map& file, Pockets& pockets) const {
  for (const Row& r : rows) {
    Value v = file.take(r.key);
    if (!v.none() && !r.read(pockets, v)) file[r.key + "?"] = std::move(v);
  }
}
void Keepers::save(const Pockets& pockets, Map& file, Audience least) const {
  for (const Row& r : rows) {
    if (r.audience < least) continue;
    if (Value v = r.write(pockets); !v.none()) file[r.key] = std::move(v);
  }
}
