// What others may hear of a line.
#pragma once
#include <string>

class Player;

namespace chat_filter {
/// Empty when it must not go out; he has been told why then.
inline std::string cleaned(const Player&, std::string text) {
  // Not built yet. Hidden addresses, starred insults, and those who repeat themselves.
  return text;
}
}  // namespace chat_filter
