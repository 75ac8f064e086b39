// Where others are shown: evenly between the places that the server reported, a little later than now.
#pragma once
#include <vector>
#include "engine/base/numbers.h"

/// Its times are a steady beat that follows the average of the reports and ignores how unevenly they arrive. While some are missing,
/// or come in turn with those of a crowd, it stays so much further behind that the next one is there in time.
class Glide {
 public:
  void heard(double now, const vec3& was_at, const vec3& at);
  vec3 at(double now, const vec3& otherwise) const;
  void clear() { words.clear(); }

 private:
  struct Word {
    double time;
    vec3 at;
  };
  double behind(double now) const;

  std::vector<Word> words;  // a few, the oldest first
  double beat = 1 / 30.0;   // of the server's passes; it may leave some out
  double apart = 1 / 30.0;  // the longest time between two words lately
  double came = -1;         // the last one
  double pace = 0;          // then, metres a second
  double late = 1.5 / 30;   // seconds that it was behind then
};
