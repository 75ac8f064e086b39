// The Nine Marches: a square land in the east with its own heights.
#pragma once
#include "engine/base/noise.h"
#include "engine/base/numbers.h"

class Solids;
class Work;

class Marches {
 public:
  static constexpr dvec2 CENTER{864, -288};  // x, z; most tables of this land hold points local to it
  static constexpr double HALF = 544, STEP = 2;
  static constexpr int SIDE = 545;           // heights along each side
  static constexpr dvec2 VILLAGE{-310, 250};
  static constexpr dvec3 ARRIVAL{554, 0, -18};
  static constexpr int LEVEL = 40;
  struct Area { const char* name; dvec2 at; int level; Color color; };
  static constexpr Area AREAS[] = {{"Câmpiile de Sânziene", {-220, 210}, 40, {0.4, 0.65, 0.25}}, {"Codrul Fără Somn", {-260, -100}, 50, {0.13, 0.35, 0.24}},
                                   {"Marea de Sticlă", {290, 250}, 60, {0.2, 0.6, 0.75}},        {"Dealurile de Aramă", {70, 30}, 70, {0.65, 0.48, 0.25}},
                                   {"Munții Solomonarilor", {150, -290}, 80, {0.65, 0.72, 0.8}}};
  struct Fort { const char* name; const char* model; dvec2 at; double height; };
  static constexpr Fort FORTS[] = {{"Cetatea Spicului", "ex_castle_spic", {-120, 160}, 16},   {"Cetatea Rădăcinilor", "ex_castle_codru", {-260, -250}, 22},
                                   {"Cetatea Scoicilor", "ex_castle_mare", {285, 120}, 12},   {"Cetatea de Aramă", "ex_castle_arama", {120, 15}, 35},
                                   {"Castelul Amurgului", "ex_castle_amurg", {-20, -160}, 45}, {"Cetatea Norilor", "ex_castle_nori", {200, -350}, 86}};
  static constexpr dvec2 ROADS[] = {VILLAGE,    {-140, 230}, {-120, 160}, {-180, 20}, {-260, -160}, {-260, -250}, {-180, 20},  {30, 120},
                                    {230, 220}, {285, 120},  {230, 220},  {30, 120},  {120, 15},    {-20, -160},  {80, -220}, {200, -350}};

  static constexpr dvec2 FOOTPATHS[] = {{-330, 236}, {-287, 234}, {-330, 270}, {-287, 271}, {-310, 294}};  // their ends; each begins at VILLAGE

  static double road_distance(dvec2 local);  // to the nearest road, footpath, or path to an expedition
  static bool contains(double x, double z) { return std::abs(x - CENTER.x) <= HALF && std::abs(z - CENTER.y) <= HALF; }

  void set_up(Work& work);
  bool ready = false;
  double height(double x, double z) const;
  double land(double x, double z) const;  // the formula behind it, without the road from the Valley; goes on beyond the square
  std::vector<float> heights;  // row by row from the north-west corner

 private:
  double base(dvec2 local) const;
  Noise noise{94022, 0.008, 3};
  double road_heights[std::size(ROADS)];
};

void build_marches(Solids& solids, const Marches& marches);
