#include "game/things/smith/ascend.h"
#include "game/people/player/player.h"
#include "game/things/items/materials.h"
#include "game/things/items/stats.h"

namespace ascend {
const Power POWERS[6] = {
    {"razboinic", "Unda Culmilor", "la a 8-a lovitură, o undă de șoc lovește tot din jur"},
    {"vanator", "Semnul Șoimului", "la a 6-a lovitură, ținta e marcată: ia +25% de la toți, 5 s"},
    {"mag", "Ecoul Vrăjii", "15% șansă ca lovitura să se repete, cu jumătate din forță"},
    {"ocrotitor", "Lumina Legământului", "la a 10-a lovitură, tu și grupul vă vindecați 4% din viață"},
    {"asasin", "Tăișul Umbrei", "12% șansă ca lovitura să taie cu 60% mai adânc"},
    {"hacker", "Corupția", "10% șansă: ținta e coruptă 3 s, ia +15% de la toți"},
};
namespace {
constexpr double HEART_CHANCE = 0.2;
constexpr i64 LAST = items::EVO_MAX;
}  // namespace

std::string_view form_name(std::string_view id) { return items::EVO_NAMES[forge::form_of(id)]; }

Price price(std::string_view id) {
  switch (forge::form_of(id)) {
    case 0: return {400'000, {{"cenusa_turn", 3}, {"esenta", 10}}};
    case 1: return {800'000, {{"cod_viu", 4}, {"esenta", 14}, {"piatra", 3}}};
    case 2: return {1'200'000, {{"inima_zd", 1}, {"cod_viu", 4}, {"cenusa_turn", 4}, {"piatra", 6}}};
    default: return {};
  }
}

std::string can(const Player& p, std::string_view id) {
  const i64 form = forge::form_of(id);
  if (!items::class_set(id)) return "Doar piesele seturilor de clasă de nivel 85 au forme.";
  if (form >= LAST) return "E deja Legendar: mai sus nu se poate.";
  if (items::step(id) < items::STEP_MAX) return "Întâi ajunge la +9 în forma de acum.";
  const char* next = items::EVO_NAMES[form + 1];
  if (p.level < LEVEL[form]) return phrase("Forma %s cere nivelul %d.", next, LEVEL[form]);
  const Price asks = price(id);
  if (const Price::Lack l = Price{.mats = asks.mats}.lacks(p)) return phrase("Forma %s cere %d× %s (ai %d).", next, l.needs, l.what, l.has);
  if (asks.lacks(p)) return phrase("Evoluția costă %d kreds.", asks.kreds);
  return {};
}

Risen roll(std::string_view id, double draw) {
  const i64 form = forge::form_of(id);
  const bool ok = form < LAST && draw * 100 < double(CHANCE[form]);
  return {ok, items::make_id(items::base(id), ok ? 0 : items::STEP_MAX - 1, form + ok, items::bonus_keep(id), items::runes_part(id)), form + ok};
}

const Power* power(const Player& p) {
  std::string_view family;
  for (const std::string_view slot : SLOTS) {
    if (slot == "shield") continue;
    const auto worn = p.bag.equip.find(std::string(slot));
    if (worn == p.bag.equip.end() || forge::form_of(worn->second) < LAST) return nullptr;
    const std::string_view set = items::row(worn->second)->gear_set;
    if (!family.empty() && set != family) return nullptr;
    family = set;
  }
  for (const Power& power : POWERS) if (power.klass == p.klass) return &power;
  return nullptr;
}

std::vector<MaterialOdds> odds(std::string_view kind, i64 rank) {
  if (kind == "d77_zeroday") return {{"cod_viu", 1, 3}, {"inima_zd", HEART_CHANCE, 1}};
  const i64 count = rank == 2 ? 2 : 1;
  if (kind.starts_with("d77_")) return {{"cod_viu", std::array{0.04, 0.35, 1.0}[size_t(rank)], count}};
  if (kind.starts_with("t_")) return {{"cenusa_turn", std::array{0.03, 0.3, 1.0}[size_t(rank)], count}};
  return {};
}
}  // namespace ascend
