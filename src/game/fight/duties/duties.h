// A few members of each camp have a duty that changes how one fights the camp. Who has which follows from the spawn table alone.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>
#include "engine/base/numbers.h"

struct Kind;
struct SpawnRow;

enum class Duty : std::int8_t {
  NONE = -1,
  VRACI,     // heals its fellows
  SCUTIER,   // halves the blows that those about it take
  VESTITOR,  // runs for help
  CAPCANAR,  // lays snares
  BLESTEMAT  // bursts after its death
};

struct DutyRow {
  const char* key;
  int from;  // level of a camp that may have it
  const char *name, *cyber_name;
  Color color;
  const char* tip;
};
constexpr DutyRow DUTIES[] = {  // their places are the herd's wire codes
    {"vraci", 12, "Vraci", "Medic", Color(0.4, 1.0, 0.58), "Îi vindecă pe cei răniți din tabăra lui. Lovește-l cât descântă și vraja se rupe."},
    {"scutier", 22, "Scutier", "Proiector", Color(0.42, 0.68, 1.0),
     "Cât stă în picioare, tabăra lui de lângă el primește doar jumătate din lovituri. Doboară-l primul sau trage-i pe ceilalți departe de el."},
    {"vestitor", 32, "Vestitor", "Releu", Color(1.0, 0.66, 0.22),
     "Când tabăra pierde, fuge și cheamă ajutor: cei căzuți se ridică și vin și taberele vecine. Prinde-l înainte să termine."},
    {"capcanar", 45, "Capcanar", "Saboteur", Color(0.78, 0.48, 1.0), "Pune capcane unde stai. Cine calcă în cercul lor rămâne prins o clipă. Nu sta pe loc."},
    {"blestemat", 58, "Blestemat", "Supraîncărcat", Color(1.0, 0.28, 0.42),
     "Când moare, explodează după o clipă: te rănește pe tine și tabăra lui. Doboară-l lângă ceilalți și ieși din cerc."},
};

namespace duties {
constexpr double HP_K = 1.25, XP_K = 1.5;  // what a duty makes of a monster's life and experience

Duty of(std::string_view key);  // NONE for what is no duty
inline const DutyRow& row(Duty d) { return DUTIES[int(d)]; }
/// How it is called on this kind: a machine's titles are others. Empty for NONE.
std::string_view title(Duty d, const Kind& kind);
/// The duties that a camp of this level may have, in their order.
std::span<const DutyRow> unlocked(i64 level);

/// For each row of the table: the camp that it belongs to and its members' duties.
struct Plan {
  struct Row {
    std::string camp;          // "c" and a row's number; empty: none
    std::vector<Duty> duties;  // by member; empty: none has one
    Duty of(int member) const { return duties.empty() ? Duty::NONE : duties[size_t(member)]; }
  };
  std::vector<Row> rows;
};
/// Rows of ordinary kinds that stand within 9 m of each other are a camp.
Plan plan(std::span<const SpawnRow> table);
}  // namespace duties
