// What the effects of thirty fights in view cost, all skills at their grandest: processor time, calls and memory.
//   SDL_VIDEODRIVER=offscreen effects [frames] [number of the only skills that all of them use]
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <new>
#include "engine/base/clock.h"
#include "game/fight/effects/screen/blades.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/screen/body.h"
#include "game/people/player/screen/seen.h"
#include "../../tests/support/every_effect.h"
#include "../clocks.h"
#include "../memory.h"

namespace {
constexpr int FIGHTS = 30;
int only = -1;

/// What befalls one pair in a frame: a blow twice a second, a shot each second, a skill every three, each time another one.
void fight(const Effects& e, Peer who, vec3 at, int frame, int step) {
  const vec3 foe = at + vec3(0, 0, 1.5f);
  if (frame % 30 == 0) e.play(Sparks{foe + vec3(0, 0.6f, 0), frame % 60 == 0});
  if (frame % 60 == 20) e.play(Missile{who % 2 ? "fire" : "arrow", at + vec3(0, 1.4f, 0), foe + vec3(0, 1, 6), 0.5, step});
  if (frame % 180 == 40) EVERY_EFFECT[size_t(only < 0 ? frame / 180 + who : only) % std::size(EVERY_EFFECT)]({e, who, at, foe, 2});
}
}  // namespace

int main(int count, char** words) {
  const int frames = count > 1 ? std::atoi(words[1]) : 900;
  if (count > 2) only = std::atoi(words[2]);
  const auto window = Window::open({.title = "effects", .width = 1280, .height = 720});
  if (!window) return 1;
  Screen s(Arguments{"--quality=1"}, std::filesystem::temp_directory_path() / "ulmaro-bench-effects", *window);
  s.ui.canvas.dry = true;
  const World& world = s.main.world;
  std::vector<vec3> places;
  for (int i = 0; i < FIGHTS; ++i) {
    places.push_back(world.ground.on_ground({float(i % 6 * 4 + 30), 0, float(i / 6 * 5 + 60)}));
    Player& p = s.main.players.join(std::make_unique<Player>(s.main, Role::PUPPET, 100 + i));
    p.put(places.back());
    s.bodies.add(std::make_unique<PlayerBody>(p, s.scene, Placing::EACH_FRAME));
  }
  int late = 0;  // looks that weren't ready when an effect first showed them: each stalls a frame
  struct Cost { double time = 0; i64 draws = 0; long memory = 0; } costs[2];
  for (const bool fights : {false, true})
    for (int f = 0; f < frames + 400; ++f) {
      for (int i = 0; i < FIGHTS; ++i) {
        Reported& r = s.main.player(100 + i)->pockets.of<Reported>();
        r.last.position = places[size_t(i)], r.arrived = seconds_now();
        r.last.anim = fights && f % 60 < 30 ? "slash" : "idle", r.last.seq = f / 30;
        if (fights) fight(s.fight->effects, 100 + i, places[size_t(i)], f + 7 * i, i % 4);
      }
      s.scene.dry = f > 3;
      s.view.camera.at = world.ground.on_ground({40, 0, 44}, 9);
      s.view.camera.to = world.ground.on_ground({40, 0, 76});
      s.art.begin_frame();
      s.art.step(2);
      s.bodies.frame(1 / 60.0, 0);
      const long before = taken;
      const double began = milliseconds(CLOCK_THREAD_CPUTIME_ID);
      s.fight->blades->step(1 / 60.0);
      s.fight->vfx.step(1 / 60.0);
      s.scene.step(1 / 60.0);
      s.view.draw(s.scene);
      if (fights) late += s.art.looks.made;
      if (f < 400) continue;  // everything has been there once
      Cost& c = costs[fights];
      c.time += milliseconds(CLOCK_THREAD_CPUTIME_ID) - began;
      c.draws += s.view.spent.draws;
      c.memory += taken - before;
    }
  std::printf("%d fights: %.2f ms a frame more than the same people at rest (%.2f), %.1f draws more, "
              "memory taken %.2f times a frame (at rest %.2f), %d looks built late\n",
              FIGHTS, (costs[1].time - costs[0].time) / frames, costs[0].time / frames, double(costs[1].draws - costs[0].draws) / frames,
              double(costs[1].memory) / frames, double(costs[0].memory) / frames, late);
}
