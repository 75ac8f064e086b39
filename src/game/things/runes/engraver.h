// What engravers cut into weapons, for a sign and kreds: runes and chips, and which skill a hybrid transforms.
#pragma once
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

class Ground;
class Main;
class Player;

namespace engraver {
/// By the numbers that the window sends.
constexpr const char* SIGNS[] = {"fo", "gh", "fu", "sa", "px", "gl", "la", "vi", "lu", "so"};
constexpr i64 RUNE_STEP = 5, CHIP_STEP = 9;  // refinement that the weapon needs
constexpr i64 FAR_LEVEL = 40;                // of whom the Moon and the Sun obey
bool is_far(std::string_view sign);

double discount(const Player& p, std::string_view role);  // 0.8 at the engraver of his own faction
i64 engrave_cost(const Player& p, std::string_view role);  // for the weapon in his hand
i64 pick_cost(const Player& p, std::string_view role);

// Server. The answer for him.
std::string engrave(Player& p, i64 sign, std::string_view role);
std::string pick(Player& p, i64 skill, std::string_view role);

/// Chances that a monster leaves a sign of each family; `far`: which of the Marches'.
struct Odds {
  double rune = 0, chip = 0, march = 0;
  const char* far = "";
};
/// Whether old runes fall oftener there: in the tower, round the crypt.
bool old_ground(const Ground& ground, const vec3& at);
Odds odds(std::string_view kind, i64 level, i64 rank, bool old_ground, bool neon);
void serve(Main& main);
}  // namespace engraver
