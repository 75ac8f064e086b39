// Where the Nine Marches leave room for what happens there.
#include <algorithm>
#include "game/fight/monster/spawns.h"
#include "game/land/marches/land.h"
#include "game/land/marches/places.h"
#include "game/people/villagers/roster.h"
#include "game/tales/chronicle/tasks.h"

std::vector<marches::Needed> marches::needed() {
  std::vector<Needed> all;
  const auto keep = [&](dvec2 at, double landmarks, double trees, double forest) {
    if (Marches::contains(at.x, at.y)) all.push_back({at, landmarks, trees, forest});
  };
  for (const Chapter& c : MARCHES_STORY) keep(c.at, 4, 4, 4);
  for (const Person& p : PEOPLE) keep(p.at, 4, 4, 4);
  for (const SpawnRow& row : SPAWNS) {
    const double chief = row.count == 1 ? 24 : 0;  // who fights him needs all of that
    keep(row.at, row.spread + 3, chief, std::max(11.0, chief));
    keep(row.at + dvec2(row.spread + 8, 0), 3, 4, 4);  // Victoria's signs stand there
    if (row.patrols()) for (const dvec2& p : row.patrol) keep(p, 3, 4, 4);
  }
  return all;
}
