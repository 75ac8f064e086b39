// Damaged fonts and sounds: one clear line in the log, and the game goes on.   letters_and_sounds [seconds]
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/canvas/canvas.h"
#include "engine/files/program.h"
#include "engine/sound/sound.h"
#include "engine/window/window.h"

int main(int count, char** args) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);
  setenv("ALSOFT_DRIVERS", "null", 1);
  const auto end = std::chrono::steady_clock::now() + std::chrono::duration<double>(count > 1 ? std::atof(args[1]) : 4);
  static const Window* window = Window::open({"fuzz", 64, 64}).release();  // it stays: an unloaded graphics driver would look as if it leaked
  if (!window) return 1;
  const ProgramFiles files;
  const std::string font = files.read("ui/fonts/Cinzel.ttf").text;
  std::string sound;
  for (const char* name : {"assets/sfx/forge/anvil_0.ogg", "assets/music/vale.ogg"}) if (sound.empty()) sound = files.read(name).text.substr(0, 40000);
  const auto folder = std::filesystem::temp_directory_path() / phrase("ulmaro-fuzz-%d", i64(fresh_seed() % 1000000));
  Random r(fresh_seed());
  i64 tries = 0;
  for (; std::chrono::steady_clock::now() < end; ++tries) {
    const auto damage = [&](std::string bytes) {
      for (i64 n = r.whole(1, 30); n && !bytes.empty(); --n) {
        const i64 last = i64(bytes.size()) - 1;
        bytes[size_t(r.whole(0, r.whole(0, 1) ? std::min<i64>(600, last) : last))] = char(r.draw());
      }
      if (r.whole(0, 5) == 0) bytes.resize(size_t(r.whole(0, i64(bytes.size()))));
      return bytes;
    };
    write_whole(folder / "a.ttf", damage(font));
    write_whole(folder / "a.ogg", damage(sound));
    const ProgramFiles damaged(folder);
    Letters letters(damaged, {{{"a.ttf"}}});
    letters.warm(BODY, r.real(1, 80), r.whole(0, 1) * 2.0, "Țară și vânt 0123 ★");
    letters.width(BODY, 20, "Înțeleptul își știe țara");
    Sound s(damaged);
    s.play(s.load("a.ogg"));
    s.music({"a.ogg"});
    for (int i = 0; i < 30; ++i) s.step(0.1);
  }
  std::filesystem::remove_all(folder);
  say("%d damaged fonts and sounds", tries);
}
