#include "game/hub/measure/screen/census.h"
#include "game/hub/screen/screen.h"

Cost operator-(const Cost& a, const Cost& b) { return {a.triangles - b.triangles, a.draws - b.draws, a.shadow - b.shadow}; }

Groups groups_of(draw::Scene& scene, const std::function<std::string(const draw::Standing&)>& name) {
  Groups all;
  for (const draw::Standing& s : scene.standing())
    if (const std::string n = s.shown ? name(s) : ""; !n.empty()) all[n].push_back(s.thing);
  return all;
}

void leave_out(const Group& group, draw::LeftOut what) {
  for (draw::Thing t : group) t.leave_out(what);
}

Task<Cost> measured(Screen& screen) {
  constexpr i64 PICTURES = 4;
  Cost sum;
  for (i64 i = 0; i < PICTURES; ++i) {
    co_await next_step();
    const auto& spent = screen.view.spent;
    sum = {sum.triangles + spent.triangles, sum.draws + spent.draws, sum.shadow + spent.shadow_triangles};
  }
  co_return Cost{sum.triangles / PICTURES, sum.draws / PICTURES, sum.shadow / PICTURES};
}

Task<Cost> cost_of(Screen& screen, Group group) {
  const Cost whole = co_await measured(screen);
  leave_out(group, draw::LeftOut::ALL);
  const Cost without = co_await measured(screen);
  leave_out(group, draw::LeftOut::NOTHING);
  co_return whole - without;
}
