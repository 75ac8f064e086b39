#include "game/trials/expeditions/spoils.h"
#include "engine/base/record.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/things/items/sets.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/ventures.h"

/// The hardest of the rare ones that his class bears at that level, made for expeditions.
static std::string weapon(std::string_view klass, i64 level) {
  const ItemRow* best = nullptr;
  for (const ItemRow& r : items::list()) {
    const bool found = r.source.empty() || r.source == "s40_straja" || r.source == "s65_straja" || r.source == "s85_straja";
    if (r.slot == slot_number("weapon") && r.level <= level && r.rare == 2 && found && items::fits(r, klass) && !items::set_cost(r.id).kreds && (!best || r.atk > best->atk)) best = &r;
  }
  return items::with_bonuses(best ? best->id : "w_iron", {{'b', 8}, {'c', 4}});
}

Spoils Spoils::roll(const Player& p, int expedition, i64 level, double chance) {
  const Venture& v = Venture::of(expedition);
  const Atlas* atlas = p.pockets.find<Atlas>();
  const i64 misses = atlas ? atlas->of(EXPEDITIONS[expedition].id).misses : 0;
  const bool own = chance < 0.25 || misses >= LIMIT - 1;
  return {.item = own ? v.thing : weapon(p.klass, std::max(v.level + 5, std::min(level, v.level + 10))), .expedition = expedition,
          .xp = progression::expedition_xp(p.level, v.level, v.xp + level * 350), .kreds = v.kreds, .misses = own ? 0 : misses + 1, .mats = {v.mats.begin(), v.mats.end()}};
}
