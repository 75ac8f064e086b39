// What one cooks at a camp fire from one's fish, and what a meal gives for a while.
#pragma once
#include <string>
#include <string_view>
#include "game/people/player/numbers.h"
#include "game/things/items/price.h"

class Main;
class Player;

struct Meal {  // the one that works on him
  std::string key;
  double left = 0;  // seconds
  static void fields(auto& r, auto&& f) { f("k", r.key, 16); f("left", r.left, 0, 3600); }
};

namespace food {
struct Recipe {
  const char *key, *name;
  items::Counts fish;
  const char* gives;         // in words
  Number number;             // that grows, no two of them the same
  double more;               // by this share
  i64 minutes;
  std::string cooked() const { return std::string("f_") + key; }  // the material
};
extern const Recipe RECIPES[4];  // their places are what screens send
constexpr double FIRE_R = 4;     // metres

const Recipe* eaten(const Player& p);  // null: nothing works on him
bool near_fire(const Player& p);
void join(Main& main);   // both roles: what a meal gives
void serve(Main& main);  // server
}  // namespace food
