// Locks on things: what is locked can't be thrown away, sold, enchanted or put on the market. The best things are locked by
// themselves; a character's record holds only what differs from that. Which things are dear and which are junk stands here, too.
#pragma once
#include <map>
#include <string>
#include "engine/base/value.h"

struct Bag;

/// By whole identifiers: 1 locked, 0 unlocked by hand.
struct Locks {
  static constexpr size_t MOST = 400, LONGEST = 119;
  std::map<std::string, i64> by_hand;

  static Locks clean(const Value& from);  // from a file or a message
  Value written() const;

  bool locked(std::string_view id) const;
  bool toggle(std::string_view id);  // its new state
  /// A thing was made anew under another identifier: its lock goes with it.
  void carry(std::string_view before, std::string_view after);
};

namespace items {
bool auto_locked(std::string_view id);
bool valuable(std::string_view id);  // never sold or thrown away without asking
bool junk(const Locks& locks, std::string_view id, i64 level, std::string_view klass);
constexpr double ARM_S = 3;          // seconds in which a second click confirms
}  // namespace items
