#include "game/academy/graph/graph.h"
#include "game/academy/standing/standing.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

void graph::serve(Main& main) {
  Standings& standings = *main.services.find<Standings>();
  standings.earns = [](const Standing& s) {
    std::vector<std::string> ids;
    const State state = eval(s);
    for (size_t i = 0; i < state.size(); ++i) if (state[i].done) ids.push_back(nodes()[i].id);
    return ids;
  };
  standings.earned.add(0, [&main](Player& p, const std::string& id) { main.tell(p, phrase("Graful Academiei: nod nou - %s.", nodes()[size_t(find(id))].name)); });
}
