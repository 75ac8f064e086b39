// What a character wears loses its edge in its place: the smith mends the place, and asks for the dearest thing that was worn down there.
#pragma once
#include <functional>
#include <map>
#include <string>
#include "engine/base/joined.h"
#include "engine/base/record.h"

class Player;

struct WornDown {  // in his pockets, by slot: since that was last mended
  std::map<std::string, std::string> dearest;
  static WornDown clean(const Value& from);
  Value written() const { return to_value(dearest); }
};

/// What else of his the smith mends with it, on both roles: his herd's gear.
struct Mending {
  Joined<std::function<i64(const Player&)>> price;  // kreds
  Joined<std::function<void(Player&)>> mend;
  /// Server: true when it isn't known yet what there is to mend. Who says so calls smith::repair once it is.
  Joined<std::function<bool(Player&)>> waits;
};

namespace items {
/// What he wears there has lost a point.
void note_wear(Player& p, const std::string& slot);
/// Kreds for all places where he wears something, and for what joined Mending; the others stay as they are.
i64 mending_price(const Player& p);
i64 joined_mending(const Player& p);  // the part of it for what joined
void mend(Player& p);
}  // namespace items
