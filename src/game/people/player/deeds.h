// Server: what a character does that others count, such as goals. Kills are told by `fights->counted` as well, with the monster's kind.
//
//   deed(p, "fish");                                                     // once more
//   deed(p, "level", p.level);                                           // a mark of which the highest counts
//   main.services.need<Deeds>().done.add([](Player& p, std::string_view what, i64 best) { ... });
#pragma once
#include <functional>
#include <string_view>
#include "engine/base/joined.h"

class Player;

struct Deeds {
  Joined<std::function<void(Player&, std::string_view what, i64 best)>> done;  // best: 0 when it is one more
};
void deed(Player& p, std::string_view what, i64 best = 0);
