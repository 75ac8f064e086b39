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
std::string date_text(const Date& d) { return fill("%04d-%02d-%02d %02d:%02d:%02d", d.year, d.month, d.day, d.hour, d.minute, d.second); }
std::string date_for_file(const Date& d) { return fill("%04d-%02d-%02dT%02d-%02d-%02d", d.year, d.month, d.day, d.hour, d.minute, d.second); }
