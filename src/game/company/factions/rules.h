// The two factions, and what follows from belonging to one.
#pragma once
#include <map>
#include <string>
#include "engine/base/record.h"
#include "game/land/places/war_zone.h"

class Player;

struct FactionRow {
  const char *key, *name, *tag, *gives;  // for people; `gives`: what it has that the other one lacks
  Color color;
};
constexpr FactionRow FACTIONS[] = {
    {"runa", "Vatra Runelor", "Runa", "Aurel și Ursitoarea îți gravează runele cu 20% mai ieftin.", {1, 0.55, 0.2}},
    {"neon", "Breasla Neonului", "Neon", "Kira îți gravează cipurile cu 20% mai ieftin.", {1, 0.25, 0.85}},
};
const FactionRow* find_faction(std::string_view key);  // null: none of them

/// What a character keeps: [key, when he joined, glory].
struct Faction {
  std::string key;          // empty: he has none
  i64 since = 0, glory = 0;  // since: in unix time
  static Faction clean(const Value& from);
  Value written() const;
};
std::string faction_of(const Player& p);  // its key; empty: none

namespace factions {
constexpr i64 LEVEL = war_zone::LEVEL, MOVE_KREDS = 50'000, GIFT = 20'000, STAYS = 7 * 86'400;
using Counts = std::map<std::string, i64>;  // by the factions' keys

struct Joining {                             // somebody who wants to join, as he is
  i64 level = 1;
  std::string faction;
  i64 seconds = 0;                           // since he last joined one
  i64 kreds = 0, glory = 0;
  Counts members;
  std::string to;
};
struct Answer {
  std::string refused;                       // why not; empty: he joins
  i64 pays = 0, gift = 0, glory = 0;         // glory: what he has afterwards
};
Answer join(const Joining& who);
/// By how much more experience a kill brings.
double xp_factor(i64 level, const dvec3& at, bool won);
double kreds_factor(i64 level, const dvec3& at);
}  // namespace factions
