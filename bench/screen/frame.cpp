// What a frame costs the processor, the drawing of pixels left out: 3,000 still things of 40 kinds, 100 people in clothes, 2,000
// particles from 30 emitters, and a canvas whose 500 boxes and 500 texts all change.   SDL_VIDEODRIVER=offscreen frame [frames]
// With --steps it draws in earnest instead, at each step of quality; with --valley it looks at the village square, with --city
// down Cybercity's avenue, in which 40 people run, with --district over the Kernel Gate's plaza.
#include <cstdio>
#include <new>
#include "engine/base/text.h"
#include "engine/canvas/canvas.h"
#include "engine/draw/figure.h"
#include "engine/draw/particles.h"
#include "engine/draw/view.h"
#include "engine/files/program.h"
#include "engine/window/window.h"
#include "../clocks.h"
#include "../memory.h"
#include "valley.h"

/// A place of the land: what its lists and calls cost, and a whole picture at each preset.
static int look_at_valley(const ProgramFiles& files, std::string_view place) {
  using namespace draw;
  Valley valley(files);
  Art& art = valley.art;
  Scene& scene = valley.scene;
  Scenery& scenery = valley.scenery;
  View view(art, 1280, 720);
  view.camera.at = {-9, 3.2f, 15}, view.camera.to = {4, 1.8f, -6};
  std::vector<std::unique_ptr<Figure>> people;
  if (place == "--district") view.camera.at = {-756, 18.2f, -336}, view.camera.to = {-760.6f, 33, -400};
  if (place == "--city") {
    view.camera.at = {-118, 19, -316}, view.camera.to = {-140, 22, -372};
    const ModelPtr hero = art.model("assets/warrior.glb");
    for (int i = 0; i < 40; ++i) {
      const ModelPtr worn = art.model(phrase("assets/outfits/%s.glb", std::array{"set_red", "set_c_hacker", "set_m_cyber_actor", "set_nw"}[size_t(i % 4)]));
      people.push_back(std::make_unique<Figure>(scene, hero, false));
      for (const Model::Part& p : worn->parts) people.back()->wear(worn, p.name);
      people.back()->thing.place(vec3(-128 + i % 8 * 2, 16, -326 - i / 8 * 5));
      people.back()->play("run", 0);
      people.back()->seek(i * 0.05);
    }
  }
  each_preset([&](const Preset& preset, const std::string& name) {
    view.set(preset.drawn());
    view.camera.far = preset.far;
    scenery.set(preset);
    scenery.light->hour(17);
    scenery.grass->finish(view.camera.at);
    double best = 1e9, least = 1e9, wall = 1e9;
    for (const bool dry : {false, true}) {
      scene.dry = dry;
      for (int f = 0; f < (dry ? 200 : 3); ++f) {
        const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID), all = milliseconds(CLOCK_PROCESS_CPUTIME_ID), begun = milliseconds(CLOCK_MONOTONIC);
        art.begin_frame();
        for (auto& p : people) p->advance(1.0 / 60);
        scenery.step(view.camera.at, 1.0 / 60);
        scene.step(1.0 / 60);
        view.draw(scene);
        if (dry) {
          best = std::min(best, milliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
          continue;
        }
        glFinish();
        least = std::min(least, milliseconds(CLOCK_PROCESS_CPUTIME_ID) - all);
        wall = std::min(wall, milliseconds(CLOCK_MONOTONIC) - begun);
      }
    }
    std::printf("%s: %.2f ms of the processor without pixels; drawn in software %.0f ms of all cores, %.0f by the clock; %lld draws, %lld thousand triangles\n",
                name.c_str(), best, least, wall, (long long)view.spent.draws, (long long)view.spent.triangles / 1000);
  });
  scene.dry = true;
  const auto without = [&](const char* what, auto change) {
    Quality q = Preset::of(2).drawn();
    change(q);
    view.set(q);
    for (int f = 0; f < 2; ++f) {
      art.begin_frame();
      scene.step(1.0 / 60);
      view.draw(scene);
    }
    std::printf("%-40s %6lld draws, %5lld thousand triangles, %5lld of them for shadows\n", what, (long long)view.spent.draws,
                (long long)view.spent.triangles / 1000, (long long)view.spent.shadow_triangles / 1000);
  };
  scenery.set(Preset::of(2));
  scenery.grass->finish(view.camera.at);
  without("as it is", [](Quality&) {});
  without("--nobatch: things drawn one by one", [](Quality& q) { q.joined = false; });
  without("--fullshadow: whole forms throw shadows", [](Quality& q) { q.light_shadows = false; });
  without("--nolodtiers: whole forms afar", [](Quality& q) { q.levels = false; });
  without("none of them", [](Quality& q) { q.joined = q.light_shadows = q.levels = false; });
  if (scenery.district) {
    const auto frame = [&] {
      double best = 1e9;
      for (int f = 0; f < 400; ++f) {
        const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
        art.begin_frame();
        scenery.step(view.camera.at, 1.0 / 60);
        scene.step(1.0 / 60);
        view.draw(scene);
        best = std::min(best, milliseconds(CLOCK_THREAD_CPUTIME_ID) - start);
      }
      return best;
    };
    const double all = frame();
    scenery.district.reset();
    std::printf("District 77 itself, its lights, words and cubes: %.2f ms of the processor a frame\n", all - frame());
  }
  const Art::Memory m = art.memory();
  std::printf("on the chip: %lld MB of pictures, %lld of triangles, %lld of records\n", (long long)m.pictures >> 20, (long long)m.triangles >> 20, (long long)m.table >> 20);
  return 0;
}

int main(int argc, char** argv) {
  using namespace draw;
  const bool steps = argc > 1 && std::string_view(argv[1]) == "--steps";
  const int frames = argc > 1 && !steps ? std::max(1, std::atoi(argv[1])) : 300;
  setenv("SDL_VIDEODRIVER", "offscreen", 0);
  const auto window = Window::open({.title = "bench", .width = 1280, .height = 720, .sync = false});
  if (!window) return 1;
  const ProgramFiles files;
  for (const char* place : {"--valley", "--city", "--district"}) if (argc > 1 && std::string_view(argv[1]) == place) return look_at_valley(files, place);
  Art art(files);
  Scene scene(art);
  View view(art, 1280, 720);
  view.camera.at = {0, 12, -60}, view.camera.to = {0, 0, 10};
  scene.air = evening();
  Random random(5);
  std::vector<Piece> things;

  things.push_back(scene.add(art.shape(plane({300, 300}, 60, 60), Material("plain", {{"tint", Color(0.2, 0.25, 0.08)}}))));
  for (int kind = 0; kind < 40; ++kind) {
    const Material m("plain", {{"tint", Color(random.real(), random.real(), random.real())}});
    const Mesh whole = kind % 2 ? sphere(0.5, 1 + kind * 0.05, 24, 16) : cone(0.1, 0.5, 1 + kind * 0.05, 24);
    const ShapePtr shape = art.levels({{art.shape(whole, m), 25}, {art.shape(simpler(whole, 0.02), m), 60}, {art.shape(simpler(whole, 0.05), m), 500}});
    for (int i = 0; i < 75; ++i) {
      const double x = random.real(-45, 45), z = random.real(-40, 90);
      things.push_back(scene.add(shape, {}, {x, 0.5, z}));
    }
  }
  const ModelPtr hero = art.model("assets/warrior.glb"), red = art.model("assets/outfits/set_red.glb");
  std::vector<std::unique_ptr<Figure>> people;
  for (int i = 0; i < 100; ++i) {
    people.push_back(std::make_unique<Figure>(scene, hero, false));
    for (const Model::Part& p : red->parts) people.back()->wear(red, p.name);
    people.back()->thing.place(vec3(i % 10 * 2 - 9, 0, i / 10 * 2 - 20));
    people.back()->play("run", 0);
    people.back()->seek(i * 0.01);
  }
  for (int i = 0; i < 30; ++i)
    scene.let_out({.count = 67, .life = 2, .stream = true, .settled = true, .spread = 30, .size = 0.1}, {i % 6 * 4 - 10, 0.5, i / 6 * 4 - 15});

  if (steps) {
    each_preset([&](const Preset& preset, const std::string& name) {
      view.set(preset.drawn());
      double least = 1e9, wall = 1e9;
      for (int f = 0; f < 4; ++f) {
        const double start = milliseconds(CLOCK_PROCESS_CPUTIME_ID), begun = milliseconds(CLOCK_MONOTONIC);
        art.begin_frame();
        for (auto& p : people) p->advance(1.0 / 60);
        scene.step(1.0 / 60);
        view.draw(scene);
        glFinish();
        least = std::min(least, milliseconds(CLOCK_PROCESS_CPUTIME_ID) - start);
        wall = std::min(wall, milliseconds(CLOCK_MONOTONIC) - begun);
      }
      std::printf("%s: %.0f ms of all cores, %.0f ms by the clock, %lld draws, %lld thousand triangles\n", name.c_str(), least, wall,
                  (long long)view.spent.draws, (long long)view.spent.triangles / 1000);
    });
    return 0;
  }

  Letters letters(files, {std::vector<std::string>{"ui/fonts/Inter-Regular.ttf"}, {}, {}, {}, {}});
  Canvas canvas(letters);
  scene.dry = true;
  double best[4] = {1e9, 1e9, 1e9, 1e9}, sum[4] = {}, memory = 0, called = 1e9;
  for (int f = 0; f < frames + 60; ++f) {
    const i64 before = taken;
    const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    art.begin_frame();
    for (auto& p : people) p->advance(1.0 / 60);
    const double posed = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    scene.step(1.0 / 60);
    const double moved = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    view.draw(scene);
    const double drawn = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    canvas.begin({1280, 720});
    for (int i = 0; i < 500; i++) {
      const double x = i % 25 * 51, y = i / 25 * 36, t = (i * 7 + f * 3) % 100 / 100.0;
      canvas.box({x + t * 4, y, 40 + t * 8, 30}, {.fill = {t, 0.2, 1 - t}, .lower = {0.1, t, 0.2}, .line = 1, .radius = 4 + t * 4});
      char words[32];
      std::snprintf(words, sizeof words, "Viață %d / %d", (i * 37 + f * 11) % 9000, 9000 + i);
      canvas.text({x + t * 4, y + 20}, words, {.size = 12, .color = {1, t, 0.7}});
    }
    const double done = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    canvas.end();
    called = std::min(called, milliseconds(CLOCK_THREAD_CPUTIME_ID) - done);
    glFinish();
    if (f < 60) continue;
    const double parts[] = {posed - start, moved - posed, drawn - moved, done - drawn};
    for (int i = 0; i < 4; ++i) {
      best[i] = std::min(best[i], parts[i]);
      sum[i] += parts[i] / frames;
    }
    memory += double(taken - before) / frames;
  }
  std::printf("%lld things near, %lld draws, %lld thousand triangles\n", (long long)view.spent.things, (long long)view.spent.draws, (long long)view.spent.triangles / 1000);
  constexpr const char* NAMES[] = {"poses of 100 people", "particles", "the scene: lists, sending, calls", "the canvas"};
  double all = 0, mean = 0;
  for (int i = 0; i < 4; ++i) {
    std::printf("%-36s %.3f ms at best, %.3f on average\n", NAMES[i], best[i], sum[i]);
    all += best[i];
    mean += sum[i];
  }
  std::printf("%-36s %.3f ms at best, %.3f on average; %.1f pieces of memory taken in a frame\n", "all", all, mean, memory);
  std::printf("the canvas's call itself             %.3f ms at best: mostly the software chip's own work\n", called);
  std::printf("last frame: lists %.3f, sending %.3f, calls %.3f ms\n", view.spent.pick, view.spent.send, view.spent.draw);
}
