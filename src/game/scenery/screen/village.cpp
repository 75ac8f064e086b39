// The village.
#include "engine/base/log.h"
#include "engine/draw/model.h"
#include "engine/files/program.h"
#include "game/scenery/screen/land.h"
#include "game/scenery/screen/place.h"

using namespace draw;

Pieces place_village(Scene& scene, const World& world) {
  Pieces pieces;
  std::map<std::string, i64> equal;
  const auto file_of = [](const VillagePiece& v) { return std::string("assets/village/") + v.model + ".glb"; };
  for (const VillagePiece& v : world.village.pieces) if (scene.art.files.exists(file_of(v))) scene.art.soon(file_of(v));  // side by side
  for (const VillagePiece& v : world.village.pieces) {
    const std::string file = file_of(v);
    if (!scene.art.files.exists(file)) continue;  // Not built yet: some pieces wait for the workshop
    pieces.push_back(scene.add(scene.art.model(file)));
    pieces.back().place(placed(v.foot, v.yaw, 1));
    ++equal[v.model];
  }
  std::erase_if(equal, [](const auto& e) { return e.second < 2; });
  i64 sources = 0;
  for (const auto& [model, count] : equal) sources += count;
  say("STATIC village { \"sources\": %d, \"batches\": %d }", sources, equal.size());
  return pieces;
}
