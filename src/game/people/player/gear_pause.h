// How long the power of a set rests between two acts; what is left of it is in his file.
#pragma once

constexpr double GEAR_PAUSE = 20;  // seconds
