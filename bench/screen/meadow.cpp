// What grass costs: meadows drawn in software at each preset, with it and without, and the longest work of a frame while somebody
// runs through the Valley.   meadow [--run]
#include <cstdio>
#include "engine/base/clock.h"
#include "engine/draw/view.h"
#include "engine/window/window.h"
#include "../clocks.h"
#include "valley.h"

using namespace draw;

// Measures grass in two ways on one Valley: run() walks a long path and times only the growing of
// grass and the placing of what was added, and draw_meadows() draws whole frames at two spots,
// with grass and without, so that the difference is its price. Drawing is timed by the clock of
// the whole process, because software drawing spreads over threads, while the walk uses the clock
// of its own thread. The grass round the start is finished before the clock runs, so that what is
// timed begins with a meadow already there.
static void draw_meadows(Scene& scene, View& view, Scenery& scenery, const Ground& ground) {
  constexpr vec3 SPOTS[][2] = {{{30, 2.2f, 22}, {54, 1.2f, 36}}, {{4, 3, 122}, {24, 1, 152}}};
  each_preset([&](Preset preset, const std::string& name) {
    view.set(preset.drawn());
    view.camera.far = preset.far;
    double costs[2] = {}, triangles[2] = {};
    for (const bool grown : {true, false}) {
      // Changes the lambda's own copy of the preset and never puts it back, so the round with
      // grass must come first. Index 1 of costs and triangles is with grass, index 0 without.
      if (!grown) preset.tufts = 0;
      scenery.set(preset);
      for (const auto& spot : SPOTS) {
        view.camera.at = ground.on_ground(spot[0], spot[0].y);
        view.camera.to = ground.on_ground(spot[1], spot[1].y);
        scenery.grass->finish(view.camera.at);
        double least = 1e9;
        for (int f = 0; f < 2; ++f) {
          const double begun = milliseconds(CLOCK_PROCESS_CPUTIME_ID);
          scene.art.begin_frame();
          scenery.step(view.camera.at);
          scene.step(1.0 / 60);
          view.draw(scene);
          // Waits until all drawing is done; without it, work still queued would fall outside the
          // measurement.
          glFinish();
          // The better of two frames counts, so what only the first one has to prepare is left
          // out.
          least = std::min(least, milliseconds(CLOCK_PROCESS_CPUTIME_ID) - begun);
        }
        costs[grown] += least / std::size(SPOTS);
        triangles[grown] += double(view.spent.triangles) / 1000 / std::size(SPOTS);
      }
    }
    std::printf("%s: %.0f ms of all cores, %.0f of them for grass; %.0f thousand triangles, %.0f of them grass\n",
                name.c_str(), costs[1], costs[1] - costs[0], triangles[1], triangles[1] - triangles[0]);
  });
}

static void run(Scene& scene, Scenery& scenery, const Ground& ground) {
  constexpr dvec2 WAY[] = {{20, 20}, {-20, 60}, {4, 122}, {60, 110}, {104, 50}, {140, 0}, {74, -98}, {0, -90}, {-100, -60}, {-60, 40}};
  constexpr double SPEED = 6;
  for (const int preset : {0, 1, 2}) {
    scenery.set(Preset::of(preset));
    scenery.grass->finish(ground.on_ground(vec3(20, 0, 20)));
    double longest = 0, sum = 0;
    int frames = 0, over = 0;
    for (size_t leg = 0; leg + 1 < std::size(WAY); ++leg)
      for (double gone = 0, far = length(WAY[leg + 1] - WAY[leg]); gone < far; gone += SPEED / 60, ++frames) {
        const dvec2 at = mix(WAY[leg], WAY[leg + 1], gone / far);
        const double begun = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        scenery.grass->step(ground.on_ground({at.x, 0, at.y}));
        scene.lamps();  // what was added finds its place
        const double spent = milliseconds(CLOCK_THREAD_CPUTIME_ID) - begun;
        longest = std::max(longest, spent);
        sum += spent;
        over += spent > 1.6;
      }
    std::printf("preset %d: the longest of %d steps took %.2f ms, %d took more than 1.6; %.3f on average\n", preset, frames, longest, over, sum / frames);
  }
}

int main(int argc, char** argv) {
  // The 0 keeps a driver that the caller has already chosen.
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  // Writes out each line as it ends, also into a pipe or a file.
  std::setvbuf(stdout, nullptr, _IOLBF, 0);
  const auto window = Window::open({.title = "bench", .width = 1280, .height = 720, .sync = false});
  if (!window) return 1;
  const ProgramFiles files;
  Valley valley(files);
  run(valley.scene, valley.scenery, valley.world.ground);
  if (argc > 1 && std::string_view(argv[1]) == "--run") return 0;
  View view(valley.art, 1280, 720);
  draw_meadows(valley.scene, view, valley.scenery, valley.world.ground);
}
