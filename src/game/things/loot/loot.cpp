#include "game/things/loot/loot.h"
#include "engine/base/switches.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/monster.h"
#include "game/people/player/perks.h"
#include "game/things/bag/report.h"
#include "game/things/items/drops.h"
#include "game/things/items/materials.h"
#include "game/things/items/sets.h"
#include "game/things/loot/lying.h"
#include "game/things/smith/ascend.h"

namespace {
const Switch SWITCH{"--noloot --heartdbg", "nothing falls to the ground; Zero-Day leaves its heart each time"};
void add(Loot::Materials& to, const Loot::Materials& more) {
  for (auto& [key, n] : more) to[key] += n;
}
}  // namespace

Loot::Loot(Main& main) : main(main) {
  main.fights->monster_fell.add([this](Monster& m, Player* by) { if (by) pay(m, *by); });
}

void Loot::pay(const Monster& fallen, Player& by) {
  give_materials(fallen, by);
  if (items::leaves_tokens(fallen.level, fallen.rank)) {
    items::grant_set_tokens(by, fallen.level, "assault", 1);
    tell_bag(by);
  }
  if (!main.args.has("--noloot")) lay_things(fallen, by);
}

void Loot::give_materials(const Monster& fallen, Player& by) {
  Materials won = items::drop_mats(fallen.level, fallen.rank, main.chance);
  add(won, items::drop_farm(fallen.kind->key, fallen.rank, main.chance));
  if (has_perk(by, "explorator") && main.chance.real() < 0.5) add(won, items::drop_farm(fallen.kind->key, fallen.rank, main.chance));
  add(won, items::rolled(ascend::odds(fallen.kind->key, fallen.rank), main.chance));
  if (main.args.has("--heartdbg") && fallen.kind->key == std::string_view("d77_zeroday")) won["inima_zd"] = 1;
  finds(fallen, by, won);
  if (won.empty()) return;
  std::string text;
  for (auto& [key, n] : won) {
    by.bag.mats[key] += n;
    text += phrase("%s+%d %s", text.empty() ? "" : ", ", n, items::material_name(key));
  }
  show(by, FloatText{fallen.position() + vec3(0, 2, 0), text, items::material(won.begin()->first)->color, "reward"});
  tell_bag(by);
}

void Loot::lay_things(const Monster& fallen, const Player& by) {
  for (int i = 0; i < items::DROP_DRAWS[fallen.rank]; ++i) {
    const std::string item = items::drop_for(fallen.level, fallen.rank, by.klass, main.chance);
    if (item.empty()) continue;
    const double angle = main.chance.real(0, TAU), far = 0.8 + 0.5 * i;
    main.services.need<Lying>().lay(item, fallen.position() + vec3(std::cos(angle) * far, 0, std::sin(angle) * far), by.id);
  }
}
