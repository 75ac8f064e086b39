// Server: the merchant buys and sells.
#pragma once
#include <string>
#include <vector>
#include "engine/net/calls.h"

class Main;
class Player;

struct c_bulk {  // many things at once: sold, or thrown away for good
  std::string what;
  std::vector<i64> places;
  std::vector<std::string> ids;  // what the screen saw there
  static constexpr Wire wire{"c_bulk", TO_SERVER, RELIABLE, rate(15, 25), "c_item"};
  static void fields(auto& m, auto&& f) { f("what", m.what, 16); f("places", m.places, 96); f("ids", m.ids, 96, 200); }
};

namespace merchant {
/// What he pays this character for a thing.
i64 pays(const Player& p, std::string_view id);
void serve(Main& main);
}
