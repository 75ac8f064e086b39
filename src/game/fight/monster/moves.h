// What a monster's body shows. A move's place is its code on the wire: new ones go to the end.
#pragma once
#include <iterator>
#include "engine/base/numbers.h"

// clang-format off
enum class Move : u8 {
  IDLE, WALK, RUN, BITE, HIT, DEATH, GUARD, SLASH, BACKSLASH, THRUST, PUNCH, PUNCH2, Z_IDLE, Z_WALK, Z_ATTACK, THROW, CAST,
  CAST_IDLE, KNOCKED, SK_HEAVY, SW_SPIN, LUNGE
};
constexpr const char* MOVES[] = {  // the names of their clips
  "idle", "walk", "run", "bite", "hit", "death", "guard", "slash", "backslash", "thrust", "punch", "punch2", "z_idle", "z_walk", "z_attack", "throw", "cast",
  "cast_idle", "knocked", "sk_heavy", "sw_spin", "lunge"};
// clang-format on
static_assert(std::size(MOVES) == size_t(Move::LUNGE) + 1);

constexpr const char* name_of(Move m) { return MOVES[size_t(m)]; }
