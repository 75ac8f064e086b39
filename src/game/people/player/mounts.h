// What carries a character and what follows him, in the order of the wire: place + 1, 0 for none.
#pragma once
#include <algorithm>
#include <iterator>
#include <string_view>
#include "engine/base/numbers.h"

struct MountRow {
  const char *key, *name;
  double speed, seat;  // the share that it adds to his pace; metres over the ground
  i64 price = 0;       // kreds; 0: it is won
};
// clang-format off
inline constexpr MountRow MOUNTS[] = {
    {"mwolf",   "Lupul de călărie",        0.55, 0.62},
    {"mbear",   "Ursul de război",         0.45, 0.78},
    {"hover",   "Placa neon",              0.75, 0.35},
    {"mwolf_w", "Lupul alb al munților",   0.6,  0.62, 250'000},
    {"mwolf_s", "Lupul spectral",          0.65, 0.62, 600'000},
    {"mbear_g", "Ursul de aur",            0.5,  0.78, 1'000'000},
};
// clang-format on
struct PetRow {
  const char *key, *name, *about;
  double kreds = 0, xp = 0;          // the share that it adds to what he is paid
  double reach = 0;                  // metres within which it picks up what lies there
  double critical = 0, chiefs = 0;   // per cent: his chance of critical blows, his harm to chiefs
};
inline constexpr PetRow PETS[] = {
    {"fox", "Vulpița spectrală", "+10% kreds de la monștri", .kreds = 0.1},
    {"wolf", "Lupișorul spectral", "+6% experiență", .xp = 0.06},
    {"slime", "Gelatina lacomă", "strânge singură ce cade lângă tine (6 m)", .reach = 6},
    {"drone", "Drona hackerului", "+4% lovituri critice; luminează în jur", .critical = 4},
    {"imp", "Drăcușorul turnului", "+5% daune contra căpeteniilor, +5% kreds", .kreds = 0.05, .chiefs = 5},
};
constexpr const char* SUBCLASSES[] = {"secerator", "totemist", "evocator", "hacker"};

constexpr std::string_view key_of(const char* key) { return key; }
constexpr std::string_view key_of(const auto& row) { return row.key; }
/// A number of such a list, and back; beyond it is none.
template <class List> int number_in(const List& list, std::string_view key) {
  const auto at = std::find_if(std::begin(list), std::end(list), [key](const auto& row) { return key_of(row) == key; });
  return at == std::end(list) ? 0 : int(at - std::begin(list)) + 1;
}
template <class List> std::string_view name_in(const List& list, i64 number) { return number > 0 && size_t(number) <= std::size(list) ? key_of(list[number - 1]) : ""; }
inline const MountRow* find_mount(std::string_view key) {
  const int number = number_in(MOUNTS, key);
  return number ? &MOUNTS[number - 1] : nullptr;
}
