// What a thing gives, is worth and costs, from its identifier. Server and screens reckon alike.
#pragma once
#include "game/things/items/catalogue.h"
#include "game/things/items/identifier.h"
#include "game/things/items/price.h"

/// A row of the catalogue grown by refinement and evolution; its id is the whole identifier. Don't write that back to a place
/// of the bag: keep the identifier that you asked with.
struct ItemView : ItemRow {
  Bonuses bonus{};
  i64 evo = 0;         // stage or form
  i64 form = 0;        // of the level-85 class sets, which take forms in place of stars
  std::string form_model{}, form_helm{}, form_set{};  // how forms 2 and 3 look, where such art is there
  explicit operator bool() const { return !id.empty(); }
};

namespace items {
constexpr double PLUS_GAIN[] = {0, 0.08, 0.16, 0.25, 0.35, 0.46, 0.58, 0.72, 0.88, 1.06};  // what each refinement adds
constexpr i64 PLUS_CHANCE[] = {100, 95, 90, 80, 70, 60, 50, 40, 30};                        // of the next refinement, per cent
constexpr double EVO_GAIN[] = {0, 0.15, 0.32, 0.55};
constexpr const char* EVO_NAMES[] = {"", "Trezit", "Înălțat", "Legendar"};  // of stages and forms
constexpr Color EVO_COL[] = {{0, 0, 0}, {0.25, 0.52, 1.0}, {0.3, 0.78, 1.0}, {0.42, 0.42, 1.0}};
struct EvoNeed { i64 essences, stones, chance; };  // chance: per cent
constexpr EvoNeed EVO_NEED[] = {{4, 0, 85}, {8, 1, 65}, {14, 3, 45}};  // by the stage from which a thing evolves
constexpr double FORM_GAIN[] = {1.0, 1.46, 2.13, 3.11};

// what the village's counters ask
constexpr i64 BOOK_PRICE = 3000;                    // kreds for a "carte"
constexpr i64 BONUS_COST = 3;                       // "sange" for a new bonus
struct RebonusCost { i64 sange, cristal; };
constexpr RebonusCost REBONUS_COST{2, 1};           // for drawing all bonuses anew
constexpr i64 SLOT5_KREDS = 15000;                  // for each of the thing's levels

ItemView get_item(std::string_view id);             // empty when the catalogue doesn't know it
i64 price(std::string_view id);                     // kreds that the merchant pays
i64 repair_cost(std::string_view id, i64 missing);  // kreds for so many points of durability
i64 refine_cost(std::string_view id);               // kreds of the next step, before the smith's own factors
Price evo_price(std::string_view id);               // of the next stage
std::vector<std::string> traits(const ItemView& item);  // how it strikes, for whom it is, its stage
std::vector<std::string> charms(const ItemView& item);  // its bonuses and what is engraved on it
std::string gives(const ItemView& item);            // its numbers and all of these in one line
std::string describe(const ItemView& item);         // three lines: its name, what it gives, its place, level and price
std::string icon_id(std::string_view id);
/// A piece of a level-85 class set: it takes forms.
bool class_set(std::string_view id);
}  // namespace items
