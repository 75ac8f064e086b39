#include "game/trials/expeditions/spoils.h"
#include "engine/base/contains.h"
#include "engine/base/record.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/people/player/player.h"
#include "game/people/player/progression.h"
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/expeditions/ventures.h"

std::string Spoils::weapon(std::string_view klass, i64 level) {
  const ItemRow* best = nullptr;
  for (const ItemRow& r : items::list()) {
    const bool found = r.source.empty() || r.source == "s40_straja" || r.source == "s65_straja" || r.source == "s85_straja";
    const bool suits = r.slot == slot_number("weapon") && r.level <= level && r.rare == 2 && found && items::fits(r, klass);
    if (suits && (!best || r.atk > best->atk)) best = &r;
  }
  return items::with_bonuses(best ? best->id : "w_iron", {{'b', 8}, {'c', 4}});
}

Spoils Spoils::roll(const Player& p, int expedition, i64 level, double chance) {
  const Venture& v = Venture::of(expedition);
  const Atlas* atlas = p.pockets.find<Atlas>();
  const i64 misses = atlas ? atlas->of(EXPEDITIONS[expedition].id).misses : 0;
  const bool own = chance < 0.25 || misses >= LIMIT - 1;
  return {
      .item = own ? v.thing : weapon(p.klass, std::max(v.level + 5, std::min(level, v.level + 10))),
      .expedition = expedition,
      .xp = progression::expedition_xp(p.level, v.level, v.xp + level * 350),
      .kreds = v.kreds,
      .misses = own ? 0 : misses + 1,
      .mats = {v.mats.begin(), v.mats.end()},
  };
}

namespace {
constexpr std::string_view OLDER[] = {"cip", "otel_neon"};  // materials, as older files have them
struct InFile : Spoils {
  static void fields(auto& r, auto&& f) {
    f("item", r.item, 200);
    f("theme", r.expedition, 0, 5);
    f("xp", r.xp, 0, INT64_MAX);
    f("yang", r.kreds, 0, INT64_MAX);
    f("exclusive_misses", r.misses, -1, LIMIT - 1);
    f("materials", r.mats, 40, 0, 100'000);
  }
};
}  // namespace

Spoils Spoils::clean(const Value& v) {
  InFile s;
  from_value(v, s);
  if (v["materials"].none())
    for (const std::string_view key : OLDER) if (const i64 n = v[key].whole(); n > 0) s.mats[std::string(key)] = std::min<i64>(n, 100'000);
  return s;
}
bool Spoils::knows(const Map::Row& entry) {
  return record::has_field<InFile>(entry.key) || contains(OLDER, entry.key);
}
Value Spoils::written() const { return *this ? to_value(InFile{*this}) : Value(Map()); }
