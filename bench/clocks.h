// How much a program has worked, and how much time went by.
#pragma once
#include <ctime>

/// Milliseconds on one of the system's clocks: of this thread, of all threads, or by the clock on the wall.
inline double milliseconds(clockid_t clock) {
  timespec t;
  clock_gettime(clock, &t);
  return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
}
