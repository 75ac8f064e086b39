// The Valley's hunting grounds: where a village road ends and monsters live.
#pragma once
#include "engine/base/numbers.h"

struct Zone {
  const char* name;
  dvec2 centre;
  int level;  // recommended
};
constexpr Zone ZONES[] = {
    {"Pajiștile satului", {38, 62}, 2},       {"Pajiștea lupilor", {84, 38}, 5},       {"Tabăra tâlharilor", {-100, 42}, 8},
    {"Pădurea de sud", {14, 140}, 12},        {"Mlaștina de răsărit", {138, 62}, 18},  {"Ruinele de apus", {-110, -74}, 24},
    {"Creasta de nord", {-34, -146}, 28},     {"Munții înghețați", {112, -132}, 34},
};
