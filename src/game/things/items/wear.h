// What a character wears loses its edge in its place: the smith mends the place, and asks for the dearest thing that was worn down there.
#pragma once
#include <map>
#include <string>
#include "engine/base/record.h"

class Player;

struct WornDown {  // in his pockets, by slot: since that was last mended
  std::map<std::string, std::string> dearest;
  static WornDown clean(const Value& from);
  Value written() const { return to_value(dearest); }
};

namespace items {
/// What he wears there has lost a point.
void note_wear(Player& p, const std::string& slot);
/// Kreds for all places where he wears something; the others stay as they are.
i64 mending_price(const Player& p);
void mend(Player& p);
}  // namespace items
