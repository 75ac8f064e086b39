// What a monster of the herd wears: the player's own things, one in each slot. Both roles; what moves things is the server's.
#pragma once
#include "game/camps/herd/herd.h"

class Player;

namespace beast_gear {
constexpr const char* SLOTS[] = {"weapon", "armour", "helmet", "shield", "gloves", "boots"};  // their order on the wire
constexpr const char* NAMES[] = {"Armă", "Armură", "Coif", "Scut", "Mănuși", "Bocanci"};

i64 left(const Caught& c, const std::string& slot);  // of its durability
i64 power(const Caught& c);                          // what it adds to a camp's
void clean(Caught& c);
// These give what the player is told; `moved`: something changed its place.
struct Said { std::string text; bool moved = false; };
Said put(Player& p, Caught& c, i64 place);
Said take(Player& p, Caught& c, i64 slot);
std::string take_all(Player& p, Caught& c);          // empty: it wears nothing any more
}  // namespace beast_gear
