#include "game/land/ground/world.h"
#include "engine/base/crumbs.h"
#include "engine/base/log.h"
#include "engine/base/clock.h"
#include "engine/base/crypto.h"
#include "engine/base/work.h"
#include "engine/base/workers.h"
#include "engine/files/program.h"
#include "game/land/city/city.h"
#include "game/land/district/layout.h"
#include "game/land/jungle/jungle.h"
#include "game/land/marches/places.h"
#include "game/land/places/arena.h"
#include "game/land/places/cemetery/plot.h"
#include "game/land/places/crypt/cave.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/inn/tables.h"
#include "game/land/places/outposts/towers.h"
#include "game/land/places/raid/plots.h"
#include "game/land/places/tower/keep.h"

static std::string_view bytes_of(const std::vector<float>& heights) { return {reinterpret_cast<const char*>(heights.data()), heights.size() * sizeof(float)}; }

bool build_world(World& world, const ProgramFiles& files, const WorldOptions& options) {
  Work work;
  plan_world(work, world, files, options);
  work.finish();
  return options.heights_file.empty();
}

static constexpr int WALKED = 2 * int(Ground::HALF) + 1;  // points on a side of the ground that bodies walk on

static void walk_row(const Ground& ground, i64 j, std::vector<float>& heights) {
  const double z = double(j) - Ground::HALF;
  for (int i = 0; i < WALKED; ++i) {
    const double x = i - Ground::HALF;
    const bool elsewhere = (x < district::CUT_X && district::in_band(z)) ||
                           (Marches::contains(x, z) && x > Marches::CENTER.x - Marches::HALF && z < Marches::CENTER.y + Marches::HALF);
    heights[size_t(j * WALKED + i)] = elsewhere ? std::numeric_limits<float>::quiet_NaN() : float(ground.land_at(x, z));
  }
}

// The order is the same on every program. Trees and rocks alone draw from the world's random numbers; whoever else scatters
// things has a generator of his own.
void plan_world(Work& work, World& world, const ProgramFiles& files, const WorldOptions& options) {
  Ground& ground = world.ground;
  Solids& solids = world.solids;
  crumb("ground");
  ground.set_up(work);  // crypt, tower and passes take their heights from the early land, which then closes in on them
  ground.build(work);
  const auto walked = std::make_shared<std::vector<float>>(WALKED * WALKED);
  work.rows(WALKED, [&ground, walked](i64 j) { walk_row(ground, j, *walked); });
  work.then([&solids, options, walked] {
    if (options.ground_sum) {
      const std::string sum = sha256(bytes_of(*walked));
      say("GROUNDSUM %s %d", hex(sum), walked->size());
    }
    solids.add_ground(-Ground::HALF, -Ground::HALF, 1, WALKED, std::move(*walked), WORLD);
  });
  if (!options.heights_file.empty()) return work.then([&ground, options] {
    if (write_whole(options.heights_file, bytes_of(ground.heights))) say("DUMPED %s", std::filesystem::absolute(options.heights_file).string());
    else say_error("the heights could not be written to %s", options.heights_file.string());
  });

  work.then([&world, &ground, &solids, &files, options] {
    crumb("village");
    build_village(world.village, solids, ground, files, !options.server);
    Built::raise(solids, cemetery::posts(ground));
    Built::raise(solids, arena::posts(ground));
    Built::raise(solids, inn::tables(ground));
  });
  work.then([&world, &ground, &solids, options] {
    crumb("trees");
    scatter_trees_and_rocks(world.wilds, solids, ground, world.random);
    const Wilds& wilds = world.wilds;
    say("%s world: %d trees, %d rocks, places %d", options.server ? "SERVER" : "SCREEN", wilds.trees.size(), wilds.rocks.size(), wilds.signature());
  });
  work.then([&world, &ground, &solids, &files] {
    build_bridge_and_crags(world.village, solids, ground);
    raid::build(solids);
    world.gates["expedition"] = expeditions::build(solids);
    crumb("crypt");
    world.gates["crypt"] = build_crypt(solids, ground);
    crumb("tower");
    world.gates["tower"] = build_tower(solids, ground.tower, files);
  });
  work.then([&ground, &solids, &files, options] {
    crumb("lands");
    build_tunnel(solids, ground);
    crumb("jungle");
    jungle::build(solids, ground);
    crumb("cyber");
    city::build(solids, files);
    crumb("marches");
    const double begun = seconds_now();
    build_marches(solids, ground.marches);
    if (options.ground_sum && !options.server) {
      const std::string sum = sha256(bytes_of(ground.marches.heights));
      say("MARCHESSUM %s %d ms", hex(sum), whole((seconds_now() - begun) * 1000));
    }
    marches::build(solids, ground, files);
    crumb("district");
    district::build(solids, !options.server);
    crumb("passage");
    Built::raise(solids, marches::along_the_passage(ground, marches::Book(files)));
    Built::raise(solids, outposts::towers(ground));
  });
}

std::vector<float> collision_heights(const Ground& ground) {
  std::vector<float> heights(WALKED * WALKED);
  in_parallel(WALKED, [&](i64 j) { walk_row(ground, j, heights); });
  return heights;
}
