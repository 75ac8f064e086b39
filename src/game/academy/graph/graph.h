// What solved challenges earn: 63 nodes, which are honours and are kept for good, and 18 powers, three in each branch, which change small
// rules of the game while they are in a slot. The same rules on server and screens.
//
//   const graph::Levels levels = graph::levels(standing, unix_seconds());
//   if (graph::unlocked(levels.lv, "web3")) ...
//   for (size_t i = 0; i < graph::nodes().size(); ++i) if (state[i].done) ...   // a state is in the order of the nodes
#pragma once
#include <span>
#include <string>
#include <vector>
#include "game/academy/branches.h"

class Main;
struct Standing;

namespace graph {
using academy::BRANCHES, academy::BRANCH_COUNT;
template <class T> using Each = std::array<T, BRANCH_COUNT>;  // one for each branch
constexpr i64 FRESH_DAYS = 7;              // a solve lifts its branch so long
constexpr i64 SLOTS = 3;                   // one more for each branch that is solved whole
constexpr i64 LEVEL_PCT[] = {30, 60, 95};  // of a branch's challenges, for levels 1 to 3
constexpr double RING_R = 6.9, BRIDGE_R = 2.75;  // of the outer ring and the bridges; the core lies in the middle

struct Power {
  const char* key;
  int branch, level;
  const char *name, *does;
};
constexpr Power POWERS[] = {  // three for each branch, in the order of branches and levels
    {"web1", 0, 1, "Istoric de preț", "În Piață vezi ultimele vânzări ale fiecărui obiect."},
    {"web2", 0, 2, "Preț sugerat", "Când pui ceva la vânzare, Piața îți propune prețul după ultimele vânzări."},
    {"web3", 0, 3, "Taxă redusă", "Taxa Pieței la vânzările tale scade de la 10% la 6%."},
    {"crypto1", 1, 1, "Decriptare eficientă", "Cartelele de memorie îți dau cu 25% mai mulți kreds."},
    {"crypto2", 1, 2, "Cheia de rezervă", "Primul indiciu din fiecare zi, la dispozitivul lui Root, e gratuit."},
    {"crypto3", 1, 3, "Exploit în plus", "Cartelele violet îți dau încă un Pachet de exploatare."},
    {"net1", 2, 1, "Topologie", "Membrii grupului apar pe hartă oriunde ar fi în regiune."},
    {"net2", 2, 2, "Broadcast", "Semnul pe care îl pui pe hartă îl văd și cei din grup."},
    {"net3", 2, 3, "Salt de rețea", "În District sari în piața Academiei de oriunde, o dată la 10 minute."},
    {"for1", 3, 1, "Raport de incident", "După o moarte afli cine te-a lovit, cu ce și cât."},
    {"for2", 3, 2, "Analiză", "Fișa monstrului arată viața și cât lovește."},
    {"for3", 3, 3, "Urma", "Monstrul care te-a doborât rămâne marcat pe hartă 3 minute."},
    {"osint1", 4, 1, "Recunoaștere", "Monștrii de elită (★) din jur apar pe harta mică."},
    {"osint2", 4, 2, "Surse deschise", "În District vezi mereu cartierul cu alerta cea mai mare."},
    {"osint3", 4, 3, "Geolocalizare", "Locul comorii din harta ta e încercuit pe hartă."},
    {"rev1", 5, 1, "Analiza eșecului", "La nicovală, garanția vine cu un eșec mai devreme."},
    {"rev2", 5, 2, "Decompilare", "La Baba Floarea vezi între ce valori poate ieși fiecare bonus."},
    {"rev3", 5, 3, "Patch", "Descântecul unui singur bonus cere 2 sânge în loc de 3."},
};
const Power* power(std::string_view key);  // null: there is none

// ---- levels and powers

/// How many of a branch's challenges a level asks; from level 4 on all of them. None listed: more than anybody solves.
i64 need(i64 listed, i64 level);
i64 base_level(i64 solved, i64 listed);

struct Levels {
  Each<i64> lv{}, base{};  // with and without what a fresh solve adds
  Each<bool> fresh{};
  Each<i64> sol{}, tot{};  // solved of those that the platform lists now, and all of these
  i64 slots = SLOTS;
  static void fields(auto& r, auto&& f) {
    f("lv", r.lv, 0, 3); f("base", r.base, 0, 3); f("fresh", r.fresh); f("sol", r.sol); f("tot", r.tot);
    f("slots", r.slots, SLOTS, SLOTS + BRANCH_COUNT);
  }
};
/// By the challenges that the platform lists now: new ones lower a level until they are solved.
Levels levels(const Standing& s, i64 now);
bool unlocked(const Each<i64>& lv, std::string_view power);
/// Those that work of the chosen ones: the first that are unlocked, as many as there are slots.
std::vector<std::string> active(const Each<i64>& lv, std::span<const std::string> chosen, i64 slots);

// ---- nodes

enum class Asks : u8 { TOTAL, COUNT, TIER, RARE, FIRST, PAIR, ALL_ZONES, ALL_MASTERS };
struct Node {
  std::string id;
  int branch = -1;             // -1: the core, a bridge, the outer ring
  std::string name, about;
  Asks asks = Asks::TOTAL;
  i64 number = 1;              // what it asks for: so many, or that tier
  dvec2 at{0};                 // y grows downward
  std::vector<int> links{};    // nodes to which a line leads
  std::string icon{};
  int tier = 0;                // how far out
  std::array<int, 2> between{-1, -1};  // the branches that a bridge joins
};
/// All of them, always in the same order.
const std::vector<Node>& nodes();
int find(std::string_view id);  // -1: there is none

struct Progress {
  bool done = false;
  i64 have = 0, need = 1;
  static void fields(auto& r, auto&& f) { f("done", r.done); f("have", r.have); f("need", r.need, 1, INT64_MAX); }
  bool operator==(const Progress&) const = default;
};
using State = std::vector<Progress>;  // of each node
State eval(const Standing& s);
/// What was earned once stays so, whatever the platform lists now.
State latch(State state, std::span<const std::string> earned);
std::vector<std::string> earned(const Standing& s);  // the nodes that it earns by itself
i64 done_count(const State& state);
i64 branch_done(const State& state, int branch);  // of its nine

/// Server: standings earn their nodes, and whoever earned one hears of it.
void serve(Main& main);
/// A standing for trials, with something of everything.
Standing demo(i64 now);
}  // namespace graph
