// Work in many pieces: a program with threads does all of it at once, on all cores; a browser does a little between two pictures.
#pragma once
#include <deque>
#include <functional>
#include "engine/base/numbers.h"

class Work {
 public:
  /// Does it once all before it is done. What a job adds itself comes right after it.
  void then(std::function<void()> job) { rows(1, [job = std::move(job)](i64) { job(); }); }
  /// Calls each(i) for 0 to count - 1, in any order and side by side.
  void rows(i64 count, std::function<void(i64)> each) { added.push_back({count, 0, std::move(each)}); }

  void finish();                   // all that is left
  bool step(double milliseconds);  // some of it; false once nothing is left

 private:
  struct Part { i64 count, done; std::function<void(i64)> each; };
  bool take_in();
  std::deque<Part> parts, added;
};
