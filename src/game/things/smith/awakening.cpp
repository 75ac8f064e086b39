#include "game/things/smith/awakening.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/main.h"
#include "game/land/places/closed.h"
#include "game/people/player/numbers.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"
#include "game/things/items/stats.h"
#include "game/things/smith/memory.h"

namespace {
constexpr std::pair<std::string_view, const char*> EPITHETS[] = {
    {"wolf", "Colț-de-Lup"}, {"monkey", "Ciuma Maimuțelor"}, {"c_", "Ucigașul de Mașini"}, {"t_", "Pierzania Demonilor"}, {"skeleton", "Liniștea Morților"}, {"ghost", "Liniștea Morților"},
    {"zombie", "Liniștea Morților"}, {"orc", "Spaima Orcilor"}, {"bandit", "Dreptatea Drumului"}, {"slime", "Lama Mlăștinii"}, {"golem", "Spărgătoarea de Piatră"}, {"troll", "Spărgătoarea de Piatră"}};
constexpr const char* NUMERALS[] = {"", "I", "II", "III"};

const WeaponMemory::Deeds* deeds_of(const Player& p, std::string_view id) {
  const WeaponMemory* memory = p.pockets.find<WeaponMemory>();
  if (!memory) return nullptr;
  const auto at = memory->weapons.find(std::string(id));
  return at == memory->weapons.end() ? nullptr : &at->second;
}

void count(Player& p, const Kind& kind) {
  const std::string id = p.bag.worn("weapon");
  const Closed in = closed_at(p.main.world.ground, dvec3(p.position()));
  if (id.empty() || p.is_bot() || in.kind == Closed::EXPEDITION || in.kind == Closed::RAID) return;
  WeaponMemory::Deeds& deeds = p.pockets.of<WeaponMemory>().weapons[id];
  ++deeds.kills;
  deeds.add(awakening::epithet(kind.key));
  const auto reached = std::find(std::begin(awakening::KILLS), std::end(awakening::KILLS), deeds.kills);
  if (reached == std::end(awakening::KILLS)) return;
  const i64 stage = reached - std::begin(awakening::KILLS) + 1;
  const std::string name = awakening::name(p, id);
  p.main.mention(p, phrase("Arma ta s-a trezit (treapta %d): %s - +%d%% daune.", stage, name, nearest(awakening::HARM[stage - 1] * 100)));
  show_over(p, 2.8, "Arma s-a trezit!", Color(1, 0.75, 0.3));
  if (stage == 3) p.main.announce(phrase("Arma lui %s a devenit legendară: %s!", p.label, name));
  tell_bag(p);
}
}  // namespace

const char* awakening::epithet(std::string_view kind) {
  for (const auto& [start, name] : EPITHETS) if (kind.starts_with(start)) return name;
  return "Văzuta-n Lupte";
}
int awakening::stage(const Player& p, std::string_view id) {
  const WeaponMemory::Deeds* deeds = deeds_of(p, id);
  return deeds ? int(std::count_if(std::begin(KILLS), std::end(KILLS), [&](i64 need) { return deeds->kills >= need; })) : 0;
}
i64 awakening::next(i64 kills) {
  for (const i64 need : KILLS) if (kills < need) return need;
  return 0;
}
std::string awakening::name(const Player& p, std::string_view id) {
  const std::string plain = items::get_item(id).name;
  const int reached = stage(p, id);
  if (!reached) return plain;
  const auto& all = deeds_of(p, id)->epithets;  // among equals the first
  const auto most = std::max_element(all.begin(), all.end(), [](const auto& a, const auto& b) { return a.second < b.second; });
  return phrase("%s „%s” (%s)", plain.empty() ? "armă" : plain, most == all.end() ? "" : most->first, NUMERALS[reached]);
}

void awakening::join(Main& main) {
  main.services.need<Numbers>().factor(Number::HARM, Numbers::WEAPON, [](const Player& p) {
    const int reached = stage(p, p.bag.worn("weapon"));
    return reached ? 1 + HARM[reached - 1] : 1;
  });
}
void awakening::serve(Main& main) { main.fights->counted.add(Fights::WEAPON, count); }
