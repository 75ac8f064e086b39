#include "engine/net/peers.h"
#include <atomic>
#include "engine/base/random.h"

Peer new_peer() {
  // A count, stirred by steps that can each be undone: so two counts never give the same number.
  constexpr u32 ALL = (1u << 31) - 1;
  static const u64 secret = fresh_seed();
  static std::atomic<u32> count = 0;
  for (;;) {
    u32 x = (count++ + u32(secret)) & ALL;
    for (int i = 0; i < 3; ++i) {
      x = (x * (u32(secret >> (8 + 8 * i)) | 1)) & ALL;
      x ^= x >> 15;
    }
    if (x > SERVER) return x;
  }
}
