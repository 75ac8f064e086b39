// The class gear sets: five pieces for one class, in three styles and three tiers; what wearing several of them adds, and the
// merchant's shop for them.
#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"
#include "game/things/items/price.h"

class Player;
struct ItemRow;

using Worn = std::map<std::string, std::string>;      // identifiers by slot
using Durability = std::map<std::string, i64>;        // by slot; one that isn't in it is whole

struct SetStats {
  i64 atk = 0, def = 0, hp = 0;
  bool operator==(const SetStats&) const = default;
};
struct SetBonus { int pieces; SetStats gives; };       // added once so many are counted
struct GearSet {
  std::string_view family;
  const char* name;
  SetBonus bonuses[3];
};

namespace items {
extern const GearSet GEAR_SETS[9];
constexpr double FORM_SET_K[] = {1.0, 1.5, 2.1, 2.8};  // on a class set's bonuses, by the lowest form worn

std::string_view set_style(std::string_view family);   // without its tier
std::map<std::string, int> set_counts(const Worn& worn, std::string_view klass, const Durability& durability = {});
SetStats set_stats(const Worn& worn, std::string_view klass, const Durability& durability = {});
std::string_view set_effect(std::string_view family);  // what five pieces do in a fight, for its description
double form_set_k(const Worn& worn, std::string_view family);

// ---- the set shop
std::vector<const ItemRow*> set_wares(std::string_view klass);
Price set_cost(std::string_view id);                   // kreds, and for most pieces a token; 0 kreds: no piece of a set
/// Server: buys a ware for him. The answer for him; empty when there is no such ware.
std::string buy_set(Player& p, i64 ware);

// ---- the tokens it asks, earned by deeds of a level: "oath" or "assault"
std::map<std::string, i64> set_tokens(i64 level, std::string_view kind, i64 count);
constexpr bool leaves_tokens(i64 level, i64 rank) { return rank == 2 && level >= 35; }  // a monster: one of "assault"
void grant_set_tokens(Player& p, i64 level, std::string_view kind, i64 count);
std::string set_token_text(i64 level, std::string_view kind, i64 count);  // a line for each
}  // namespace items
