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

using Group = std::vector<draw::Thing>;
using Groups = std::map<std::string, Group>;
/// All that is shown, by the name that `name` gives it; "" leaves it out.
Groups groups_of(draw::Scene& scene, const std::function<std::string(const draw::Standing&)>& name);
/// Whether `part` names a maker: "scenery/woods", "woods", or "scenery" for all that is made there.
bool belongs(std::string_view maker, std::string_view part);
void leave_out(const Group& group, draw::LeftOut what);  // those that are gone are skipped

Task<Cost> measured(Screen& screen);  // the mean of the next four pictures
/// How much less is drawn without it: four pictures, each against the one before it, since the world moves meanwhile.
Task<Cost> cost_of(Screen& screen, Group group, draw::LeftOut what = draw::LeftOut::ALL);

// How lines name a thing.
const char* kind_of(const draw::Standing& thing);                  // "Copies" of a shape, or one "Thing"
std::string mesh_file(const draw::Shape& mesh);                    // "v_house_a.glb"; empty when a program made it
std::string name_of(const draw::Standing& thing, size_t most);     // its mesh's, else what it wears; without a number at its end
std::string holder_of(const draw::Standing& thing, size_t most);   // what it hangs on, else who made it

/// Lines with what they tell of, the dearest first.
struct Dear { i64 cost; std::string told; };
std::vector<Dear> dearest(std::vector<Dear> all, size_t most);
