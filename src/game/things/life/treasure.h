// Scraps of old maps: a riddle names a place of the land, and who digs there finds what was buried, now and then with its guards.
#pragma once
#include <string>
#include "engine/base/numbers.h"

class Main;
class Player;

struct Treasure {  // the map that he holds; without a riddle there is none
  std::string riddle;
  double x = 0, z = 0;
  static void fields(auto& r, auto&& f) { f("text", r.riddle, 400); f("x", r.x, -2000, 2000); f("z", r.z, -2000, 2000); }
  explicit operator bool() const { return !riddle.empty(); }
};

namespace treasure {
constexpr double REACH = 6;         // metres within which one digs
/// That a fallen monster leaves a map.
double chance(i64 level, int rank);
std::string hint(const Player& p);  // for the tracker
void serve(Main& main);             // server
}  // namespace treasure
