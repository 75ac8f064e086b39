// Damaged models and pictures for the loaders: no crash, no unbounded memory, a clear refusal.   loaders [seconds]
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include "engine/base/random.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"

int main(int count, char** args) {
  const double seconds = count > 1 ? std::atof(args[1]) : 4;
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(seconds);
  const ProgramFiles files;
  std::vector<std::string> models, pictures;
  for (const char* name : {"assets/items/w_iron.glb", "assets/village/v_lantern.glb", "assets/warrior.glb"}) models.push_back(files.read(name).text);
  Pixels small{9, 7, std::vector<u8>(9 * 7 * 4, 200)};
  pictures = {write_png(small), files.read("assets/world/textures/straw_arm.jpg").text.substr(0, 20000),
              "#?RADIANCE\nFORMAT=32-bit_rle_rgbe\n\n-Y 8 +X 9\n" + std::string(8 * 9 * 4, '\x80')};
  Random r(fresh_seed());
  i64 tries = 0, taken = 0;
  for (; std::chrono::steady_clock::now() < end; ++tries) {
    std::string m = models[size_t(r.whole(0, tries % 20 ? 1 : 2))];
    if (m.empty()) return std::puts("the models are missing"), 1;
    for (i64 n = r.whole(0, 6); n; --n) {
      const size_t at = size_t(r.whole(0, r.whole(0, 3) ? std::min<i64>(6000, i64(m.size()) - 1) : i64(m.size()) - 1));
      char& c = m[at];
      c = c >= '0' && c <= '9' ? char('0' + r.whole(0, 9)) : r.whole(0, 2) ? c : char(r.draw());  // other numbers keep the text whole
    }
    if (r.whole(0, 9) == 0) m.resize(size_t(r.whole(0, i64(m.size()))));
    taken += draw::read_model(m, "assets/x/damaged.glb").error.empty();

    std::string p = pictures[size_t(r.whole(0, 2))];
    for (i64 n = r.whole(0, 5); n && !p.empty(); --n) p[size_t(r.whole(0, i64(p.size()) - 1))] = char(r.draw());
    taken += bool(read_picture(p)) + bool(read_bright_picture(p));
  }
  std::printf("%lld tries, %lld of the damaged files still readable\n", static_cast<long long>(tries), static_cast<long long>(taken));
}
