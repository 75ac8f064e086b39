#include "game/things/wardrobe/cosmetics.h"

namespace {
// clang-format off
constexpr Cosmetic ALL[] = {
    {"relic_sun", "relic", 1}, {"relic_moon", "relic", 2}, {"relic_wolf", "relic", 3}, {"relic_egg", "relic", 4}, {"relic_horn", "relic", 5},
    {"relic_lantern", "relic", 6}, {"relic_book", "relic", 7}, {"relic_compass", "relic", 8}, {"relic_key", "relic", 9}, {"relic_core", "relic", 10},
    {"relic_prism", "relic", 11}, {"relic_hourglass", "relic", 12}, {"trail_petals", "trail", 1}, {"trail_frost", "trail", 2},
    {"trail_embers", "trail", 3}, {"trail_circuit", "trail", 4}, {"trail_stars", "trail", 5}, {"trail_tide", "trail", 6}, {"sigil_hora", "sigil", 1},
    {"sigil_solar", "sigil", 2}, {"sigil_dragon", "sigil", 3}, {"sigil_compass", "sigil", 4}, {"sigil_hex", "sigil", 5}, {"sigil_eclipse", "sigil", 6},
    {"aura_sanziene", "aura", 5}, {"aura_tide", "aura", 6}, {"aura_circuit", "aura", 7}, {"back_sun", "ornament", 1}, {"back_circuit", "ornament", 2},
    {"name_gold", "name", 1}, {"name_neon", "name", 2}, {"name_crimson", "name", 3}, {"pet_gold", "pet", 1}, {"pet_violet", "pet", 2},
    {"pet_crimson", "pet", 3}, {"coat_neon", "coat", 1}, {"coat_ember", "coat", 2}, {"coat_void", "coat", 3}, {"blade_gold", "blade", 1},
    {"blade_frost", "blade", 2}, {"blade_void", "blade", 3}, {"aura_ember", "aura", 1}, {"aura_frost", "aura", 2}, {"aura_neon", "aura", 3},
    {"aura_shadow", "aura", 4}, {"mut_gold", "mutc", 1}, {"mut_ice", "mutc", 2}, {"mut_blood", "mutc", 3}, {"fe_andrei_2026", "ornament", 3},
    {"fe_ignat_2026", "ornament", 4}, {"fe_colinde_2026", "relic", 13}, {"fe_anulnou_2027", "ornament", 5}, {"fe_boboteaza_2027", "ornament", 6},
    {"fe_dragobete_2027", "ornament", 7}, {"fe_martisor_2027", "ornament", 8}, {"fe_paste_2027", "ornament", 9}, {"fe_paparuda_2027", "ornament", 10},
    {"fe_rusalii_2027", "ornament", 11}, {"fe_sanziene_2027", "ornament", 12}, {"fe_sumedru_2027", "ornament", 13},
};
// clang-format on
constexpr struct { std::string_view kind; int first; } PLACES[] = {{"name", 1}, {"pet", 3}, {"coat", 5}, {"blade", 7}, {"aura", 9}, {"mutc", 12}, {"ornament", 14}, {"relic", 16}, {"trail", 20}, {"sigil", 23}};
constexpr int LATE_ORNAMENT = 4, LATE = 26;  // the first that has no room among the others, and where they stand
}  // namespace

const Cosmetic* cosmetics::find(std::string_view id) {
  for (const Cosmetic& c : ALL) if (c.id == id) return &c;
  return nullptr;
}

u32 cosmetics::bits(const std::map<std::string, std::string>& on, bool patron) {
  u32 all = patron;
  for (const auto& [kind, id] : on) {
    const Cosmetic* c = find(id);
    if (!c || c->kind != kind) continue;
    if (kind == "ornament" && c->number >= LATE_ORNAMENT) all |= u32(c->number - LATE_ORNAMENT + 1) << LATE;
    else for (const auto& place : PLACES) if (place.kind == kind) all |= u32(c->number) << place.first;
  }
  return all;
}
