#include "game/people/player/classes.h"

// clang-format off
const std::array<ClassRow, 6> CLASSES{{
  {"razboinic", "Războinic", "w_iron", true, 400, 1.0, "luptă de aproape, cu sabie și scut; combinații de taste, parare",
   {}, {{"zid", "Zidul"}, {"furie", "Furia"}}},
  {"vanator", "Vânător", "w_bow", false, 340, 0.95, "de departe, cu arcul; rostogolire, capcane",
   {"h_shot", 1.25, 0.47, 0.78, 18, "arrow"}, {{"fiara", "Fiara"}, {"soim", "Ochiul de șoim"}}},
  {"mag", "Mag", "w_staff", false, 290, 1.0, "vrăji de foc și de gheață, de departe; puternic, dar fragil",
   {"m_cast", 1.35, 0.3, 0.62, 15, "arcane"}, {{"gheata", "Gheața"}, {"focul", "Focul"}}},
  {"ocrotitor", "Ocrotitor", "w_mace", true, 360, 0.85, "vindecă și ocrotește; ce vindecă devine lumină care lovește",
   {"m_cast", 1.2, 0.34, 0.7, 11, "holy"}, {{"lumina", "Lumina"}, {"judecata", "Judecata"}}},
  {"asasin", "Asasin", "w_dagger", false, 320, 1.0, "iute, cu pumnale; se ascunde în umbră și lovește din spate",
   {}, {{"umbra", "Umbra"}, {"otrava", "Otrava"}}},
  {"hacker", "Hacker", "w_keyboard", false, 330, 1.0, "aruncă CD-uri (pică din monștri), fără ele lovește cu mănușile-taser; daune și control (deblocat în Cybercity)",
   {"throw", 1.45, 0.4, 0.68, 14, "cd"}, {{"glitch", "Glitch"}, {"botnet", "Botnet"}}},
}};
// clang-format on

template <class Rows> static auto find_in(const Rows& rows, std::string_view key) -> decltype(&rows[0]) {
  for (auto& r : rows) if (key == r.key) return &r;
  return nullptr;
}
const ClassRow* find_class(std::string_view key) { return find_in(CLASSES, key); }
const SpeciesRow* find_race(std::string_view key) { return find_in(RACES, key); }

namespace {
// clang-format off
constexpr SkillRow WARRIOR[] = {
  {.name = "Lovitură grea", .kind = "heavy", .cost = 20, .cd = 4.0, .rate = 1.25, .anim = "sk_heavy", .at = 0, .tip = "sare și lovește de sus, de {mult} ori mai tare, și aruncă dușmanul înapoi", .mult = 2.4},
  {.name = "Tăieturi iuți", .kind = "flurry", .cost = 30, .cd = 7.0, .rate = 1.3, .anim = "sk_flurry", .at = 0, .tip = "două tăieturi largi care lovesc tot ce are înainte"},
  {.name = "Năvală", .kind = "dash", .cost = 35, .cd = 10.0, .rate = 1.3, .anim = "sk_dash", .at = 0, .tip = "se năpustește până la {aim} m la țintă, împinge fiarele din cale (nu și căpeteniile) și le străpunge pe toate", .aim = 12},
  {.name = "Strigăt de luptă", .kind = "call", .cost = 25, .cd = 25.0, .rate = 1.15, .anim = "sk_call", .at = 0, .tip = "{seconds} secunde lovește cu {part%} mai tare", .seconds = 12, .part = 0.3},
};
constexpr SkillRow HUNTER[] = {
  {.name = "Săgeată străpungătoare", .kind = "pierce", .cost = 20, .cd = 4.0, .rate = 0.9, .anim = "h_shot", .at = 0.62,
   .tip = "o săgeată grea (de {mult} ori mai tare) care trece prin toți dușmanii din linie, până la {reach} m; fiecare următor ia cu {part%} mai puțin",
   .mult = 2.6, .speed = 45, .part = 0.15, .reach = 20, .fx = "arrow_big"},
  {.name = "Ploaie de săgeți", .kind = "rain", .cost = 35, .cd = 9.0, .rate = 1.0, .anim = "h_volley", .at = 0.6,
   .tip = "săgețile cad {seconds} s pe un cerc de {radius} m înaintea ta, spre țintă (cel mult {dist} m): lovesc de două ori pe secundă tot ce e înăuntru și îl încetinesc",
   .mult = 0.85, .radius = 4, .seconds = 3, .dist = 6, .fx = "arrow"},
  {.name = "Capcană", .kind = "trap", .cost = 25, .cd = 12.0, .rate = 1.4, .anim = "h_trap", .at = 0.7,
   .tip = "pusă la picioare: prinde și rănește primul monstru",
   .mult = 2.0, .hold = 4},
  {.name = "Rostogolire", .kind = "roll", .cost = 15, .cd = 6.0, .rate = 1.4, .anim = "h_roll", .at = 0,
   .tip = "se rostogolește înapoi; nimic nu-l atinge cât durează",
   .dist = 6},
};
constexpr SkillRow MAGE[] = {
  {.name = "Minge de foc", .kind = "bolt", .cost = 18, .cd = 3.0, .rate = 1.0, .anim = "m_fire", .at = 0.35,
   .tip = "explodează pe țintă și pe cei de lângă ea",
   .mult = 2.4, .speed = 22, .burst = 2.4, .fx = "fire"},
  {.name = "Nova de gheață", .kind = "nova", .cost = 30, .cd = 9.0, .rate = 1.0, .anim = "m_nova", .at = 0.4,
   .tip = "îngheață tot ce e în jur: mai încet 4 secunde",
   .mult = 1.6, .radius = 6, .fx = "frost", .status = "chill"},
  {.name = "Meteor", .kind = "meteor", .cost = 45, .cd = 14.0, .rate = 0.8, .anim = "m_enter", .at = 0.6,
   .tip = "un bolovan de foc cade pe țintă",
   .mult = 4.2, .radius = 4.5, .delay = 1.0, .fx = "fire"},
  {.name = "Pas prin aer", .kind = "blink", .cost = 15, .cd = 7.0, .rate = 1.0, .anim = "m_blink", .at = 0.1,
   .tip = "dispare și apare {dist} m mai încolo",
   .dist = 9},
};
constexpr SkillRow PROTECTOR[] = {
  {.name = "Lumină vindecătoare", .kind = "heal", .cost = 25, .cd = 5.0, .rate = 1.0, .anim = "p_heal", .at = 0.55,
   .tip = "îi vindecă pe el și pe cei din jur ({radius} m); tot ce vindecă se strânge în Lumina adunată, pe care următorul lui atac o descarcă",
   .radius = 10, .part = 0.35},
  {.name = "Scutul luminii", .kind = "ward", .cost = 30, .cd = 18.0, .rate = 2.0, .anim = "p_bless", .at = 0.3,
   .tip = "{seconds} s, el și cei din jur primesc cu {part%} mai puțin; tot ce oprește scutul se strânge în Lumina adunată",
   .radius = 10, .seconds = 12, .part = 0.45},
  {.name = "Pedeapsa sfântă", .kind = "cross", .cost = 30, .cd = 8.0, .rate = 1.0, .anim = "p_cross", .at = 0.5,
   .tip = "lovește pământul: o cruce de lumină de {radius} m pornește în patru direcții, arde și amețește tot ce prinde; descarcă Lumina adunată în cel mai apropiat dușman",
   .mult = 1.8, .radius = 7, .fx = "holy", .status = "stun"},
  {.name = "Rază de lumină", .kind = "beam", .cost = 18, .cd = 3.5, .rate = 1.0, .anim = "p_beam", .at = 0.3,
   .tip = "o rază continuă, 1,2 s: cu un aliat aproape ({aim} m) vă leagă - dușmanii dintre voi ard, el se vindecă; singur, arde tot ce e în linie spre țintă și te vindecă puțin. Descarcă Lumina adunată în primul dușman atins",
   .mult = 0.85, .aim = 12, .fx = "holy"},
};
constexpr SkillRow ASSASSIN[] = {
  {.name = "Pas din umbră", .kind = "leap", .cost = 25, .cd = 7.0, .rate = 1.0, .anim = "a_step", .at = 0.3,
   .tip = "se topește în umbră, apare lângă ținta de până la {aim} m și o străpunge",
   .mult = 2.2, .radius = 2.2, .aim = 10},
  {.name = "Vârtejul lamelor", .kind = "slide", .cost = 20, .cd = 6.0, .rate = 1.0, .anim = "a_whirl", .at = 0.08,
   .tip = "țâșnește {dist} m printre dușmani, rotindu-se, și îi taie pe toți",
   .mult = 1.6, .dist = 7},
  {.name = "Lame otrăvite", .kind = "poison", .cost = 20, .cd = 20.0, .rate = 1.0, .anim = "a_coat", .at = 0.3,
   .tip = "{seconds} s, loviturile lui otrăvesc",
   .seconds = 15},
  {.name = "În umbră", .kind = "stealth", .cost = 30, .cd = 16.0, .rate = 1.0, .anim = "a_crouch", .at = 0,
   .tip = "monștrii nu-l mai văd; prima lovitură e triplă",
   .seconds = 6},
};
constexpr SkillRow HACKER[] = {
  {.name = "Virusul", .kind = "bolt", .cost = 18, .cd = 3.0, .rate = 1.2, .anim = "throw", .at = 0.42,
   .tip = "un CD infectat pe țintă se sparge ({burst} m) și îi infectează pe toți cei atinși: o infecție care se adună (până la 5 straturi, 3 pe căpetenii) și roade viață în fiecare secundă; când un infectat moare, virusul sare pe cei doi cei mai apropiați. Cu CD-uri, două straturi deodată",
   .mult = 2.0, .speed = 26, .burst = 2.0, .fx = "virus", .status = "virus"},
  {.name = "Nodul", .kind = "node", .cost = 30, .cd = 12.0, .rate = 1.3, .anim = "throw", .at = 0.4,
   .tip = "arunci un terminal hackuit pe teren: o dată pe secundă descarcă un arc electric și îl trece prin toți infectații din jur ({radius} m). Apeși din nou: explodează - EMP, îi amețește și le dublează infecția",
   .radius = 8, .seconds = 12},
  {.name = "DDoS", .kind = "flood", .cost = 30, .cd = 8.0, .rate = 1.0, .anim = "hk_flood", .at = 0.55,
   .tip = "inunzi tot ce e în fața ta cu trafic: un val de pachete lovește toți dușmanii dintr-un con de {reach} m, îi împinge înapoi și le pune câte un strat de Virus",
   .mult = 1.8, .dist = 1.5, .reach = 14},
  {.name = "Rollback", .kind = "rollback", .cost = 25, .cd = 18.0, .rate = 1.0, .anim = "hk_rollback", .at = 0.12,
   .tip = "derulezi înapoi: te întorci unde erai acum {seconds} secunde, cu viața de atunci (dacă era mai multă)",
   .seconds = 3},
};
// clang-format on
}  // namespace

std::span<const SkillRow> skills_of(const ClassRow& c) {
  const std::span<const SkillRow> all[] = {WARRIOR, HUNTER, MAGE, PROTECTOR, ASSASSIN, HACKER};
  return all[&c - &CLASSES[0]];
}
