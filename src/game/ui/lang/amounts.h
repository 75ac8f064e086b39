// Times and numbers in few letters, as everybody reads them: written in Romanian, translated when they are shown.
#pragma once
#include <string>
#include "engine/base/numbers.h"

namespace amounts {
std::string span(i64 seconds);   // "45 s", "2:05", "3 h 12 min", "1 zi 4 h", "2 zile 4 h"
std::string tight(i64 seconds);  // where there is little room, or it runs down: "0:45", "14:05", "3h 05m"
std::string ago(i64 seconds);    // "acum", "acum 5 min", "acum 3 h", "ieri", "acum 4 zile"
std::string brief(i64 number);   // "950", "12k", "1,2M"
}  // namespace amounts
