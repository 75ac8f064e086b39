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
/// Where grass is thin, but no earth shows.
constexpr Footpath FAINT[] = {
    {{165, 268.3}, {170.6, 280}}, {{200, 256}, {196.2, 263.8}}, {{206, 288}, {220.4, 282.3}}, {{206, 288}, {193.6, 296.4}},  // to the feet of the giants' ramps
    {{140, 365}, {168.2, 359.8}}, {{168.2, 359.8}, {192.5, 367.8}}, {{192.5, 367.8}, {205, 379}}, {{205, 379}, {221.8, 364}}, {{205, 379}, {213, 395.2}}, {{205, 379}, {183.8, 397.8}},
};
inline double Footpath::distance(dvec2 p) {
  double least = INFINITY;
  for (const Footpath& f : FOOTPATHS) least = std::min(least, on_segment(p, f.from, f.to).distance);
  for (const Footpath& f : FAINT) least = std::min(least, on_segment(p, f.from, f.to).distance);
  return least;
}
