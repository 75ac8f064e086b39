#include "game/fight/monster/placing.h"
#include "game/fight/monster/monster.h"
#include "game/fight/monster/rare.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/main.h"
#include "game/hub/regions/spine.h"

void place_monsters(Main& main) {
  const std::vector<Spawn> all = populate(main.world, main.args, [&main](dvec2 at) { return main.services.need<Spine>().owns({float(at.x), 0, float(at.y)}); });
  std::vector<Monster*> made;
  for (const Spawn& s : all) made.push_back(&main.monsters.join(std::make_unique<Monster>(main, s, i64(made.size()))));
  for (size_t i = 0; i < all.size(); ++i) {
    Monster& m = *made[i];
    if (all[i].protector >= 0) m.protector = made[size_t(all[i].protector)];
    if (all[i].chief >= 0) {
      m.chief = made[size_t(all[i].chief)];
      m.chief->minions.push_back(m);
    }
    rare::sleep_first(m);
  }
}
