#include "game/ui/lang/amounts.h"
#include "engine/base/text.h"

constexpr i64 MINUTE = 60, HOUR = 3600, DAY = 86400;

std::string amounts::span(i64 s) {
  s = std::max<i64>(0, s);
  if (s < MINUTE) return phrase("%d s", s);
  if (s < HOUR) return phrase("%d:%02d", s / MINUTE, s % MINUTE);
  if (s < DAY) return phrase("%d h %02d min", s / HOUR, s % HOUR / MINUTE);
  return s < 2 * DAY ? phrase("1 zi %d h", s % DAY / HOUR) : phrase("%d zile %d h", s / DAY, s % DAY / HOUR);
}
std::string amounts::tight(i64 s) {
  s = std::max<i64>(0, s);
  return s < HOUR ? phrase("%d:%02d", s / MINUTE, s % MINUTE) : phrase("%dh %02dm", s / HOUR, s % HOUR / MINUTE);
}
std::string amounts::ago(i64 s) {
  if (s < MINUTE) return "acum";
  if (s < HOUR) return phrase("acum %d min", s / MINUTE);
  if (s < DAY) return phrase("acum %d h", s / HOUR);
  return s < 2 * DAY ? "ieri" : phrase("acum %d zile", s / DAY);
}
std::string amounts::brief(i64 n) {
  if (n < 0) return "-" + brief(-n);
  if (n < 1000) return std::to_string(n);
  const i64 unit = n < 1'000'000 ? 1000 : 1'000'000, tenths = n * 10 / unit;  // cut, so that it never promises more than there is
  const std::string whole = std::to_string(tenths / 10);
  return whole + (tenths < 100 && tenths % 10 ? phrase(",%d", tenths % 10) : "") + (unit == 1000 ? "k" : "M");
}
