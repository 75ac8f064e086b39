// The village.
#include "engine/base/log.h"
#include "engine/draw/model.h"
#include "game/land/scenery/screen/land.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

/// What stands there once is drawn as one; of the rest each kind is a crowd.
Pieces place_village(Scene& scene, const World& world) {
  Art& art = scene.art;
  std::map<std::string, std::vector<mat4>> kinds;
  for (const VillagePiece& v : world.village.pieces) {
    const std::string file = std::string("assets/village/") + v.model + ".glb";
    art.soon(file);  // side by side
    kinds[file].push_back(placed(v.foot, v.yaw, 1));
  }
  Pieces pieces;
  std::vector<Art::Placed> single;
  size_t sources = 0, batches = 1;
  for (const auto& [file, places] : kinds) {
    const ModelPtr model = art.model(file);
    const bool square = places.size() == 1 && length(vec2(places[0][3].x, places[0][3].z)) < FENCE_R;
    if (places.size() > 1 || square) {
      sources += places.size();
      batches += !square;
    }
    for (const mat4& at : places) {
      if (square) for (const Model::Part& p : model->parts) single.push_back({p.shape, at * p.at, {}});
      else {
        pieces.push_back(scene.add(model));
        pieces.back().place(at);
      }
    }
  }
  pieces.push_back(scene.add(art.joined(single, "village")));
  pieces.back().copies({Copy()});  // one copy: its detail follows the nearest wall, not its middle
  say("STATIC village { \"sources\": %d, \"batches\": %d }", sources, batches);
  return pieces;
}
