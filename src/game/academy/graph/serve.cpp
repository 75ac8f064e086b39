/*
 * Joins the graph to the standings: says which nodes a standing has earned and tells the player of
 * a new one. It also builds a made-up standing, dated from the given time.
 */
#include "game/academy/graph/graph.h"
#include "game/academy/standing/standing.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

std::vector<std::string> graph::earned(const Standing& s) {
  std::vector<std::string> ids;
  const State state = eval(s);
  // State and nodes run in the same order, so one index serves both.
  for (size_t i = 0; i < state.size(); ++i) if (state[i].done) ids.push_back(nodes()[i].id);
  return ids;
}

Standing graph::demo(i64 now) {
  constexpr i64 DAY = 86'400;
  constexpr struct { const char* category; i64 solved, top; } OF[] = {  // top: the highest tier among them
      {"web", 14, 5}, {"crypto", 7, 3}, {"network", 3, 2}, {"forensics", 1, 1}, {"osint", 5, 3}};
  Standing s{.points = 4200, .claimed = true, .display_name = "demo", .first = {"demo-web-4"}, .version = 1, .totals = {16, 12, 10, 8, 9, 6}};
  for (const auto& [category, solved, top] : OF)
    for (i64 k = 0; k < solved; ++k) {
      s.solved.push_back(phrase("demo-%s-%d", category, k));
      // The first takes the top tier, the others cycle through 1 to 5, capped: crypto's k = 0, 1,
      // 3, 5 give 3, 2, 3, 1.
      s.detail[s.solved.back()] = {.category = category, .tier = k ? std::min(top, 1 + k % 5) : top, .points = 100, .solvers = 40, .at = now - 30 * DAY};
    }
  s.detail["demo-web-2"].solvers = 3;
  s.detail["demo-network-0"].at = s.detail["demo-forensics-0"].at = now - 3600;
  return s;
}

void graph::serve(Main& main) {
  Standings& standings = main.services.need<Standings>();
  standings.earns = earned;
  // The id must be a node's, as its position is used unchecked.
  standings.earned.add([&main](Player& p, const std::string& id) {
    main.mention(p, phrase("Graful Academiei: nod nou - %s.", nodes()[size_t(find(id))].name));
  });
}
