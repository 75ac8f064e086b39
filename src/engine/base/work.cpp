#include "engine/base/work.h"
#include <iterator>
#include "engine/base/clock.h"
#include "engine/base/workers.h"

/// False when nothing is left. The first part has not begun, or knows what it has done.
bool Work::take_in() {
  if (parts.empty() || !parts.front().done) {
    parts.insert(parts.begin(), std::make_move_iterator(added.begin()), std::make_move_iterator(added.end()));
    added.clear();
  }
  return !parts.empty();
}

void Work::finish() {
  while (take_in()) {
    const Part part = std::move(parts.front());
    parts.pop_front();
    if (part.count == 1) part.each(0);
    else in_parallel(part.count - part.done, [&](i64 i) { part.each(part.done + i); });
  }
}

bool Work::step(double milliseconds) {
  for (const double end = seconds_now() + milliseconds / 1000; take_in();) {
    Part& part = parts.front();
    if (part.done < part.count) part.each(part.done++);
    if (part.done >= part.count) parts.pop_front();
    if (seconds_now() >= end) return true;
  }
  return false;
}
