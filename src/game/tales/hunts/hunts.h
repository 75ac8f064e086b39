// Hunts that can be repeated: one at a time in the Valley, given by the captain, and one in the Nine Marches, given by Ochilă.
#pragma once
#include <string>
#include <vector>
#include "game/tales/chronicle/chronicle.h"

class Main;
class Player;
struct Person;

namespace hunts {
enum Region { VALE, RO };
constexpr const char* REGION_KEYS[] = {"vale", "ro"};

struct Row {
  const char* kind;
  i64 level, count;
};
/// The three highest that a character of this level may choose from.
std::vector<Row> available(i64 level, Region region);
i64 xp(i64 level, const Row& row);
/// His screen doesn't show them yet: a newcomer's first task is for the same monsters, and he is asked one thing at a time.
bool too_early(const Player& p);

const Person* issuer(Region region);
const Hunt& state(const Player& p, Region region);

void serve(Main& main);  // server
}  // namespace hunts
