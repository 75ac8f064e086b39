#include "game/academy/cards/desk.h"
#include "game/academy/graph/graph.h"
#include "game/academy/link/academy.h"
#include "game/academy/openday/openday.h"
#include "game/academy/powers/powers.h"
#include "game/academy/standing/ranks.h"
#include "game/academy/standing/standing.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"

void keep_academy(Main& main) { main.kept.keep<Cards>("d77"); }
void serve_academy(Main& main) {
  main.services.make<Standings>(main);
  main.services.make<Ranks>(main);
  graph::serve(main);
  main.services.make<Powers>(main);
  main.services.make<Academy>(main);
  main.services.make<AcademyInVillage>(main);
  main.services.make<CardDesk>(main);
}
