// The road from the Valley to the Nine Marches: a sunken way between raised banks. It shapes the ground of both lands.
#pragma once
#include "game/land/ground/segments.h"

namespace passage {
constexpr int LEVEL = 40;  // from which the gate is open
constexpr dvec3 GATE{208, 0, -17};
constexpr dvec3 POINTS[] = {{170, 4.43, -20}, {208, 8, -17}, {240, 10, -12}, {272, 12, -4}, {304, 13, 4}, {336, 14, 12}, {368, 14, 15},
                            {400, 13, 12},    {432, 11, 6},  {464, 9, 4},    {510, 8, 10},  {554, 8, 10}, {554, 8, 10.5}};
constexpr int SHEEPFOLDS[] = {3, 7};  // points with level ground north of them

struct Projection {
  double distance = INFINITY;  // to the road
  dvec2 at{0};                 // its nearest point,
  double height = 0;           // and its height
  int leg = 0;                 // from which of POINTS it leads there,
  double along = 0;            // so many metres from the first one
};
Projection projection(dvec2 p);
bool near(double x, double z, double margin = 80);
double distance(double x, double z);  // infinity away from the road
/// Where to walk next on the way from one land into the other; `to` itself when the road is no part of it.
dvec2 waypoint(dvec2 from, dvec2 to);
/// Another land's height, blended toward the road and its banks.
double shape(double x, double z, double h);
/// Where a place lies now that was saved when the Marches stood farther east, at the end of a longer road.
dvec2 saved_place(dvec2 at, i64 layout);
}  // namespace passage
