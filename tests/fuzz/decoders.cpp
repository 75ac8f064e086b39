// Random and cut-off bytes for every decoder: no crash, no unbounded memory, a clear refusal.   decoders [seconds]
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include "engine/base/pockets.h"
#include "engine/base/random.h"

namespace {
Value random_value(Random& r, int depth) {
  const i64 kind = r.whole(0, depth > 4 ? 5 : 8);
  switch (kind) {
    case 0: return {};
    case 1: return r.whole(0, 1) == 1;
    case 2: return i64(u64(r.draw()) << r.whole(0, 32));
    case 3: return r.real(-1e9, 1e9);
    case 4: return std::string(size_t(r.whole(0, 40)), char(r.whole(32, 126)));
    case 5: return vec3(1, 2, 3);
    default: {
      List l;
      Map m;
      for (i64 n = r.whole(0, 6); n; --n) {
        l.push_back(random_value(r, depth + 1));
        m[std::to_string(r.whole(0, 9))] = random_value(r, depth + 1);
      }
      if (kind == 6) return l;
      return m;
    }
  }
}
void damage(Random& r, Bytes& b) {
  for (i64 n = r.whole(0, 4); n && !b.empty(); --n) b[size_t(r.whole(0, i64(b.size()) - 1))] = u8(r.draw());
  if (r.whole(0, 3) == 0) b.resize(size_t(r.whole(0, i64(b.size()))));
}
}  // namespace

int main(int count, char** args) {
  const double seconds = count > 1 ? std::atof(args[1]) : 4;
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  Random r(fresh_seed());
  i64 tries = 0, taken = 0;
  for (; std::chrono::steady_clock::now() < end; ++tries) {
    const Value v = random_value(r, 0);
    Packer p;
    p.put(v);
    damage(r, p.bytes);
    Value back;
    if (Unpacker(p.bytes).take(back)) ++taken;

    const std::string text = to_json(v, tries % 2);
    Bytes b(text.begin(), text.end());
    damage(r, b);
    if (auto json = from_json({reinterpret_cast<const char*>(b.data()), b.size()})) {
      ++taken;
      if (from_json(to_json(*json)) != json) { std::puts("JSON changed on its way"); return 1; }
    }
  }
  std::printf("%lld tries, %lld of the damaged texts and packets still readable\n", static_cast<long long>(tries), static_cast<long long>(taken));
}
