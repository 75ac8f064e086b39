// How long the graphics chip works at a picture, where its driver tells. The answer comes some pictures later, and nobody waits for it.
#pragma once
#include <array>
#include "engine/base/numbers.h"

namespace draw {

class ChipClock {
 public:
  ChipClock() = default;
  ChipClock(const ChipClock&) = delete;
  ~ChipClock();
  void begin();
  void end();
  double ms = -1;  // of the newest picture that is known; below 0: nobody tells

 private:
  void hear();
  static constexpr size_t MOST = 5;  // pictures that may be on their way
  std::array<u32, MOST> asked{};
  size_t next = 0, waiting = 0;
  bool begun = false;
};

}  // namespace draw
