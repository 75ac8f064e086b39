// Where the guilds' seven forts stand.
#pragma once
#include <array>
#include "engine/base/numbers.h"

namespace outposts {
struct Site { const char* name; dvec2 at; };
constexpr Site SITES[] = {
    {"Avanpostul Pajiștii", {-10, 95}},   {"Avanpostul Tâlharilor", {-70, 10}}, {"Avanpostul Mlaștinii", {100, 90}}, {"Avanpostul Ruinelor", {-40, -100}},
    {"Avanpostul Munților", {60, -110}}, {"Avanpostul Junglei", {200, 250}},   {"Avanpostul Cyber", {-170, -300}},
};
constexpr double RING = 11;  // in which a fort is taken

inline bool near(double x, double z, double margin) {
  for (const Site& s : SITES)
    if (length(dvec2(x, z) - s.at) < RING + 2 + margin) return true;
  return false;
}
}  // namespace outposts
