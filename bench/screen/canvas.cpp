// What the interface costs the processor in a frame, without the drawing of pixels.
#include <filesystem>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/ui/screen/ui.h"

struct Best {
  double least = 1e9, sum = 0;
  int count = 0;
  void add(double ms) {
    least = std::min(least, ms);
    sum += ms;
    ++count;
  }
};
static void tell(const char* what, const Best& b) { say("%-58s %.3f ms at best, %.3f on average", what, b.least, b.sum / b.count); }
template <class F> static double timed(F f) {
  const i64 from = microseconds();
  f();
  return double(microseconds() - from) / 1000;
}

int main() {
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const auto window = Window::open({"bench", 1280, 720});
  if (!window) return 1;
  const ProgramFiles files;
  Store store(std::filesystem::temp_directory_path() / "ulmaro-bench");
  SettingsFile settings(store, "settings.cfg");
  const Arguments arguments{"--lang=en"};
  UI ui(*window, files, settings, arguments);
  Canvas& c = ui.canvas;
  c.dry = true;
  constexpr int FRAMES = 300, FIRST = 30;  // until then new glyphs are drawn

  Best made, sent;
  for (int f = 0; f < FRAMES; ++f) {
    c.begin({1280, 720});
    const double draw = timed([&] {
      for (int i = 0; i < 500; ++i) {
        const double x = i % 25 * 51, y = i / 25 * 36, t = (i * 7 + f * 3) % 100 / 100.0;
        c.box({x + t * 4, y, 40 + t * 8, 30}, {.fill = {t, 0.2, 1 - t}, .lower = {0.1, t, 0.2}, .edge = UI::GOLD, .line = 1, .radius = 4 + t * 4});
        char words[32];
        std::snprintf(words, sizeof words, "Viață %d / %d", (i * 37 + f * 11) % 9000, 9000 + i);
        c.text({x + t * 4, y + 20}, words, {.size = 12, .color = {1, t, 0.7}});
      }
    });
    const double send = timed([&] { c.end(); });
    if (f >= FIRST) {
      made.add(draw);
      sent.add(send);
    }
  }
  tell("500 boxes and 500 texts, all changing", made);
  tell(phrase("sending their %d marks in %d call", c.count(), c.calls).c_str(), sent);

  // A table as large as the game's: 1500 whole texts, 900 with places.
  Map table;
  for (int i = 0; i < 1500; ++i) table.add(phrase("Cuvântul cu numărul scris %x", i * 7919), phrase("The word written %x", i));
  for (int i = 0; i < 900; ++i) table.add(phrase("Povestea %x din %%d capitole, spusă de %%s", i * 7919), phrase("Tale %x of %%d chapters, told by %%s", i));
  for (const char* word : {"Viață", "Apărare", "Lup bătrân", "Nivel %d"}) table.add(word, phrase("%s'", word));
  ui.L.load(table);
  Best hud, fresh;
  for (int f = 0; f < FRAMES; ++f) {
    c.begin({1280, 720});
    const double all = timed([&] {
      for (int i = 0; i < 300; ++i) {
        const vec2 at(i % 10 * 128, 20 + i / 10 * 23);
        if (i % 2) ui.text(at, i % 4 == 1 ? "Lup bătrân" : "Apărare", 12);
        else ui.text(at, phrase("Nivel %d  ·  Viață %d / %d", i % 90, (i * 37 + f * 11) % 9000, 9000 + i), 12);
      }
    });
    if (f >= FIRST) hud.add(all);
  }
  tell("300 texts translated and drawn, half of them composed", hud);
  for (int f = 0; f < 40; ++f)
    fresh.add(timed([&] {
      for (int i = 0; i < 100; ++i) ui.L.t(phrase("Povestea %x din 12 capitole, spusă de Ileana%x", i % 900 * 7919, f * 100 + i));
    }));
  tell("100 texts never seen before", fresh);
}
