// Where a program's time goes. It costs nothing until it is switched on; for the main thread only.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

struct Profile {
  struct Row {
    std::string name;
    i64 spent;  // microseconds
  };
  static bool on;
  static void add(std::string_view name, i64 microseconds);
  static std::vector<Row> take();  // what came since the last time, in the order in which the names first came
  static const std::vector<Row>& now();  // without taking it
  static double of_frame(std::string_view name);  // milliseconds that a frame spent on it so far, in the mean
  /// A frame is over; `lasted` milliseconds. One that doesn't `count` is none of those whose spread is told.
  static void frame(double lasted, bool counts = true);
  /// One line: how long frames take, then each name's share of one in milliseconds, the dearest first. Begins anew. What the chip and the
  /// system say of themselves begins with "ENGINE" and belongs to no sum.
  static std::string report();
};

/// Adds the time until its end: `const Timed timed("snaps");`
class Timed {
 public:
  explicit Timed(const char* name);
  Timed(const Timed&) = delete;
  ~Timed();

 private:
  const char* name;
  i64 since;
};
