// Server: how players go into a closed place and come out of it.
//
//   if (ways::fights(p)) return "Nu poți intra în timpul luptei.";
//   ways::bring(p, arrival);
#pragma once
#include "engine/base/numbers.h"

class Player;

namespace ways {
/// He was hurt a moment ago, strikes or uses a skill.
bool fights(const Player& p, double seconds = 8);
/// He stands there now, on foot and without a foe; for some seconds nothing harms him. He is saved.
void bring(Player& p, const vec3& at, double unharmed = 3);
/// The same to where one comes out of the closed place that holds him. False: none does.
bool bring_out(Player& p);
}  // namespace ways
