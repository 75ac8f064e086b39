// A game at one of the inn's tables, from its first throw to its winner: dice and tiles are the server's, and nobody is sent another's.
#pragma once
#include <memory>
#include "engine/base/random.h"
#include "game/company/tables/board.h"
#include "game/company/tables/messages.h"
#include "game/company/tables/remi.h"

/// What the house does next, who knows no more than this player sees. It is his turn.
c_tg house_plays(const s_tg& seen);

class TableGame {
 public:
  virtual ~TableGame() = default;
  /// What the one whose turn it is wants; why not, or nothing. Senseless wishes change nothing.
  virtual std::string act(const c_tg& wish) = 0;
  c_tg house() const;                            // what the house would do next in his place
  virtual void tell(i64 seat, s_tg& to) const = 0;
  i64 turn = 0, won = -1;                        // seats
  bool mart = false;

  static std::unique_ptr<TableGame> table(Random& chance);
  static std::unique_ptr<TableGame> remi(Random& chance, size_t players);
};
