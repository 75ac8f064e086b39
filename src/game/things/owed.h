// Server: what somebody gets once, however the programs end, though it is owed to him in one file and he has it in another. Who owes it
// writes down all that he ever owed, a sum that only grows; who gets it, how much of that he has had.
//
//   camp.xp[id] += 3;                                                 // in the camp's file
//   beast.grow(Owed{camp.xp[id], beast.taught}.take(), level);        // `taught` stands in its owner's: he is saved with what he got
//   if (const i64 kreds = Owed::pay(p, "camp_paid", camp.paid)) ...   // how many he has had is a flag of his
//   Owed::raise(camp.xp[id], beast.taught);                           // a camp from a backup would keep the next points from it
#pragma once
#include <algorithm>
#include "engine/base/numbers.h"

class Player;

struct Owed {
  i64 all;   // that he was ever owed
  i64& had;
  i64 take() {
    const i64 due = std::max<i64>(0, all - had);
    had += due;
    return due;
  }
  /// True: who owes it knew of less than he has had.
  static bool raise(i64& all, i64 had) { return all < had && (all = had, true); }

  static i64 had_by(const Player& p, const char* flag);
  /// What he hasn't had of these kreds; he is saved and his screen told.
  static i64 pay(Player& p, const char* flag, i64 all);
};
