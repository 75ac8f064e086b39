// What stands on the crosses of the Merry Cemetery, by what felled whoever lies there.
#pragma once
#include <span>
#include <string>
#include <string_view>

namespace epitaphs {
/// Of a group: "wolf", "chief", "any". An unknown one has those of "any".
std::span<const char* const> verses(std::string_view group);
/// The one of a kind of monster.
std::string group_of(std::string_view kind, bool machine);

struct Names { std::string name, killer, klass, place; };
/// Puts them into a verse, which is translated before.
std::string fill(std::string verse, const Names& names);
}  // namespace epitaphs
