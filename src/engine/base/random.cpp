#include "engine/base/random.h"
#include <random>
#include "engine/base/text.h"

static u32 from_system() { static std::random_device system; return system(); }
u64 fresh_seed() { const u64 high = from_system(); return high << 32 | from_system(); }
std::string secret_hex(size_t bytes) {
  std::string out;
  while (out.size() < bytes * 2) { const u32 x = from_system(); out += hex(&x, 4); }
  out.resize(bytes * 2);
  return out;
}
