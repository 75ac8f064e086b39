// What an account wears beside its characters' gear: colours, lights, ornaments. They are bought at the game's website or won at a feast,
// change nothing in a fight, and travel to all screens as 32 bits.
#pragma once
#include <map>
#include <span>
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

struct Cosmetic {
  std::string_view id, kind;
  int number;                                                   // within its kind, as it travels
  std::string_view name;
  Color color;                                                  // by which it is known in lists; a relic's, sigil's or trail's own light
  std::string_view feast{};                                     // at which alone it is won: nobody can buy it, or take it away
  bool won() const { return !feast.empty(); }
};
struct CosmeticKind {
  std::string_view key, title;
  i64 price;                                                    // in Durod, while the website hasn't said another one
  std::string_view about{};                                     // what such a thing does, where its name doesn't tell
};

namespace cosmetics {
constexpr CosmeticKind KINDS[] = {                              // in the order of the wardrobe
    {"name", "Numele", 400}, {"blade", "Arma", 800}, {"aura", "Aura", 1200}, {"pet", "Companionul", 600}, {"coat", "Montura", 900},
    {"mutc", "Mutațiile", 700}, {"ornament", "Podoabe", 1500}, {"relic", "Relicve", 1600, "Relicvă tridimensională care plutește lângă umăr."},
    {"trail", "Urme", 900, "Urme luminoase care apar în mers și se sting treptat."},
    {"sigil", "Sigilii", 1100, "Sigiliu animat de lumină la picioarele personajului."}};
const CosmeticKind* kind(std::string_view key);                 // null when there is none
std::span<const Cosmetic> all();                                // of the feasts' keepsakes the first year's
const Cosmetic* find(std::string_view id);                      // null when there is none; also a later year's keepsake
const Cosmetic* find(std::string_view kind, int number);

// ---- as they travel
constexpr u32 PATRON = 1;
using Worn = std::map<std::string, std::string>;                // by kind
u32 bits(const Worn& on, bool patron);
int number(u32 bits, std::string_view kind);                    // that is worn; 0: nothing
inline const Cosmetic* worn(u32 bits, std::string_view kind) { return find(kind, number(bits, kind)); }
u32 with(u32 bits, const Cosmetic& c);                          // the same body, wearing it
/// Of his name; one that can't be seen: the usual. A Patron's is golden.
Color name_color(u32 bits);
}  // namespace cosmetics

/// Server: what a character shows of them, in his pockets.
struct CosmeticBits { u32 all = 0; };
