// The Patron status, which an account holds for a time.
#pragma once

class Player;

namespace premium {
inline bool patron(const Player&) {
  // Not built yet. Nobody is a Patron.
  return false;
}
}  // namespace premium
