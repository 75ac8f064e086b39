#include "game/people/player/schemes.h"

// clang-format off
static constexpr Scheme ROWS[] = {
  {.key = "izbitura", .klass = "razboinic", .name = "Izbitura cu scutul", .keys = "Shift + click",
   .anim = "sh_bash", .rate = 1.2, .len = 0.66, .cost = 10, .cd = 3.0, .hits = {{{0.22, 0.6, 2.2, 1.0, 12, 1.2}}}, .carry = {0.1, 0.25, 0.6}},
  {.key = "napustire", .klass = "razboinic", .name = "Năpustirea cu scutul", .keys = "Shift + W + click",
   .anim = "sh_charge", .rate = 1.1, .len = 0.95, .cost = 15, .cd = 5.0, .hits = {{{0.25, 1.0, 1.7, 1.2, 14, 0.8}, {0.4, 1.0, 1.7, 1.2, 14, 0.8}}}, .carry = {0.12, 0.55, 4.5}},
  {.key = "furtuna", .klass = "razboinic", .name = "Furtuna de oțel", .keys = "click, click, W + click",
   .anim = "sw_combo", .rate = 1.3, .len = 2.25, .cost = 25, .cd = 6.0, .hits = {{{0.21, 0.9, 2.6, 1.65, 8, 0}, {0.56, 0.9, 2.6, 1.65, 8, 0}, {0.9, 0.9, 2.6, 1.65, 8, 0}, {1.21, 1.3, 2.8, 1.8, 13, 0.5}}}, .carry = {0, 1.25, 2.4}},
  {.key = "rotire", .klass = "razboinic", .name = "Rotirea", .keys = "click, click, A sau D + click",
   .anim = "sw_spin", .rate = 1.0, .len = 0.98, .cost = 20, .cd = 5.0, .hits = {{{0.36, 1.1, 2.7, 3.2, 10, 0}, {0.55, 1.1, 2.7, 3.2, 10, 0}}}, .carry = {0, 0, 0}},
  {.key = "retragere", .klass = "razboinic", .name = "Tăietura în retragere", .keys = "click, click, S + click",
   .anim = "sw_back", .rate = 1.0, .len = 0.95, .cost = 15, .cd = 4.0, .hits = {{{0.37, 1.3, 2.5, 1.4, 9, 0}}}, .carry = {0.12, 0.34, -2.0}},
  {.key = "salt", .klass = "razboinic", .name = "Lovitura din salt", .keys = "Space, apoi click în aer",
   .anim = "sw_leap", .rate = 1.0, .len = 0.85, .cost = 15, .cd = 4.0, .hits = {{{0.24, 1.6, 2.6, 1.7, 12, 0.6, "slam"}}}, .carry = {0, 0.22, 1.0}, .down = 9.0},
  {.key = "spate", .klass = "asasin", .name = "Lovitura din spate", .keys = "click, click, W + click",
   .anim = "sk_dash", .rate = 2.2, .len = 0.62, .cost = 20, .cd = 5.0, .hits = {{{0.16, 1.8, 2.4, 1.4, 6, 0.5}}}, .carry = {0.04, 0.26, 4.5}, .start = "shadow_step"},
  {.key = "aruncare", .klass = "asasin", .name = "Salt înapoi și pumnal", .keys = "click, click, S + click",
   .anim = "h_roll", .rate = 1.6, .len = 0.72, .cost = 15, .cd = 4.0, .carry = {0.02, 0.3, -3.2}, .shot = {0.4, 1.6, 30, "knife", "poison"}},
  {.key = "dans", .klass = "asasin", .name = "Dansul lamelor", .keys = "click, click, A sau D + click",
   .anim = "sk_flurry", .rate = 1.5, .len = 1.3, .cost = 20, .cd = 5.0, .hits = {{{0.22, 0.7, 2.4, 1.6, 4, 0}, {0.42, 0.7, 2.4, 1.6, 4, 0}, {0.62, 0.7, 2.4, 1.6, 4, 0}, {0.86, 1.1, 2.6, 1.9, 9, 0.3}}}, .carry = {0, 0.9, 1.5}},
  {.key = "cadere", .klass = "asasin", .name = "Căderea din umbră", .keys = "Space, apoi click în aer",
   .anim = "sw_leap", .rate = 1.1, .len = 0.78, .cost = 15, .cd = 4.0, .hits = {{{0.22, 1.8, 2.4, 3.14, 8, 0.8, "vanish"}}}, .carry = {0, 0.2, 1.0}, .down = 9.0},
  {.key = "salt_inapoi", .klass = "vanator", .name = "Saltul înapoi", .keys = "S (de la țintă) + click",
   .anim = "h_roll", .rate = 1.5, .len = 0.72, .cost = 15, .cd = 4.0, .carry = {0.02, 0.32, -3.5}, .shot = {0.42, 1.5, 36, "arrow_big"}},
  {.key = "recul", .klass = "vanator", .name = "Săgeata de recul", .keys = "Shift + click",
   .anim = "h_shot", .rate = 1.6, .len = 0.55, .cost = 12, .cd = 3.0, .carry = {0.3, 0.45, -1.5}, .shot = {0.3, 1.3, 40, "arrow_big", "stun"}},
  {.key = "pas_arcan", .klass = "mag", .name = "Pasul arcan", .keys = "S (de la țintă) + click",
   .anim = "m_cast", .rate = 1.5, .len = 0.55, .cost = 15, .cd = 4.0, .carry = {0.02, 0.12, -4.5}, .start = "blink", .shot = {0.28, 1.5, 26, "arcane"}},
  {.key = "unda", .klass = "mag", .name = "Unda de șoc", .keys = "Shift + click",
   .anim = "m_nova", .rate = 1.4, .len = 0.75, .cost = 18, .cd = 5.0, .carry = {0, 0, 0}, .burst = {0.3, 3.6, 1.2, "frost", "chill"}},
  {.key = "retragere_l", .klass = "ocrotitor", .name = "Retragerea luminii", .keys = "S (de la țintă) + click",
   .anim = "m_cast", .rate = 1.4, .len = 0.6, .cost = 15, .cd = 5.0, .carry = {0.02, 0.25, -3.0}, .shot = {0.32, 1.3, 30, "holy"}, .heal = 0.08},
  {.key = "orbire", .klass = "ocrotitor", .name = "Lumina orbitoare", .keys = "Shift + click",
   .anim = "p_bless", .rate = 1.8, .len = 0.6, .cost = 18, .cd = 6.0, .carry = {0, 0, 0}, .burst = {0.25, 4.0, 0.9, "holy", "stun"}},
};
// clang-format on
const std::span<const Scheme> SCHEMES = ROWS;

std::vector<const Scheme*> class_schemes(std::string_view klass) {
  std::vector<const Scheme*> all;
  for (const Scheme& s : ROWS) if (klass == s.klass) all.push_back(&s);
  return all;
}
const Scheme* find_scheme(std::string_view key) {
  for (const Scheme& s : ROWS) if (key == s.key) return &s;
  return nullptr;
}
bool steers_chains(std::string_view klass) { return klass == "razboinic" || klass == "asasin"; }
std::string_view final_shot(std::string_view klass) {
  constexpr std::pair<std::string_view, std::string_view> NAMES[] = {
      {"vanator", "Săgeata triplă"}, {"mag", "Explozia arcană"}, {"ocrotitor", "Lumina vie"}, {"hacker", "Discul zero-day"}};
  for (auto& [k, name] : NAMES) if (k == klass) return name;
  return {};
}
