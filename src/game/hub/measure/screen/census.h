// What things in the world cost, group by group: each is left out of some pictures, or throws no shadow in them.
//
//     Groups makers = groups_of(screen.scene, [](const draw::Standing& s) { return s.maker; });
//     const Cost woods = co_await cost_of(screen, makers["scenery/woods"]);
//     leave_out(makers["scenery/woods"], draw::LeftOut::ALL);       // and they stay away
//
// A driver is a waiting function, which a row of measurements.cpp starts: `screen.tasks.run(my_census(screen))`.
#pragma once
#include <map>
#include "engine/base/tasks.h"
#include "engine/draw/standing.h"

class Screen;

/// Of one picture, shadows included in the first two.
struct Cost { i64 triangles = 0, draws = 0, shadow = 0; };  // shadow: triangles drawn for the sun's shadows
Cost operator-(const Cost& a, const Cost& b);

using Group = std::vector<draw::Thing>;
using Groups = std::map<std::string, Group>;
/// All that is shown, by the name that `name` gives it; "" leaves it out.
Groups groups_of(draw::Scene& scene, const std::function<std::string(const draw::Standing&)>& name);
void leave_out(const Group& group, draw::LeftOut what);  // those that are gone are skipped

Task<Cost> measured(Screen& screen);                     // the mean of the next four pictures: everything moves
Task<Cost> cost_of(Screen& screen, Group group);         // what they need less without it
