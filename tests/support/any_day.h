#pragma once
#include "engine/base/arguments.h"

/// Whatever the real day and hour: in autumn a kill brings what it is worth, no feast is on, and no Titan comes in the evening. However
/// long the test takes, no meteor falls.
inline Arguments any_day(Arguments args) {
  for (const std::string usual : {"--folk=2027-10-05T12:00", "--titan=1000000", "--meteor=1000000"})
    if (args.text(usual.substr(0, usual.find('=') + 1)).empty()) args.all.push_back(usual);
  return args;
}
