// What is done about the pace of pictures: pure rules.
#pragma once
#include <string>
#include <string_view>
#include "engine/base/numbers.h"

namespace pace_rules {
enum class Device : u8 { PHONE, BROWSER, COMPUTER };
struct Now {
  Device device = Device::COMPUTER;
  double pace = 60, clock = 0;      // pictures a second; the hub's clock
  int quality = 0;
  double dots = 1;                  // share of a phone's points
  double steps = 60, most = 60;     // of physics; pictures a second that may come, 0: as many as go
  bool steps_fixed = false;         // by a switch
  bool fell_back = false;           // more was tried in this run, and was too much
};
struct Change {
  int quality = -1;                 // -1: as it is
  double dots = -1, steps = -1;
  bool operator==(const Change&) const = default;
};
Change judge(const Now& now);

/// Whether he is told that his processor runs far below its own speed. `ratio`: how slow it is, `best`: how slow at its best in this run.
bool is_held_back(double pace, double clock, double ratio, double best);
bool is_laptop(const std::string& processor, const std::string& adapter);
std::string advice(int pace, bool laptop, bool windows);
}  // namespace pace_rules
