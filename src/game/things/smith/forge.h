// How the smith refines a thing by one step: what it asks, costs and risks. Server and screens reckon alike.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>
#include "game/things/items/price.h"
#include "game/things/smith/memory.h"

namespace forge {
constexpr i64 PITY = 4;        // failures after which the next try is certain; two more for each form
constexpr i64 FRAGMENTS = 10;  // of a meteor, for one protection

/// What of a character matters for a price.
struct Customer {
  i64 fails = 0;             // at this step
  bool smith = false;        // his profession
  bool practised = false;    // an Academy power: certain one failure earlier
  bool guard = false;        // has a protection and lets it be spent
};
struct Quote {
  i64 cost, chance;          // kreds, per cent
  i64 fails, pity;
  items::Counts recipe;
  bool guarded, risk;        // a protection will be spent; a failure would cost a step
  Price price() const { return {cost, recipe}; }
  std::string refusal(const Player& p) const;  // what he lacks; empty: he can pay
};
struct Attempt {
  std::string error{};       // why nothing happened and nothing was paid
  std::string after{};       // the thing's new identifier
  bool ok = false, downgraded = false, guarded = false, patron = false;  // patron: half the price came back
};

i64 form_of(std::string_view id);             // of class sets; others have 0
std::string_view family(std::string_view id);  // the material of its own kind
items::Counts recipe(std::string_view id);           // for its next step
i64 pity_of(std::string_view id);
Quote quote(std::string_view id, const Customer& customer);
Quote quote(const Player& p, std::string_view id, bool protect = true);

/// Server: pays and tries. `roll`: from 0 on, below 1; `extra`: points of chance earned at the anvil, 5 at most. Nothing is put
/// back into the bag: the caller does that, and calls carry_memory.
Attempt attempt(Player& p, const std::string& id, bool protect, bool patron, double roll, double extra = 0);
std::string craft(Player& p);                 // server: a protection from fragments; the answer for him
/// Kinds of monsters that leave a material.
std::vector<std::string_view> sources(std::string_view material);
}  // namespace forge
