#include "game/things/wardrobe/cosmetics.h"
#include <deque>
#include "engine/base/text.h"

namespace {
constexpr Color GOLD{0.93, 0.76, 0.42};
constexpr Color rgb(int c) { return {(c >> 16) / 255.0, (c >> 8 & 255) / 255.0, (c & 255) / 255.0}; }
// clang-format off
constexpr Cosmetic ALL[] = {
    {"relic_sun", "relic", 1, "Soarele de chihlimbar", rgb(0xffb83d)},
    {"relic_moon", "relic", 2, "Luna Ielelor", rgb(0xacb9ff)},
    {"relic_wolf", "relic", 3, "Colțul lupului", rgb(0x66d7ed)},
    {"relic_egg", "relic", 4, "Oul încondeiat", rgb(0xf66169)},
    {"relic_horn", "relic", 5, "Coarnele Zimbrului", rgb(0xe6bd64)},
    {"relic_lantern", "relic", 6, "Felinarul Străbunilor", rgb(0xff993d)},
    {"relic_book", "relic", 7, "Cartea Solomonarului", rgb(0x7ceca8)},
    {"relic_compass", "relic", 8, "Busola Mării", rgb(0x61dada)},
    {"relic_key", "relic", 9, "Cheia Strigoilor", rgb(0xda638b)},
    {"relic_core", "relic", 10, "Inima reactorului", rgb(0x43e9ff)},
    {"relic_prism", "relic", 11, "Prisma vidului", rgb(0xb974ff)},
    {"relic_hourglass", "relic", 12, "Clepsidra destinului", rgb(0xffe6a2)},
    {"trail_petals", "trail", 1, "Pașii Sânzienelor", rgb(0xffd764)},
    {"trail_frost", "trail", 2, "Pulbere de brumă", rgb(0x91e4ff)},
    {"trail_embers", "trail", 3, "Cărarea jarului", rgb(0xff763c)},
    {"trail_circuit", "trail", 4, "Pași de circuit", rgb(0x39f1e5)},
    {"trail_stars", "trail", 5, "Dâra stelelor", rgb(0xbe94ff)},
    {"trail_tide", "trail", 6, "Spuma mării", rgb(0x62c9ef)},
    {"sigil_hora", "sigil", 1, "Hora de lumină", rgb(0xffd764)},
    {"sigil_solar", "sigil", 2, "Pecetea solară", rgb(0xffa44a)},
    {"sigil_dragon", "sigil", 3, "Ochiul Balaurului", rgb(0x7ee99b)},
    {"sigil_compass", "sigil", 4, "Roza vânturilor", rgb(0x7cdbff)},
    {"sigil_hex", "sigil", 5, "Matricea neon", rgb(0x40e9e5)},
    {"sigil_eclipse", "sigil", 6, "Eclipsa violetă", rgb(0xbd83ff)},
    {"aura_sanziene", "aura", 5, "Hora Sânzienelor", {1, 0.77, 0.32}},
    {"aura_tide", "aura", 6, "Marea de Sticlă", {0.3, 0.75, 0.92}},
    {"aura_circuit", "aura", 7, "Circuitul infinit", {0.45, 0.9, 1}},
    {"back_sun", "ornament", 1, "Roata Sânzienelor", GOLD},
    {"back_circuit", "ornament", 2, "Coroana circuitelor", GOLD},
    {"name_gold", "name", 1, "Nume auriu", {1, 0.82, 0.35}},
    {"name_neon", "name", 2, "Nume neon", {0.4, 0.95, 1}},
    {"name_crimson", "name", 3, "Nume purpuriu", {1, 0.35, 0.45}},
    {"pet_gold", "pet", 1, "Companion de aur", {1, 0.78, 0.3}},
    {"pet_violet", "pet", 2, "Companion violet", {0.72, 0.4, 1}},
    {"pet_crimson", "pet", 3, "Companion de jar", {1, 0.35, 0.2}},
    {"coat_neon", "coat", 1, "Blană de neon", {0.3, 0.95, 1}},
    {"coat_ember", "coat", 2, "Blană de jar", {1, 0.45, 0.12}},
    {"coat_void", "coat", 3, "Blană de umbră", {0.62, 0.35, 1}},
    {"blade_gold", "blade", 1, "Lamă de aur", {1, 0.78, 0.3}},
    {"blade_frost", "blade", 2, "Lamă de ger", {0.45, 0.85, 1}},
    {"blade_void", "blade", 3, "Lama vidului", {0.6, 0.3, 1}},
    {"aura_ember", "aura", 1, "Aură de jar", {1, 0.45, 0.1}},
    {"aura_frost", "aura", 2, "Aură de ger", {0.6, 0.9, 1}},
    {"aura_neon", "aura", 3, "Aură neon", {1, 0.25, 0.85}},
    {"aura_shadow", "aura", 4, "Aură de umbră", {0.45, 0.2, 0.85}},
    {"mut_gold", "mutc", 1, "Mutații aurii", {1, 0.8, 0.3}},
    {"mut_ice", "mutc", 2, "Mutații de gheață", {0.55, 0.9, 1}},
    {"mut_blood", "mutc", 3, "Mutații de sânge", {0.95, 0.12, 0.18}},
    {"fe_andrei_2026", "ornament", 3, "Usturoiul de Sf. Andrei 2026", GOLD, "Sf. Andrei 2026"},
    {"fe_ignat_2026", "ornament", 4, "Colțul de Ignat 2026", GOLD, "Ignatul 2026"},
    {"fe_colinde_2026", "relic", 13, "Steaua colindătorilor 2026", rgb(0xffd25a), "Colindele 2026"},
    {"fe_anulnou_2027", "ornament", 5, "Masca Caprei 2027", GOLD, "Anul Nou 2027"},
    {"fe_boboteaza_2027", "ornament", 6, "Crucea de Bobotează 2027", GOLD, "Boboteaza 2027"},
    {"fe_dragobete_2027", "ornament", 7, "Ghiocelul de Dragobete 2027", GOLD, "Dragobetele 2027"},
    {"fe_martisor_2027", "ornament", 8, "Mărțișorul 2027", GOLD, "Mărțișorul 2027"},
    {"fe_paste_2027", "ornament", 9, "Oul roșu 2027", GOLD, "Paștele 2027"},
    {"fe_paparuda_2027", "ornament", 10, "Cununa Paparudei 2027", GOLD, "Paparuda 2027"},
    {"fe_rusalii_2027", "ornament", 11, "Pelinul de Rusalii 2027", GOLD, "Rusaliile 2027"},
    {"fe_sanziene_2027", "ornament", 12, "Coronița de Sânziene 2027", GOLD, "Sânzienele 2027"},
    {"fe_sumedru_2027", "ornament", 13, "Tăciunele de Sumedru 2027", GOLD, "Focul de Sumedru 2027"},
};
// clang-format on
constexpr struct { std::string_view kind; int first; u32 mask; } PLACES[] = {
    {"name", 1, 3}, {"pet", 3, 3}, {"coat", 5, 3}, {"blade", 7, 3}, {"aura", 9, 7}, {"mutc", 12, 3}, {"ornament", 14, 3}, {"relic", 16, 15}, {"trail", 20, 7}, {"sigil", 23, 7}};
constexpr int LATE_ORNAMENT = 4, LATE = 26;  // the first that has no room among the others, and where they stand
constexpr u32 LATE_MASK = 15;

/// Each year's keepsakes are rows of their own, with the first ones' numbers and looks.
std::map<std::string_view, Cosmetic> later_years() {
  constexpr i64 LAST = 2030;                                     // no later year has any yet
  constexpr size_t YEAR = 4;                                    // letters
  static std::deque<std::string> texts;
  std::map<std::string_view, Cosmetic> all;
  for (const Cosmetic& first : ALL) {
    if (!first.won()) continue;
    for (i64 year = to_whole(first.id.substr(first.id.size() - YEAR)) + 1; year <= LAST; ++year) {
      const auto of_year = [&](std::string_view text) -> std::string_view {
        return texts.emplace_back(std::string(text.substr(0, text.size() - YEAR)) + std::to_string(year));
      };
      Cosmetic c = first;
      c.id = of_year(first.id), c.name = of_year(first.name), c.feast = of_year(first.feast);
      all.emplace(c.id, c);
    }
  }
  return all;
}
}  // namespace

std::span<const Cosmetic> cosmetics::all() { return ALL; }
const CosmeticKind* cosmetics::kind(std::string_view key) {
  for (const CosmeticKind& k : KINDS) if (k.key == key) return &k;
  return nullptr;
}
const Cosmetic* cosmetics::find(std::string_view id) {
  for (const Cosmetic& c : ALL) if (c.id == id) return &c;
  static const std::map<std::string_view, Cosmetic> later = later_years();
  const auto won = later.find(id);
  return won == later.end() ? nullptr : &won->second;
}
const Cosmetic* cosmetics::find(std::string_view kind, int number) {
  for (const Cosmetic& c : ALL) if (c.kind == kind && c.number == number) return &c;
  return nullptr;
}

u32 cosmetics::with(u32 bits, const Cosmetic& c) {
  const bool late = c.kind == "ornament" && c.number >= LATE_ORNAMENT;
  for (const auto& place : PLACES) if (place.kind == c.kind) bits = (bits & ~(place.mask << place.first)) | (late ? 0 : u32(c.number) << place.first);
  if (c.kind == "ornament") bits = (bits & ~(LATE_MASK << LATE)) | (late ? u32(c.number - LATE_ORNAMENT + 1) << LATE : 0);
  return bits;
}
u32 cosmetics::bits(const Worn& on, bool patron) {
  u32 all = patron ? PATRON : 0;
  for (const auto& [kind, id] : on) if (const Cosmetic* c = find(id); c && c->kind == kind) all = with(all, *c);
  return all;
}
int cosmetics::number(u32 bits, std::string_view kind) {
  int n = 0;
  for (const auto& place : PLACES) if (place.kind == kind) n = int(bits >> place.first & place.mask);
  if (const int late = int(bits >> LATE & LATE_MASK); kind == "ornament" && !n && late) n = late + LATE_ORNAMENT - 1;
  return n;
}
Color cosmetics::name_color(u32 bits) {
  const int chosen = number(bits, "name");
  const Cosmetic* c = find("name", chosen ? chosen : int(bits & PATRON));
  return c ? c->color : Color(0, 0, 0, 0);
}
