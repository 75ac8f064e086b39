#include "game/things/smith/forge.h"
#include <algorithm>
#include "game/people/player/player.h"
#include "game/people/player/perks.h"
#include "game/things/items/materials.h"
#include "game/things/items/stats.h"

namespace forge {
namespace {
constexpr i64 FORM_CHANCE_DROP[] = {0, 5, 10, 15};
constexpr double FORM_COST_K[] = {1.0, 2.0, 3.0, 4.5};
constexpr i64 LATE_LEVEL = 50, DISTRICT_LEVEL = 45;  // of things that ask dearer materials
constexpr i64 SAFE_STEP = 6;                          // no failure takes a thing below it

struct Source { std::string_view material, kinds[3]; };
constexpr Source SOURCES[] = {
    {"fier", {"wolf", "c_drone", "ro_moroi"}},
    {"colt", {"wolf", "boar"}},
    {"lemn", {"goblin", "bear"}},
    {"mal", {"zombie", "ghoul"}},
    {"os", {"skeleton", "cultist"}},
    {"gheata", {"orc", "oshaman", "golem"}},
    {"cip", {"c_drone", "c_android"}},
    {"roua", {"ro_moroi", "ro_iele"}},
    {"otel_neon", {"ex_c_biosynth", "ex_c_conductor"}},
    {"argint_viu", {"ro_moroi", "ex_c_biosynth"}},
    {"cristal", {"golem", "c_nexus"}},
    {"forge_fragment", {"wolf", "c_drone", "ro_moroi"}},
    {"cenusa_turn", {"t_chief", "t_archlock", "t_lord"}},
    {"cod_viu", {"d77_rootkit", "d77_botnet", "d77_ransom"}},
    {"inima_zd", {"d77_zeroday"}},
    {"sector_defect", {"d77_worm", "d77_gc", "d77_botnet"}},
    {"cheie_crypto", {"d77_rootkit", "d77_siren"}},
    {"exploit_pack", {"d77_trojan", "d77_ransom"}},
};

void add_district(items::Counts& all, i64 step) {
  if (step == 5 || step == 8) all.emplace_back("sector_defect", 1);
  if (step == 6 || step == 8) all.emplace_back("cheie_crypto", 1);
  if (step == 7 || step == 8) all.emplace_back("exploit_pack", 1);
}
void add_form(items::Counts& all, i64 form, i64 step) {
  if (form == 1) all.insert(all.end(), {{"cenusa_turn", 1 + step / 3}, {"esenta", 2 + step / 2}});
  if (form == 2) all.insert(all.end(), {{"cod_viu", 1 + step / 3}, {"cenusa_turn", 1 + step / 4}, {"esenta", 3 + step / 2}});
  if (form == 3) all.insert(all.end(), {{"cod_viu", 2 + step / 2}, {"cenusa_turn", 2 + step / 3}, {"esenta", 4 + step / 2}});
  if (form == 3 && step >= 6) all.emplace_back("inima_zd", 1);
}
}  // namespace

i64 form_of(std::string_view id) { return items::class_set(id) ? items::evo(id) : 0; }

std::string_view family(std::string_view id) {
  const ItemRow* item = items::row(id);
  const i64 level = items::level(id);
  if (item && (item->klass.empty() ? item->equip_class : item->klass) == "hacker") return level >= LATE_LEVEL ? "otel_neon" : "cip";
  if (level >= LATE_LEVEL) return "roua";
  return level < 10 ? "colt" : level < 18 ? "lemn" : level < 24 ? "mal" : level < 30 ? "os" : "gheata";
}

items::Counts recipe(std::string_view id) {
  const i64 step = items::step(id), level = items::level(id);
  items::Counts all{{"fier", 1 + step / 3}};
  if (step >= 3) all.emplace_back(family(id), 1 + (step - 3) / 2);
  if (step >= 6) all.emplace_back(level >= LATE_LEVEL ? "argint_viu" : "cristal", 1 + step - 6);
  if (level >= DISTRICT_LEVEL) add_district(all, step);
  add_form(all, form_of(id), step);
  return all;
}

i64 pity_of(std::string_view id) { return PITY + 2 * form_of(id); }

Quote quote(std::string_view id, const Customer& customer) {
  const i64 step = items::step(id), form = form_of(id);
  const i64 usual = std::max<i64>(10, items::PLUS_CHANCE[std::min<i64>(step, 8)] - FORM_CHANCE_DROP[form]) + (customer.smith ? 10 : 0);
  Quote q;
  q.fails = customer.fails;
  q.pity = std::max<i64>(1, pity_of(id) - customer.practised);
  q.chance = q.fails >= q.pity ? 100 : std::min<i64>(100, usual);
  q.cost = whole(double(items::refine_cost(id)) * FORM_COST_K[form] * (customer.smith ? 0.8 : 1.0));
  q.recipe = recipe(id);
  q.risk = step > SAFE_STEP && q.chance < 100;
  q.guarded = q.risk && customer.guard;
  return q;
}
std::string Quote::refusal(const Player& p) const {
  const Price::Lack l = price().lacks(p);
  if (!l) return {};
  return l.what == "kreds" ? phrase("Rafinarea costă %d kreds.", l.needs) : phrase("Rafinarea cere %d× %s (ai %d).", l.needs, l.what, l.has);
}
Quote quote(const Player& p, std::string_view id, bool protect) {
  const ForgeHistory* history = p.pockets.find<ForgeHistory>();
  return quote(id, {.fails = history ? history->of(id) : 0, .smith = has_perk(p, "fierar"), .practised = has_perk(p, "rev1"),
                    .guard = protect && p.bag.held("forge_guard") > 0});
}

Attempt attempt(Player& p, const std::string& id, bool protect, bool patron, double roll, double extra) {
  const i64 step = items::step(id);
  if (!items::known(id) || step >= items::STEP_MAX) return {"Obiectul nu poate fi rafinat."};
  const Quote q = quote(p, id, protect);
  if (std::string why = q.refusal(p); !why.empty()) return {std::move(why)};
  q.price().take(p);
  if (q.guarded) Price{.mats = {{"forge_guard", 1}}}.take(p);

  Attempt a;
  a.guarded = q.guarded;
  a.ok = roll * 100 < std::min(100.0, double(q.chance) + clamp(extra, 0, 5));
  a.downgraded = !a.ok && q.risk && !q.guarded;
  a.patron = !a.ok && patron;
  if (a.patron) p.kreds += q.cost / 2;
  p.pockets.of<ForgeHistory>().fails[ForgeHistory::key(id)] = a.ok ? 0 : std::min(q.pity, q.fails + 1);
  a.after = items::make_id(items::base(id), step + a.ok - a.downgraded, items::evo(id), items::bonus_keep(id), items::runes_part(id));
  return a;
}

std::string craft(Player& p) {
  if (!Price{.mats = {{"forge_fragment", FRAGMENTS}}}.take(p)) return phrase("Protecția cere %d fragmente de meteorit.", FRAGMENTS);
  ++p.bag.mats["forge_guard"];
  return "Ai creat o Protecție a fierarului.";
}

std::vector<std::string_view> sources(std::string_view material) {
  std::vector<std::string_view> kinds;
  for (const Source& s : SOURCES)
    if (s.material == material) std::copy_if(std::begin(s.kinds), std::end(s.kinds), std::back_inserter(kinds), [](auto kind) { return !kind.empty(); });
  return kinds;
}
}  // namespace forge
