// Where others are shown: evenly between the places that the server reported, a little later than now.
#pragma once
#include <vector>
#include "engine/base/numbers.h"

/// Its times are a steady beat that follows the average of the reports and ignores how unevenly they arrive.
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
  std::vector<Word> words;  // at most four, the oldest first
  double beat = 1 / 30.0;   // between two reports
  double came = -1;         // the last one
};
