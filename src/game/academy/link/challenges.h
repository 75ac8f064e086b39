// The Academy's challenges as the platform tells them, and which of them a player reaches from where he stands.
#pragma once
#include <map>
#include <optional>
#include "engine/base/record.h"
#include "game/academy/standing/standing.h"

class Platform;

struct Challenge {
  std::string slug, name, category;
  i64 tier = 1, points = 0;
  bool game_verified = false;        // solved in the District's world, not with a flag
  std::optional<std::string> url{};  // of its target, while that runs
  bool solved = false;               // by this account
  i64 solves = 0;                    // by how many players
  std::string locked{};              // out of reach from here: "signal" or "world"; it has a number for a slug then
  static void fields(auto& r, auto&& f) {
    f("slug", r.slug, 80); f("name", r.name, 80); f("category", r.category, 24); f("tier", r.tier, 0, 5); f("points", r.points, 0, INT64_MAX);
    f("game_verified", r.game_verified); f("url", r.url, 2000); f("solved", r.solved); f("solves", r.solves, 0, INT64_MAX); f("locked", r.locked, 8);
  }
};

namespace academy {
constexpr i64 AWAY_TIER = 2, FULL_SIGNAL = 5, IN_WORLD = 99;  // IN_WORLD: no signal carries it

/// What a screen gets of the platform's list.
std::vector<Challenge> trimmed(const Value& listed, const Platform& platform);
/// Away from the terminals: what the signal doesn't carry keeps its place, but neither its slug nor its address.
void mask(std::vector<Challenge>& all, i64 signal);

/// Up to which signal each needs, by its slug.
using Reach = std::map<std::string, i64>;
Reach reach_of(const Value& listed);

/// The standing as the platform's answer changes it.
Standing rebuilt(Standing old, const Value& answer, i64 now);
/// When something was solved, in any of the ways in which platforms write it; 0: it doesn't say.
i64 when(const Value& at);

bool is_flag(std::string_view flag);
/// A link code as it is sent; empty when it can't be one.
std::string link_code(std::string_view typed);
/// "slug|flag" as a screen sends it; none without the bar.
struct Try { std::string slug, flag; };
std::optional<Try> read_try(std::string_view sent);
}  // namespace academy
