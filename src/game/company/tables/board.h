// The game of table, as it is played before the inn: what may be moved, and how the house chooses. Pure rules.
#pragma once
#include <array>
#include <vector>
#include "engine/base/numbers.h"

/// Seen by one player: he moves from 24 down to 1 and off. 25 is his bar, 0 what he has borne off; the other's pieces stand in the same
/// numbers, with 0 as the other's bar and 25 as what he has off.
struct TableBoard {
  static constexpr int BAR = 25, OFF = 0, PIECES = 15;
  std::array<u8, 26> mine{}, his{};
  static TableBoard first();
  TableBoard turned() const;  // as the other sees it
  bool won() const { return mine[OFF] == PIECES; }
  bool mart() const { return won() && !his[25]; }  // the loser has none off
  bool operator==(const TableBoard&) const = default;
};
struct TableStep {
  int from = 0, die = 0;
  bool operator==(const TableStep&) const = default;
};
using Dice = std::vector<int>;  // those still to be played; doubles stand there four times

Dice dice_of(int a, int b);
TableBoard after_step(TableBoard b, TableStep s);
/// The steps with which one may begin, so that as many dice as possible are played; of two that can't both be, the higher.
std::vector<TableStep> steps_now(const TableBoard& b, const Dice& dice);
/// What the house plays of these dice, step by step.
std::vector<TableStep> house_plays(const TableBoard& b, const Dice& dice);
