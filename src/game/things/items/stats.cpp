#include "game/things/items/stats.h"
#include "engine/base/text.h"
#include "engine/base/words.h"
#include "game/people/player/classes.h"
#include "game/things/items/bag.h"
#include "game/things/runes/runes.h"

namespace items {
namespace {
bool takes_forms(const ItemRow& row) { return row.gear_set.ends_with("85"); }

void grow(ItemView& item, i64 step, i64 evo) {
  const double by_form = takes_forms(item) ? FORM_GAIN[evo] : 1 + EVO_GAIN[evo];
  for (int ItemRow::*n : {&ItemRow::atk, &ItemRow::def, &ItemRow::hp}) item.*n = int(nearest(item.*n * (1 + PLUS_GAIN[step]) * by_form));
}

/// How forms 2 and 3 look, by the slot.
void dress(ItemView& item) {
  const std::string mark = item.form == 2 ? "_a" : "_l";
  if (!item.klass.empty() && item.klass != "hacker") item.icon = item.form_model = phrase("s85f%d_%s", item.form, item.klass);
  if (item.slot == slot_number("helmet") && !item.model.empty()) item.icon = item.form_helm = item.model + mark;
  if (item.set.empty()) return;
  item.form_set = item.set + mark;
  item.icon = item.form_set + "_" + SLOTS[size_t(item.slot)];
}

std::string for_whom(const ItemView& item) { return phrase("pentru %s", find_class(item.klass.empty() ? "razboinic" : item.klass)->name); }
std::string blows(const ItemView& item) {
  return item.style == "rapid" ? "lovituri rapide (5)" : item.style == "greu" ? "lovituri grele și largi (3)" : "lovituri echilibrate (3)";
}
}  // namespace

ItemView get_item(std::string_view id) {
  const ItemRow* row = items::row(id);
  if (!row) return {};
  ItemView item{*row};
  const i64 step = items::step(id), evo = items::evo(id);
  item.bonus = bonuses(id);
  if (step == 0 && evo == 0 && item.bonus.empty() && runes_part(id).empty()) return item;
  item.id = id;
  if (step == 0 && evo == 0) return item;

  item.evo = evo;
  grow(item, step, evo);
  if (takes_forms(item) && evo > 0) {
    item.form = evo;
    item.name += phrase(" · %s +%d", EVO_NAMES[evo], step);
    if (evo >= 2) dress(item);
    return item;
  }
  item.name += phrase(" +%d", step);
  if (evo > 0) item.name += "  ";
  for (i64 star = 0; star < evo; ++star) item.name += "★";
  return item;
}

i64 price(std::string_view id) {
  const ItemRow* row = items::row(id);
  return row ? whole((8 + 1.6 * sqr(row->level)) * (1 + 0.6 * row->rare) * (1 + 0.35 * double(step(id))) * (1 + 1.5 * double(evo(id)))) : 0;
}
i64 repair_cost(std::string_view id, i64 missing) {
  return whole(double(missing * (5 + 4 * level(id))) * (1 + 0.08 * double(step(id))));
}
i64 refine_cost(std::string_view id) { return whole(double(60 + 40 * level(id)) * std::pow(1.55, double(step(id)))); }
Price evo_price(std::string_view id) {
  const i64 stage = evo(id);
  if (stage >= EVO_MAX) return {};
  Price price{(60 + 40 * level(id)) * 40 * (1 + stage), {{"esenta", EVO_NEED[stage].essences}}};
  if (const i64 stones = EVO_NEED[stage].stones) price.mats.emplace_back("piatra", stones);
  return price;
}

std::vector<std::string> traits(const ItemView& item) {
  const bool weapon = item.slot == slot_number("weapon");
  std::vector<std::string> all;
  if (weapon && (item.klass.empty() || item.klass == "razboinic")) all.push_back(blows(item));
  if (weapon) all.push_back(for_whom(item));
  if (item.slot == slot_number("shield")) all.push_back("Războinic, Ocrotitor");
  if (item.evo > 0) all.push_back(phrase("evoluție: %s", EVO_NAMES[item.evo]));
  return all;
}
std::vector<std::string> charms(const ItemView& item) {
  std::vector<std::string> all;
  for (auto& [kind, value] : item.bonus) all.push_back(bonus_text(kind, value));
  for (std::string& line : runes::described(item.id)) all.push_back(std::move(line));
  return all;
}
std::string gives(const ItemView& item) {
  std::vector<std::string> all;
  if (item.atk > 0) all.push_back(phrase("Atac +%d", item.atk));
  if (item.def > 0) all.push_back(phrase("Apărare +%d", item.def));
  if (item.hp > 0) all.push_back(phrase("Viață +%d", item.hp));
  for (auto* more : {&traits, &charms}) for (std::string& line : more(item)) all.push_back(std::move(line));
  return joined(all);
}
std::string describe(const ItemView& item) {
  return phrase("%s\n%s\n%s   Nivel %d   ·   %d kreds", item.name, gives(item), SLOT_NAMES[item.slot], item.level, price(item.id));
}

std::string icon_id(std::string_view id) {
  const ItemView item = get_item(id);
  return !item.icon.empty() ? item.icon : !item.variant_of.empty() ? item.variant_of : std::string(base(id));
}
bool class_set(std::string_view id) {
  const ItemRow* row = items::row(id);
  return row && takes_forms(*row);
}
}  // namespace items
