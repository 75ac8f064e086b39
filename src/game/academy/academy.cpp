#include "game/academy/graph/graph.h"
#include "game/academy/powers/powers.h"
#include "game/academy/standing/standing.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"

void keep_academy(Main&) {}
void serve_academy(Main& main) {
  main.services.make<Standings>(main);
  graph::serve(main);
  main.services.make<Powers>(main);
}
