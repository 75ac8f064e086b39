// What there is to do in an expedition: over each thing that one uses, and in one line for where one stands.
#pragma once
#include <string>
#include <vector>
#include "game/trials/expeditions/messages.h"

class RunSeen;

struct Prompt {
  dvec3 at;             // what one uses
  const char* words;    // over it
  double high;          // metres
  Color color;
  ExpeditionAsk asks;
  double reach = expeditions::REACH;
  bool shown = true;    // it is of use now
  bool reached(const dvec3& from) const { return distance(from, at) <= reach; }
};
/// In the order in which the key "talk" tries them. `run`: null when he has none there.
std::vector<Prompt> prompts(int slot, const s_expedition* run, bool reward_waits);
/// The one line for somebody who stands there.
std::string prompt_line(const dvec3& at, int slot, const s_expedition* run, bool reward_waits);
