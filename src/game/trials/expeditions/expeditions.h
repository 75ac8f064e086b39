// Server: the expeditions. Whoever opens one at its entrance, alone or for his group, has a copy of it to himself until he has left.
#pragma once
#include <deque>
#include "game/hub/posted.h"
#include "game/land/places/closed.h"
#include "game/trials/expeditions/copy.h"

class Expeditions {
 public:
  explicit Expeditions(Main& main);
  /// What he asks; gives a line for him.
  std::string ask(Player& p, ExpeditionAsk what);
  ExpeditionCopy* of(const Player& p);  // that he takes part in or may join; null: none

 private:
  std::string open(Player& p, bool group);
  std::string take(Player& p);
  void leave(Player& p);
  Main& main;
  PostedOwn<s_expedition> state;
  std::deque<ExpeditionCopy> copies;
};
