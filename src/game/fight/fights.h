// Server: what features add to fights. Fights know none of them.
#pragma once
#include <optional>
#include <functional>
#include <vector>
#include "engine/base/joined.h"
#include "game/fight/credit/credit.h"

struct Kind;

struct Fights {
  Credit credit;  // who did what for whom

  // ---- blows
  Joined<std::function<void(Player&)>> attacked;                             // he struck, was struck at, even in vain, or his poison bites
  Joined<std::function<void(Player& whom, Fighter* by)>> hurt;               // a blow reached him, whatever it did
  Joined<std::function<void(Player& striker, Monster& whom, i64 damage)>> before_blow;  // what his things do as it lands

  // ---- ends
  /// What a monster felled there brings, before a group shares it. Who changes it rounds it, so their order counts.
  enum Worth { SEASON, FEAST, OUTPOSTS, FACTIONS };
  Joined<std::function<void(Player& killer, const vec3& at, i64& xp, i64& kreds)>> worth;
  Joined<std::function<void(Monster&, Player* by)>> monster_fell;            // after it was paid for
  enum Fallen { DUEL = -1, MEMORY = 1 };                                     // DUEL: before a war that it decides is over; MEMORY: what is left of him
  Joined<std::function<void(Player&, Fighter* by)>> player_fell;
  enum Counted { WEAPON = 1 };                                               // his own remembers it, once all tasks have counted it
  Joined<std::function<void(Player&, const Kind&)>> counted;                 // a kill that counts for him
  Joined<std::function<void(Player&)>> rose;                                 // he reached a new level
  Joined<std::function<std::optional<vec3>(const Player&)>> rises_at;        // where he comes back; else his land's own arrival
  Joined<std::function<std::string(Player&)>> goes_home;                     // by /sat: a run that he is in lets him out, and tells him so

  // ---- between players: without an answer nobody may strike anybody
  Joined<std::function<bool(const Player& striker, const Player& whom)>> hostile;
  Joined<std::function<void(const Player&, std::vector<Player*>&)>> enemies;  // whom he may strike now

  Joined<std::function<bool(const Player&, const Player&)>> mates;            // they stand together as those of a group do
  Joined<std::function<bool(Player& whom, Player& by)>> beaten;             // a deadly blow in a duel: he is beaten, not dead
  Joined<std::function<bool(const Player&)>> duels;                          // he is in a duel or the arena now: no closed place takes him

  /// Walls through which monsters neither see nor follow: true when they stand between these places.
  Joined<std::function<bool(const vec3&, const vec3&)>> walls;
  bool may_strike(const Player& striker, const Player& whom) const;  // never in an expedition or a raid
  bool walled_off(const vec3& a, const vec3& b) const;  // also when they stand in closed places apart from each other

  bool blackout = false;  // Cybercity's machines are without power
};
