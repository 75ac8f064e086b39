// What grows on the jungle's floor, and what is left of those who lived there. Its trees stand with the other woods.
#include "game/land/jungle/jungle.h"
#include "engine/base/log.h"
#include "engine/base/random.h"
#include "engine/base/text.h"
#include "engine/draw/model.h"
#include "game/land/places/outposts/sites.h"
#include "game/land/scenery/screen/camps.h"
#include "game/land/scenery/screen/forms.h"
#include "game/land/scenery/screen/place.h"

using namespace draw;

Pieces grow_jungle(Scene& scene, const World& world) {
  const Ground& g = world.ground;
  std::vector<Built> old = jungle::pieces(g);
  std::erase_if(old, [](const Built& b) { return b.body != Built::BOX; });
  for (Built& b : old) b.foot.y -= 0.4;
  Pieces pieces = forms::show_built(scene, old, [&](std::string_view form) {
    const std::string name(form);
    return scene.art.model("assets/jungle/" + name + ".glb")->shape(name);
  });
  for (Piece& p : pieces) p.range(0, 380, 20);

  size_t sources = old.size();
  struct Kind { const char* name; int wanted; double least, most; };
  Random random(7171);
  for (const Kind& k : {Kind{"pl_calathea", 1600, 2.6, 4.6}, {"pl_anthurium", 1200, 2.4, 4.2}, {"pl_roots", 160, 3.5, 6.0}}) {
    std::vector<Copy> all;
    for (int tries = 0; tries < 6 * k.wanted && int(all.size()) < k.wanted; ++tries) {
      const double x = Lands::JUNGLE.x + random.real(-118, 118), z = Lands::JUNGLE.y + random.real(-118, 118);
      if (g.lands.jungle(x, z) < 0.55 || Lands::river_distance(x, z) < 4 || Lands::near_pass(x, z, 6) || outposts::near(x, z, 0)) continue;
      const double size = random.real(k.least, k.most), turn = random.real(0, TAU), light = 0.8 + 0.3 * double(all.size() % 7) / 6;
      if (trodden_distance(x, z) < 2.2 + 0.3 * size || jungle::near(x, z, -1)) continue;
      all.push_back(Copy(placed({x, g.height_at(x, z) - 0.05, z}, turn, size), Color(light, light, light), vec4(float(turn), 0, 0, 0)));
    }
    sources += all.size();
    for (Piece& p : by_square(scene, scene.art.model(phrase("assets/jungle/%s.glb", k.name))->shape(k.name), all, 32)) {
      p.range(0, 160, 15);
      p.shadow(Shadow::NONE);
      pieces.push_back(std::move(p));
    }
  }
  say("STATIC jungle { \"sources\": %d, \"batches\": %d }", sources, pieces.size());
  return pieces;
}
