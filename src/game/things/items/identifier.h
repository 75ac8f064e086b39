// What a thing is stands in its identifier: "ex_sword_cer+7*2#h120.a9.X1~fopx2" is a row of the catalogue, refined seven times,
// evolved twice, with two bonuses, a fifth place opened for more, a rune and a chip. Whoever changes a thing writes it anew:
// make_id(base(id), step, stage, bonus_keep(id), runes_part(id)).
#pragma once
#include <array>
#include <string>
#include <string_view>
#include <utility>
#include <vector>
#include "engine/base/random.h"

/// A thing's bonuses by their letters, in the order in which they were put on.
using Bonuses = std::vector<std::pair<char, i64>>;

struct BonusKind {
  char letter;
  const char* name;
  const char *before, *after;    // what stands around its value
  double size = 5, growth = 0.5;  // the most it gives: size + growth × the thing's level
};

namespace items {
constexpr i64 STEP_MAX = 9, EVO_MAX = 3;
constexpr i64 BONUS_MAX = 4;  // places for bonuses; a fifth can be opened
constexpr std::string_view EL_KEYS = "NPAVOMLC";  // bonuses against the elements: four of the Valley, four of Cybercity
extern const std::array<BonusKind, 15> BONUS;
const BonusKind* bonus_kind(char letter);  // null when there is none

// ---- reading; every text can be read
std::string_view base(std::string_view id);        // its key in the catalogue
i64 plus(std::string_view id);                     // refinement as it is written
i64 step(std::string_view id);                     // refinement within 0 to 9, for tables
i64 evo(std::string_view id);                      // stage or form, 0 to 3
Bonuses bonuses(std::string_view id);
bool has_slot5(std::string_view id);
inline i64 slots(std::string_view id) { return BONUS_MAX + has_slot5(id); }
std::string_view runes_part(std::string_view id);  // with its ~; empty when there is none

// ---- writing
std::string make_id(std::string_view base, i64 plus, i64 evo, std::string_view bonus_part = {}, std::string_view rune_part = {});
std::string bonus_str(const Bonuses& bonuses);
std::string bonus_keep(std::string_view id);  // its bonuses and fifth place, to be carried to a thing made anew
std::string with_bonuses(std::string_view id, const Bonuses& bonuses, bool open5 = false);  // an open fifth place stays open

// ---- how much a bonus gives on a thing of a level
i64 bonus_at(char kind, i64 level, double t);            // t: 0.5 for the least, 1 for the most
std::pair<i64, i64> bonus_range(char kind, i64 level);
i64 roll_bonus(char kind, i64 level, double draw);       // draw: from 0 on, below 1; much is rare
/// "Viață +120"
std::string bonus_text(char kind, i64 value);
}  // namespace items
