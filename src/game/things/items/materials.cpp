#include "game/things/items/materials.h"
#include <algorithm>
#include "engine/base/contains.h"

namespace items {
// clang-format off
const std::array<MaterialRow, 56> MATS{{
    {"cenusa_turn", "Cenușa Turnului", {1.0, 0.55, 0.3}},
    {"cod_viu", "Fragment de cod viu", {0.6, 0.95, 1.0}},
    {"inima_zd", "Inima Zero-Day", {0.95, 0.85, 1.0}},
    {"sector_defect", "Sector defect", {1.0, 0.66, 0.3}},
    {"cheie_crypto", "Cheie criptografică", {0.5, 0.89, 1.0}},
    {"exploit_pack", "Pachet de exploatare", {1.0, 0.42, 0.62}},
    {"cartela", "Cartelă de memorie", {0.55, 0.95, 0.85}},
    {"s65_assault", "Sigiliu de furtună", {0.6, 0.8, 1}},
    {"s85_assault", "Sigiliu de eclipsă", {0.6, 0.8, 1}},
    {"s65_oath", "Jurământ al codrului", {0.6, 0.8, 1}},
    {"s85_oath", "Jurământ al culmilor", {0.6, 0.8, 1}},
    {"forge_fragment", "Fragment de meteorit", {0.6, 0.8, 1}},
    {"forge_guard", "Protecție a fierarului", {1, 0.8, 0.3}},
    {"s40_assault", "Sigiliu de asalt", {1, 0.35, 0.3}},
    {"s40_oath", "Semn de legământ", {0.5, 0.8, 1}},
    {"rn_lu", "Runa Lunii", {0.65, 0.55, 1}},
    {"rn_so", "Runa Soarelui", {1, 0.78, 0.35}},
    {"roua", "Rouă de Sânziene", {0.9, 0.8, 0.35}},
    {"otel_neon", "Oțel fotonic", {0.3, 0.95, 1}},
    {"argint_viu", "Argint de hotar", {0.8, 0.85, 1}},
    {"carte", "Carte a maeștrilor", {0.55, 0.75, 1.0}},
    {"piatra", "Piatra spiritului", {0.7, 0.6, 1.0}},
    {"esenta", "Esență spectrală", {0.45, 0.9, 1.0}},
    {"fier", "Fier brut", {0.72, 0.72, 0.75}},
    {"colt", "Colț de fiară", {0.95, 0.88, 0.7}},
    {"lemn", "Lemn negru", {0.6, 0.45, 0.32}},
    {"mal", "Mâl otrăvit", {0.45, 0.75, 0.35}},
    {"os", "Praf de os", {0.88, 0.86, 0.78}},
    {"gheata", "Gheață veșnică", {0.7, 0.9, 1.0}},
    {"cristal", "Cristal demonic", {1.0, 0.35, 0.4}},
    {"sange", "Sânge mutant", {0.75, 0.3, 0.95}},
    {"fir_element", "Fir de element", {1.0, 0.45, 0.4}},
    {"pecete", "Pecete de hotar", {1.0, 0.78, 0.3}},
    {"sul_rol", "Sul de rol", {0.95, 0.72, 0.45}},
    {"cd", "CD", {0.6, 0.9, 1.0}},
    {"cip", "Microcip", {0.4, 1.0, 0.75}},
    {"harta", "Hartă a comorii", {1.0, 0.85, 0.45}},
    {"crap", "Crap", {0.75, 0.8, 0.6}},
    {"stiuca", "Știucă", {0.6, 0.75, 0.6}},
    {"piranha", "Piranha", {1.0, 0.5, 0.45}},
    {"f_supa", "Supă de pește", {1.0, 0.9, 0.6}},
    {"f_gratar", "Știucă la grătar", {1.0, 0.75, 0.5}},
    {"f_picanta", "Piranha picantă", {1.0, 0.55, 0.4}},
    {"f_tocana", "Tocana vânătorului", {0.9, 0.8, 0.5}},
    {"g_neon", "Genă neon", {0.4, 0.95, 1.0}},
    {"g_jungla", "Genă de junglă", {0.55, 0.85, 0.4}},
    {"g_demonic", "Genă demonică", {1.0, 0.5, 0.15}},
    {"g_cyber", "Genă cyber", {1.0, 0.3, 0.3}},
    {"rn_fo", "Runa Focului", {1.0, 0.42, 0.1}},
    {"rn_gh", "Runa Gheții", {0.5, 0.86, 1.0}},
    {"rn_fu", "Runa Furtunii", {1.0, 0.9, 0.4}},
    {"rn_sa", "Runa Sângelui", {0.92, 0.06, 0.16}},
    {"cp_px", "Cipul Pixel", {1.0, 0.22, 0.85}},
    {"cp_gl", "Cipul Glitch", {0.15, 1.0, 0.92}},
    {"cp_la", "Cipul Laser", {0.55, 1.0, 0.18}},
    {"cp_vi", "Cipul Virus", {0.62, 0.25, 1.0}},
}};
namespace {
struct Land { std::string_view material, kinds[8]; };
constexpr Land LANDS[] = {
    {"colt", {"slime", "fox", "boar", "wolf", "bandit", "thrower"}},
    {"lemn", {"wolf_grey", "bear", "goblin", "gshaman", "panther"}},
    {"mal", {"zombie", "ghoul", "slime_p", "lizard"}},
    {"os", {"skeleton", "skarcher", "ghost", "cultist", "bknight", "d_guard"}},
    {"cip", {"c_drone", "c_turret", "c_punk", "c_thrower", "c_glitch", "c_android", "c_nexus"}},
    {"gheata", {"orc", "oshaman", "wolf_white", "pbear", "iceel", "troll", "golem"}},
};
// clang-format on
}  // namespace

const MaterialRow* material(std::string_view key) {
  const auto found = std::find_if(MATS.begin(), MATS.end(), [&](const MaterialRow& m) { return m.key == key; });
  return found == MATS.end() ? nullptr : &*found;
}
std::string_view material_name(std::string_view key) {
  const MaterialRow* m = material(key);
  return m ? m->name : key;
}
std::string_view land_material(std::string_view kind) {
  for (const Land& land : LANDS) if (!kind.empty() && contains(land.kinds, kind)) return land.material;
  return {};
}
}  // namespace items
