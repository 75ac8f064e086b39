// Server: the merchant buys and sells.
#pragma once
#include <string>
#include <vector>
#include "engine/net/calls.h"
#include "game/things/items/materials.h"
#include "game/things/items/stats.h"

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
/// The village's wares, by the numbers of "buy".
constexpr const char* WARES[] = {"w_broad", "s_wood", "h_leather", "a_leather", "g_leather", "b_leather", "h_iron", "s_iron", "a_chain", "g_steel", "b_steel"};
/// What he sells by the piece, from these numbers on: potions, then materials.
constexpr i64 FIRST_POTION = 100, FIRST_MATERIAL = FIRST_POTION + std::ssize(items::POTIONS);
struct Goods {
  const char* material;
  i64 price;
};
constexpr Goods MATERIALS[] = {{"carte", items::BOOK_PRICE}, {"pecete", 2500}};

i64 asks(std::string_view ware);
/// What he pays this character for a thing.
i64 pays(const Player& p, std::string_view id);
void serve(Main& main);
}
