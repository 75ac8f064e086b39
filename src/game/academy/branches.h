// The six branches of the Academy's challenges. Their numbers are stored and sent.
#pragma once
#include <string_view>
#include "engine/base/numbers.h"

namespace academy {
struct Branch {
  const char* key;
  const char* name;
  const char* categories;  // as the platform calls them; a space between two
  Color color;
  double angle;            // in the graph: degrees from straight up, clockwise
};
inline constexpr Branch BRANCHES[] = {
    {"web", "Web", "web", {1, 0.68, 0.28}, 0},
    {"crypto", "Crypto", "crypto cryptography", {0.31, 0.85, 1}, 60},
    {"net", "Rețele", "network networking net retele", {0.36, 0.95, 0.65}, 120},
    {"for", "Forensics", "forensics dfir", {0.71, 0.55, 1}, 180},
    {"osint", "OSINT", "osint", {1, 0.88, 0.4}, 240},
    {"rev", "Reverse", "reverse rev reversing pwn binary", {1, 0.42, 0.24}, 300},
};
inline constexpr int BRANCH_COUNT = std::size(BRANCHES);
/// Of a challenge, in any letter case; -1: it counts toward none.
int branch_of(std::string_view category);
}  // namespace academy
