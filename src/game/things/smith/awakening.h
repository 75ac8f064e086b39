// A weapon remembers the monsters felled with it: it awakens in three stages, strikes harder, and bears a name of its own.
#pragma once
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

class Main;
class Player;

namespace awakening {
constexpr i64 KILLS[] = {150, 600, 2000};    // of each stage
constexpr double HARM[] = {0.04, 0.08, 0.12};

int stage(const Player& p, std::string_view id);  // 0 to 3
std::string name(const Player& p, std::string_view id);  // "Sabie de fier „Colț-de-Lup” (II)"
i64 next(i64 kills);                              // at which the next stage begins; 0: it has all
const char* epithet(std::string_view kind);       // that a monster's fall earns it
void join(Main& main);   // both roles
void serve(Main& main);  // server
}  // namespace awakening
