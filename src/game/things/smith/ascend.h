// The three forms of the level-85 class sets, won in a ritual at the smith's anvil: a piece at +9 rises into its next form at +0.
#pragma once
#include <string>
#include <string_view>
#include <vector>
#include "game/things/items/drops.h"
#include "game/things/smith/forge.h"

namespace ascend {
constexpr i64 RITUAL_MS = 4200;
constexpr i64 LEVEL[] = {85, 90, 95};  // of the character, by the form from which it rises
constexpr i64 CHANCE[] = {70, 55, 40};  // per cent
constexpr Color FORM_COL[] = {{0, 0, 0}, {0.45, 0.75, 1.0}, {1.0, 0.75, 0.35}, {1.0, 0.92, 0.6}};

/// What a full legendary set wakes in a class.
struct Power { std::string_view klass; const char *name, *about; };
extern const Power POWERS[6];

std::string_view form_name(std::string_view id);
Price price(std::string_view id);            // of the next ritual
std::string can(const Player& p, std::string_view id);  // why the ritual can't begin; empty: it can

struct Risen {
  bool ok;
  std::string after;  // the new identifier
  i64 form;           // that it has now
};
Risen roll(std::string_view id, double draw);  // draw: from 0 on, below 1

/// His class's power when all five pieces of one class set that he wears are legendary; null otherwise.
const Power* power(const Player& p);
/// What a killed monster leaves for the rituals.
std::vector<MaterialOdds> odds(std::string_view kind, i64 rank);
}  // namespace ascend
