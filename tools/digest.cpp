// Builds the world and lets bodies run through it. What it prints is the same from every program, compiler and machine.
#include "engine/base/arguments.h"
#include "engine/base/crypto.h"
#include "engine/base/exact.h"
#include "engine/base/log.h"
#include "engine/files/program.h"
#include "game/land/ground/world.h"

int main(int count, char** args) {
  World world;
  build_world(world, ProgramFiles(), {.server = !Arguments(count, args).has("--screen"), .ground_sum = true});
  const std::vector<float>& marches = world.ground.marches.heights;
  std::string sums = sha256({reinterpret_cast<const char*>(marches.data()), marches.size() * sizeof(float)});

  world.solids.each(WORLD, [&](const Part& p) {
    if (p.kind == Part::GROUND) return;
    for (const dvec3* part : {&p.centre, &p.half}) sums.append(reinterpret_cast<const char*>(part), sizeof *part);
  });

  Random random(1);
  for (int i = 0; i < 300; ++i) {
    const double x = random.real(-200, 200), z = random.real(-200, 200);
    Body body{.position = world.ground.on_ground({x, 0, z}, 1)};
    double way = 0;
    for (int step = 0; step < 300; ++step) {
      if (step % 60 == 0) way = random.real(0, TAU);
      body.velocity = {6.6 * exact::sin(way), body.on_floor ? 0 : body.velocity.y - 27 / 60.0, 6.6 * exact::cos(way)};
      world.solids.slide(body, 1 / 60.0);
    }
    sums = sha256(sums + std::string(reinterpret_cast<const char*>(&body.position), sizeof body.position));
  }
  say("MOVES %s", hex(sums));
}
