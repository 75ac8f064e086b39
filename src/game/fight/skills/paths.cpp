#include "game/fight/skills/paths.h"

// clang-format off
static constexpr PathRow ROWS[] = {
  {"zid", "razboinic", "Zidul", "Scutul: ții locul și întorci loviturile.", "Izbitura cu scutul amețește 1,5 s; fereastra de parare e cu 60% mai lungă.", {
    {.name = "Bastionul", .kind = "bastion", .cost = 30, .cd = 14, .rate = 1, .anim = "sk_bastion", .at = 0, .tip = "3 s în spatele scutului, mergând încet: din față trece doar 15%, iar o parte din lovitură se întoarce; la sfârșit izbește tot ce are înainte", .shield = true},
    {.name = "Răspunsul de oțel", .kind = "answer", .cost = 15, .cd = 8, .rate = 1, .anim = "sk_block", .at = 0, .tip = "o secundă de pândă: prima lovitură nu-l atinge, iar el o întoarce de trei ori mai tare și îl amețește pe atacator (sparge și garda)"}}},
  {"furie", "razboinic", "Furia", "Sângele: cu cât e mai rănit, cu atât lovește mai tare.", "După o lovitură de final, geamănul lui spectral mai lovește o dată (60%) și îl vindecă 8%.", {
    {.name = "Setea de sânge", .kind = "frenzy", .cost = 25, .cd = 20, .rate = 1, .anim = "shout", .at = 0.35, .tip = "10 s: lovește cu 30% mai iute, fiecare lovitură îi dă înapoi un sfert din ea, pierde 2% din viață pe secundă, iar sub jumătate lovește cu 40% mai tare"},
    {.name = "Execuția", .kind = "execute", .cost = 30, .cd = 12, .rate = 1, .anim = "sk_execute", .at = 0.54, .tip = "o sabie spectrală cade pe dușmanul din față: sub 30% din viață moare pe loc (o căpetenie ia de trei ori mai mult); dacă îl doboară, energia se întoarce"}}},
  {"umbra", "asasin", "Umbra", "Umbra: apare din spate, lovește din ascuns.", "După lovitura din spate (W) dispare 1,5 s, iar următoarea lovitură vine din umbră, triplă.", {
    {.name = "Lama din spate", .kind = "behind", .cost = 25, .cd = 9, .rate = 1, .anim = "a_behind", .at = 0.22, .tip = "iese în spatele unei ținte de până la 12 m și o străpunge; dacă era ascuns, lovitura e dublă și mai rămâne ascuns o clipă", .mult = 2.6},
    {.name = "Clonele umbrei", .kind = "clones", .cost = 35, .cd = 16, .rate = 1, .anim = "a_clones", .at = 0.25, .tip = "trei umbre ale lui (până la șase, cu treptele abilității) apar lângă dușmanii din jur (8 m) și lovesc fiecare de trei ori; lamele îi ating și pe cei lipiți de țintă, pe jumătate", .mult = 0.75}}},
  {"otrava", "asasin", "Otrava", "Otrava: răni care se adună, apoi izbucnesc.", "Loviturile de final și combinațiile de taste lasă otravă care se adună, până la 6 straturi.", {
    {.name = "Norul otrăvitor", .kind = "cloud", .cost = 25, .cd = 12, .rate = 1, .anim = "a_vial", .at = 0.45, .tip = "o fiolă aruncată până la 12 m; un nor de 4 m stă 6 s, otrăvește tot mai tare și încetinește", .mult = 0.16},
    {.name = "Explozia de venin", .kind = "detonate", .cost = 30, .cd = 10, .rate = 1, .anim = "a_burst", .at = 0.3, .tip = "toată otrava din dușmanii de la cel mult 8 m izbucnește deodată, de două ori cât ar fi făcut până la capăt", .mult = 2}}},
  {"fiara", "vanator", "Fiara", "Fiara: un lup spectral luptă lângă el.", "Săgeata triplă cheamă lupul spectral pentru 6 s.", {
    {.name = "Lupul spectral", .kind = "wolf", .cost = 30, .cd = 22, .rate = 1, .anim = "h_summon", .at = 0.5, .tip = "15 s un lup de lumină albastră merge cu el și îi mușcă ținta cam o dată pe secundă", .mult = 0.75, .seconds = 15},
    {.name = "Haita", .kind = "pack", .cost = 35, .cd = 14, .rate = 1, .anim = "h_pack", .at = 0.5, .tip = "trei lupi spectrali aleargă la ținta de până la 14 m și o împresoară: ea și cei de lângă ea (3,5 m) sunt mușcați de trei ori și ținuți 3 s", .mult = 1.2}}},
  {"soim", "vanator", "Ochiul de șoim", "Ochiul: de departe, o săgeată cât trei.", "Fiecare săgeată trasă la timp lovește cu 20% mai tare decât cea dinainte.", {
    {.name = "Săgeata încărcată", .kind = "charged", .cost = 30, .cd = 10, .rate = 1, .anim = "h_charge", .at = 1.15, .tip = "o încordare lungă, apoi o săgeată care străpunge tot ce e în linie până la 26 m (sparge și garda)", .mult = 3.2},
    {.name = "Marca vânătorului", .kind = "mark", .cost = 20, .cd = 12, .rate = 1, .anim = "h_mark", .at = 0.3, .tip = "însemnează ținta 10 s: ia cu 40% mai mult de la oricine; dacă moare, semnul sare pe cel mai apropiat dușman", .seconds = 10}}},
  {"gheata", "mag", "Gheața", "Gheața: îi oprește și îi sparge.", "Explozia arcană îngheață 1,5 s tot ce lovește.", {
    {.name = "Închisoarea de gheață", .kind = "freeze", .cost = 25, .cd = 11, .rate = 1, .anim = "m_freeze", .at = 0.3, .tip = "ținta e prinsă 3 s într-un bloc de gheață; prima lovitură îl sparge, cu 80% mai tare", .seconds = 3},
    {.name = "Viscolul", .kind = "blizzard", .cost = 40, .cd = 16, .rate = 1, .anim = "m_storm", .at = 0.55, .tip = "un viscol de 6 m stă 5 s peste țintă, rănește de două ori pe secundă și încetinește", .mult = 0.45, .seconds = 5}}},
  {"focul", "mag", "Focul", "Focul: arde tot ce trece.", "Focurile trase la timp aprind ținta 3 s.", {
    {.name = "Zidul de foc", .kind = "firewall", .cost = 30, .cd = 14, .rate = 1, .anim = "m_wall", .at = 0.4, .tip = "un zid de flăcări lung de 9 m înaintea lui, 5 s, arde de două ori pe secundă pe oricine stă în el", .mult = 0.5, .seconds = 5},
    {.name = "Fenixul", .kind = "phoenix", .cost = 40, .cd = 15, .rate = 1, .anim = "m_phoenix", .at = 0.6, .tip = "o pasăre de foc vânează pe rând până la 5 dușmani (12 m), apoi se întoarce în el ca cenușă, 8 s: dacă ar cădea, se ridică o dată cu 30% din viață și explodează în jur", .mult = 2, .seconds = 8}}},
  {"lumina", "ocrotitor", "Lumina", "Lumina: îi ții în viață pe ai tăi.", "Lumina vie îi vindecă și pe aliații de la cel mult 8 m.", {
    {.name = "Sanctuarul", .kind = "sanctuary", .cost = 35, .cd = 18, .rate = 1, .anim = "p_sanctum", .at = 0.42, .tip = "un cerc sfânt de 6 m la picioarele lui, 8 s: aliații se vindecă 4% pe secundă, dușmanii ard și încetinesc", .mult = 0.35, .seconds = 8},
    {.name = "Ultima lumină", .kind = "savior", .cost = 40, .cd = 40, .rate = 1, .anim = "p_last", .at = 0.5, .tip = "6 s în care nici el, nici aliații de la cel mult 10 m nu pot cădea sub 1 viață; la sfârșit se vindecă 15%", .seconds = 6}}},
  {"judecata", "ocrotitor", "Judecata", "Judecata: lumina care lovește.", "Focurile trase la timp zăpăcesc o clipă ținta.", {
    {.name = "Ciocanul luminii", .kind = "hammer", .cost = 30, .cd = 10, .rate = 1, .anim = "p_hammer", .at = 0.55, .tip = "un ciocan de lumină cade pe o țintă de până la 14 m și îi amețește 2 s pe toți de lângă ea, apoi sare pe încă doi (70%, apoi 49%); descarcă Lumina adunată în țintă", .mult = 2.4, .radius = 3.2},
    {.name = "Lanțurile sfinte", .kind = "chains", .cost = 30, .cd = 14, .rate = 1, .anim = "p_chains", .at = 0.35, .tip = "lanțuri de lumină leagă 3 s până la 4 dușmani (10 m) și îi ard; el se vindecă 5% pentru fiecare", .mult = 1}}},
};
// clang-format on

const std::span<const PathRow> PATHS = ROWS;
const PathRow* find_path(std::string_view key) {
  for (const PathRow& p : ROWS) if (key == p.key) return &p;
  return nullptr;
}
