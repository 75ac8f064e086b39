// How long a monster's moves last, so that its blows land when screens show them. art/check.py holds the models to these lengths.
#pragma once
#include "game/fight/monster/kinds.h"

/// Seconds; 1 for a model of which nothing is known.
constexpr double clip_length(const Kind& kind, Move move) {
  if (kind.look.shape == Kind::QUAD && move == Move::BITE) return 40 / 30.0;
  if (kind.look.shape != Kind::HUMAN) return 1;
  switch (move) {
    case Move::BITE: return 40 / 30.0;
    case Move::SLASH: return 46 / 30.0;
    case Move::BACKSLASH:
    case Move::THRUST: return 34 / 30.0;
    case Move::PUNCH: return 31 / 30.0;
    case Move::PUNCH2: return 26 / 30.0;
    case Move::Z_ATTACK: return 55 / 30.0;
    case Move::THROW: return 41 / 30.0;
    case Move::CAST: return 16 / 30.0;
    case Move::SK_HEAVY: return 61 / 30.0;
    case Move::SW_SPIN: return 31 / 30.0;
    case Move::LUNGE: return 36 / 30.0;
    default: return 1;
  }
}
