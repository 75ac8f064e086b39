// Server: what moves between a character's bag and what he wears. Nothing here loses a thing or makes a second one.
#pragma once
#include <string>
#include <vector>
#include "engine/net/calls.h"

class Main;
class Player;
struct Locks;

struct c_inv_move {  // one thing to another place of the bag
  i64 source = -1, target = -1;
  std::string expected_source, expected_target;  // what the screen saw there
  static constexpr Wire wire{"c_inv_move", TO_SERVER, RELIABLE, rate(15, 25), "c_item"};
  static void fields(auto& m, auto&& f) {
    f("source", m.source); f("target", m.target); f("expected_source", m.expected_source, 200); f("expected_target", m.expected_target, 200);
  }
};

namespace bag {
constexpr const char* NO_ROOM = "Nu mai ai loc în inventar.";
constexpr const char* LOCKED = "%s are lacăt: deblochează-l întâi (L sau click pe lacăt).";

/// A place of requests: 0 to 95 in the bag, from here on the worn slots in their order.
constexpr i64 WORN = 100;
const std::string& at(const Player& p, i64 place);  // empty also for what is no place
/// For a place that `at` found full: another thing there, or none.
void put(Player& p, i64 place, std::string id);
bool in_bag(i64 place);
Locks& locks(Player& p);

bool move(Player& p, const c_inv_move& m);    // two places change their things; false: nothing happened
// These tell why not; empty: done, or nothing to do.
std::string equip(Player& p, i64 place);
std::string unequip(Player& p, i64 slot);
void toggle_hidden(Player& p, i64 slot);      // whether what he wears there is drawn

/// Answers the requests of the bag, of marks and of skills.
void serve(Main& main);
}  // namespace bag
