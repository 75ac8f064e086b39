// How powers are chosen and what some of them answer. Values only.
#pragma once
#include <deque>
#include <optional>
#include "engine/base/unknown.h"
#include "game/academy/graph/graph.h"
#include "game/academy/powers/messages.h"
#include "game/fight/wounds/wounds.h"

/// What an account has chosen, for all of its characters: data/ctf/<account>.pw.json.
struct PowerChoice {
  std::vector<std::string> eq{};        // in the order of their slots
  std::string hint_day{};               // of the last free hint
  i64 jump = 0;                         // unix time of the last one
  std::optional<i64> level{};           // of the character that played last; none: high enough
  Unknown more{};                       // in his file
  static void fields(auto& r, auto&& f) { f("eq", r.eq, 18, 8); f("hint_day", r.hint_day, 10); f("jump", r.jump, 0, INT64_MAX); f("lvl", r.level, 0, 1000); }
};

namespace powers {
constexpr i64 LEVEL = 40;          // of a character: from there on they work
constexpr i64 JUMP_EVERY = 600;    // seconds

/// Puts a power into a slot ("eq") or takes it out ("uneq"). Why not; empty: done, or there was nothing to do.
std::string choose(std::vector<std::string>& eq, std::string_view what, const std::string& power, const graph::Levels& levels, bool at_terminal);
/// Those that work for a character of that level.
std::vector<std::string> working(const PowerChoice& choice, const graph::Levels& levels, i64 level);
/// Why he can't jump; empty: he can. `last`: his last one, unix time; `since_hurt`: seconds.
std::string no_jump(i64 now, i64 last, bool in_district, bool dead, double since_hurt);
std::optional<vec2> pin_at(std::string_view text);  // none: it is no place
/// What he learns of the blows before his death; `now` on the clock of the blows.
s_power_report report(const std::deque<Wounds::Taken>& log, double now);
}  // namespace powers
