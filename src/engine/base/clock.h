// What time it is.
#pragma once
#include <string>
#include "engine/base/numbers.h"

i64 microseconds();  // since the program began; never goes back
inline double seconds_now() { return double(microseconds()) / 1e6; }
i64 unix_seconds();

struct Date { int year, month, day, hour, minute, second, weekday; };  // weekday: 0 is Sunday
Date local_date(i64 unix);
Date utc_date(i64 unix);
Date romanian_date(i64 unix);  // by which the game's days turn, wherever a server stands
i64 unix_of(const Date& utc);
std::string date_text(const Date& d);    // 2026-12-31 14:05:09
std::string date_for_file(const Date& d);  // 2026-12-31T14-05-09
inline std::string local_now() { return date_text(local_date(unix_seconds())); }
