#include "game/fight/skills/subclasses.h"

// clang-format off
static constexpr SubclassRow ROWS[] = {
  {"secerator", "Secerătorul", "coasa: tai în jur și bei viața celor tăiați", {0.55, 0.75, 1}, false, {
    {.name = "Coasa spectrală", .kind = "scythe", .cost = 30, .cd = 8, .rate = 1.15, .anim = "se_scythe", .at = 0.35, .tip = "o coasă de lumină albastră taie tot ce e în jurul tău ({radius} m); te vindeci cu {part%} din cât a tăiat", .mult = 1.8, .radius = 5, .part = 0.2, .aim = 5},
    {.name = "Recolta", .kind = "harvest", .cost = 30, .cd = 14, .rate = 1.1, .anim = "se_harvest", .at = 0.4, .tip = "mâini spectrale îi trag spre tine pe toți dușmanii de până la {radius} m și îi rănesc", .mult = 1.2, .radius = 9, .hold = 0.8, .dist = 1.6, .aim = 9},
    {.name = "Pactul morții", .kind = "pact", .cost = 35, .cd = 30, .rate = 1, .anim = "se_pact", .at = 0.4, .tip = "{seconds} s: lovești cu {mult%} mai tare și fiecare lovitură te vindecă cu {part%} din ea", .mult = PACT_HARM, .seconds = 10, .part = PACT_HEALS}}},
  {"totemist", "Totemistul", "totemurile: înfigi puteri în pământ, pentru tine și ai tăi", {0.45, 0.85, 1}, false, {
    {.name = "Totemul războiului", .kind = "totem", .cost = 30, .cd = 20, .rate = 1.1, .anim = "to_war", .at = 0.45, .tip = "un totem {seconds} s: tu și aliații de până la {reach} m loviți cu {part%} mai tare; dușmanii de lângă el sunt răniți de două ori pe secundă", .mult = 0.3, .radius = 5, .seconds = 10, .part = 0.25, .reach = 8, .fx = "war"},
    {.name = "Totemul legător", .kind = "totem", .cost = 30, .cd = 16, .rate = 1, .anim = "to_bind", .at = 0.42, .tip = "un totem {seconds} s: dușmanii de până la {radius} m sunt încetiniți și răniți de două ori pe secundă", .mult = 0.25, .radius = 7, .seconds = 8, .fx = "bind"},
    {.name = "Totemul vieții", .kind = "totem", .cost = 35, .cd = 24, .rate = 1.1, .anim = "to_life", .at = 0.5, .tip = "un totem {seconds} s: tu și aliații de până la {reach} m vă vindecați {part%} pe secundă", .seconds = 8, .part = 0.03, .reach = 8, .fx = "life"}}},
  {"evocator", "Evocatorul", "chemările: spirite care luptă pentru tine", {0.6, 0.7, 1}, false, {
    {.name = "Gardianul spectral", .kind = "spirit", .cost = 35, .cd = 25, .rate = 1.1, .anim = "ev_guard", .at = 0.3, .tip = "{seconds} s un războinic de lumină albastră luptă lângă tine și îți lovește ținta cam o dată pe secundă", .mult = 0.9, .seconds = 14},
    {.name = "Ruptura", .kind = "rift", .cost = 35, .cd = 14, .rate = 1, .anim = "ev_rift", .at = 0.55, .tip = "o ruptură se deschide la ținta de până la {aim} m: îi trage pe cei din jur ({radius} m) spre ea {seconds} s, apoi explodează", .mult = 2.2, .radius = 6, .seconds = 1.5, .aim = 16},
    {.name = "Roata spiritelor", .kind = "orbit", .cost = 30, .cd = 18, .rate = 1, .anim = "ev_wheel", .at = 0.5, .tip = "{seconds} s, spirite se rotesc în jurul tău și îi lovesc de două ori pe secundă pe dușmanii de până la {radius} m", .mult = 0.45, .radius = 4, .seconds = 8}}},
  {"hacker", "Hackerul", "tehnologia: îi întorci, le furi viața, le rescrii pixelii", {0.75, 0.4, 1}, true, {
    {.name = "Telefonul", .kind = "hack", .cost = 30, .cd = 16, .rate = 1, .anim = "hk_phone", .at = 0.55, .tip = "îndrepți telefonul spre un monstru ({aim} m): își schimbă culoarea și {seconds} s luptă de partea ta, cu daune și viteză mai mari (nu și căpeteniile)", .mult = 1.5, .speed = 1.4, .seconds = 4, .aim = 14},
    {.name = "Laptopul", .kind = "laptop", .cost = 35, .cd = 14, .rate = 1, .anim = "hk_laptop", .at = 0.7, .tip = "doar dacă nu ai fost lovit în ultimele {delay} s: iei un procent din viața a până la 4 dușmani ({aim} m), mai mare cu nivelul skill-ului", .mult = 0.3, .part = 0.06, .delay = 2, .aim = 12},
    {.name = "Interceptarea", .kind = "intercept", .cost = 30, .cd = 15, .rate = 1, .anim = "hk_intercept", .at = 0.5, .tip = "rescrii pixelii din jurul dușmanilor de lângă ținta ta ({aim} m): stau amețiți {hold} s, glitch-uiți", .mult = 0.6, .radius = 4.5, .hold = 2, .aim = 12}}},
};
// clang-format on

const std::span<const SubclassRow> SUBS = ROWS;
const SubclassRow* find_subclass(std::string_view key) {
  for (const SubclassRow& s : ROWS) if (key == s.key) return &s;
  return nullptr;
}
