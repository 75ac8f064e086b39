#include "engine/base/clock.h"
#include <chrono>
#include <ctime>
#include "engine/base/text.h"

static const auto BEGIN = std::chrono::steady_clock::now();
i64 microseconds() { return std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now() - BEGIN).count(); }
i64 unix_seconds() { return i64(std::time(nullptr)); }

static Date date_of(const std::tm& t) { return {t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour, t.tm_min, t.tm_sec, t.tm_wday}; }
Date local_date(i64 unix) { const std::time_t t = unix; std::tm out{}; localtime_r(&t, &out); return date_of(out); }
Date utc_date(i64 unix) { const std::time_t t = unix; std::tm out{}; gmtime_r(&t, &out); return date_of(out); }
i64 unix_of(const Date& d) {
  std::tm t{};
  t.tm_year = d.year - 1900, t.tm_mon = d.month - 1, t.tm_mday = d.day, t.tm_hour = d.hour, t.tm_min = d.minute, t.tm_sec = d.second;
  return i64(timegm(&t));
}
/// One in the morning of UTC on the last Sunday of a month with 31 days.
static i64 last_sunday(int year, int month) {
  const i64 end = unix_of({year, month, 31, 1, 0, 0, 0});
  return end - utc_date(end).weekday * 86400;
}
Date romanian_date(i64 unix) {
  const int year = utc_date(unix).year;
  const bool summer = unix >= last_sunday(year, 3) && unix < last_sunday(year, 10);
  return utc_date(unix + (summer ? 3 : 2) * 3600);
}
std::string date_text(const Date& d) { return phrase("%04d-%02d-%02d %02d:%02d:%02d", d.year, d.month, d.day, d.hour, d.minute, d.second); }
std::string date_for_file(const Date& d) { return phrase("%04d-%02d-%02dT%02d-%02d-%02d", d.year, d.month, d.day, d.hour, d.minute, d.second); }
