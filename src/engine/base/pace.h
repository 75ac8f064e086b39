// How many pictures come in a second. The longest of them is left out: while it lasted something loaded, or the program slept.
//
//   if (const double a_second = pace.over(dt, 10)) judge(a_second);  // once every ten seconds
#pragma once
#include <algorithm>
#include <utility>

class Pace {
 public:
  /// Once a picture, with the seconds since the last one; 0 until there are `span` seconds of them. Then it begins anew.
  double over(double dt, double span) {
    seconds += std::min(dt, longest);
    longest = std::max(dt, longest);
    ++pictures;
    if (seconds < span) return 0;
    const Pace all = std::exchange(*this, {});
    return (all.pictures - 1) / all.seconds;
  }

 private:
  double seconds = 0, longest = 0;  // without the longest
  int pictures = 0;
};
