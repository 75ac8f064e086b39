#include "game/land/jungle/jungle.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "game/land/ground/ground.h"
#include "game/land/places/outposts/sites.h"

namespace jungle {

bool near(double x, double z, double margin) {
  const dvec2 p(x, z);
  const auto at_foot = [&](const Giants::Place& g) { return length(p - g.at) < Giants::FLOOR_R + margin; };
  return length(p - TEMPLE) < 7 + margin || std::any_of(std::begin(Giants::TREES), std::end(Giants::TREES), at_foot);
}

static bool near_clearing(dvec2 p, double margin) {
  return std::any_of(std::begin(CLEARINGS), std::end(CLEARINGS), [&](dvec2 c) { return length(p - c) < margin; });
}

std::vector<dvec2> ruins(const Ground& ground) {
  constexpr dvec2 PLACES[] = {TEMPLE, {238, 300}, {232, 398}, {160, 410}, {255, 335}, {130, 380}, {205, 330}};
  const auto free = [&](dvec2 p) {
    if (ground.lands.jungle(p.x, p.y) < 0.6 || Lands::river_distance(p.x, p.y) < 14) return false;
    return !near(p.x, p.y, 12) && !near_clearing(p, 16);
  };
  std::vector<dvec2> found;
  for (const dvec2& p : PLACES) if (found.size() < 3 && free(p)) found.push_back(p);
  return found;
}

std::vector<Built> pieces(const Ground& ground) {
  std::vector<Built> rows;
  const std::vector<dvec2> old = ruins(ground);
  for (size_t i = 0; i < old.size(); ++i) rows.push_back({"jg_ruin", {old[i].x, ground.height_at(old[i].x, old[i].y), old[i].y}, 1.3 * double(i), {10, 6, 6}});

  Random random(4242);
  size_t trees = 0;
  for (u64 n = 0; n < 700; ++n) {
    // Every try draws all its numbers: the next one must find the same on every program.
    const double x = Lands::JUNGLE.x + random.real(-118, 118), z = Lands::JUNGLE.y + random.real(-118, 118);
    const double size = random.real(0.8, 1.3), yaw = random.real(0, TAU);
    const dvec2 p(x, z);
    if (trees == 90 || ground.lands.jungle(x, z) < 0.6 || Lands::river_distance(x, z) < 7) continue;
    if (near(x, z, 4) || Lands::near_pass(x, z, 10) || outposts::near(x, z, 3)) continue;
    if (near_clearing(p, 6) || std::any_of(old.begin(), old.end(), [&](dvec2 r) { return length(p - r) < 10; })) continue;
    Random looks(5000 + n);  // only drawn: it moves no trunk
    const bool palm = looks.real() < 0.4;
    const double grown = palm ? looks.real(1.2, 1.7) : looks.real(1.0, 1.5);
    rows.push_back({palm ? "jg_palm" : "jg_tree_a", {x, ground.height_at(x, z), z}, yaw, {1.1 * size, 6, 1.1 * size}, Built::ROUND, grown * size});
    ++trees;
  }
  return rows;
}

void build(Solids& solids, Ground& ground) {
  ground.giants.set_up(ground);
  ground.giants.build(solids);
  const auto& trees = ground.giants.trees;
  say("JUNGLE trees %d floors at %.2f and %.2f", trees.size(), trees.front().top, trees.back().top);
  const std::vector<Built> rows = pieces(ground);
  const i64 ruined = std::count_if(rows.begin(), rows.end(), [](const Built& b) { return b.body == Built::BOX; });
  say("JUNGLE ruins %d", ruined);
  say("JUNGLE wild trees %d", std::ssize(rows) - ruined);
  Built::raise(solids, rows);
}

}  // namespace jungle
