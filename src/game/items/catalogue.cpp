#include "game/items/catalogue.h"
#include <algorithm>
#include "game/items/bag.h"

int slot_number(std::string_view slot) {
  const auto at = std::find(SLOTS.begin(), SLOTS.end(), slot);
  return at == SLOTS.end() ? -1 : int(at - SLOTS.begin());
}

namespace items {
int num(std::string_view) {
  // Not built yet. The catalogue: nothing has a number, so screens show nobody's things.
  return 0;
}
bool known(std::string_view id) {
  // Not built yet. The catalogue: every identifier is taken for one of its own.
  return !id.empty();
}
bool known_material(std::string_view key) {
  // Not built yet. The catalogue's materials.
  return !key.empty();
}
}  // namespace items
