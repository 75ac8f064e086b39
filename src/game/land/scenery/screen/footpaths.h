// Ways that nobody built, trodden by whoever goes there. Only drawn.
#pragma once
#include "game/land/lands/lands.h"

struct Footpath {
  dvec2 from, to;
  static double distance(dvec2 p);
};
constexpr Footpath FOOTPATHS[] = {
    {{-110, -74}, {-146, -62}}, {{-146, -62}, {-184, -38}}, {{-184, -38}, {-206, -34}},                 // from the western ruins to the crypt
    {{38, 62}, {70, 121}},      {{70, 121}, Lands::GORGE_A}, {Lands::GORGE_A, Lands::GORGE_B},          // from the village's meadows through the gorge
    {Lands::GORGE_B, {185, 278}}, {{185, 278}, {200, 256}}, {{185, 278}, {206, 288}}, {{206, 288}, {247, 324}},  // among the giants, to the fort and to the ruins
    {{-15, -22}, {-20, -31}}, {{-20, -31}, {-30, -46.5}},                                               // to the Merry Cemetery and up between its crosses
    {{-1, 33}, {-12, 40}},      {{-16, 36}, {-8, 44}},     {{-16, 44}, {-8, 36}},                           // to the arena, and where they fight in it
    {{140, 365}, {140, 351}},                                                                           // before the Temple of the Seal
};
inline double Footpath::distance(dvec2 p) {
  double least = INFINITY;
  for (const Footpath& f : FOOTPATHS) least = std::min(least, on_segment(p, f.from, f.to).distance);
  return least;
}
