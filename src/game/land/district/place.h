// District 77: a walled square on a flat floor, a chasm before it and the bridge over that.
#pragma once
#include <optional>
#include "engine/base/numbers.h"

namespace district {
constexpr dvec2 CENTER{-760, -372};  // x, z
constexpr double HALF = 300;         // half the side
constexpr double FLOOR_Y = 16;       // of the square and the bridge's deck
constexpr double BRIDGE_A = -350, BRIDGE_B = -462, BRIDGE_Z = -372, BRIDGE_W = 4.5;  // its ends, its axis, half its width
constexpr double CUT_X = -384;       // west of Cybercity's rim lies the chasm
constexpr double SWAP_X = -406;      // the bridge's middle: the region changes here
constexpr int LEVEL = 40;            // from which it is open
constexpr const char* NAME = "Vostrel: Districtul 77";
constexpr double PLAZA_R = 48, RING_R = 185;  // the Kernel Gate's plaza; how far out the quarters' middles lie
constexpr dvec3 DEAD_PIXEL{-126, 0, -360};    // the tear in the air of Cybercity that leads in
constexpr dvec3 BACK_TO{-136, 0, -366};       // where one comes out there

// Local places, from the centre.
constexpr dvec2 ARRIVAL{0, 30}, PORTAL{0, 40}, ROOT_AT{13, 6}, BOSS_AT{-88, -212.5};

struct Sector { const char* id; const char* name; const char* trade; double bearing; Color color; int level; };
constexpr Sector SECTORS[] = {
    {"cripta", "Cripta Cheilor", "Crypto", 0, {0.5, 0.89, 1}, 60},
    {"antene", "Pădurea de Antene", "Rețele", 45, {0.49, 0.96, 0.77}, 55},
    {"piata", "Piața Protocoalelor", "Web", 90, {1, 0.71, 0.28}, 45},
    {"fabrica", "Fabrica de Binare", "Reverse și Pwn", 135, {1, 0.48, 0.27}, 70},
    {"arhiva", "Arhiva Înghețată", "Forensics", 180, {0.81, 0.91, 1}, 50},
    {"panouri", "Orașul Panourilor", "OSINT", 225, {1, 0.95, 0.66}, 65},
    {"mlastina", "Mlaștina de Jurnale", "Apărare", 270, {0.35, 0.82, 0.63}, 75},
    {"oracol", "Oracolul", "AI", 315, {0.79, 0.71, 1}, 85},
};
/// Who comes out when a quarter's alarm is full.
constexpr const char* WARDENS[std::size(SECTORS)] = {
    "Paznicul Cheilor", "Paznicul Antenelor", "Paznicul Pieței", "Paznicul Fabricii", "Paznicul Arhivei", "Paznicul Panourilor", "Paznicul Mlaștinii", "Paznicul Oracolului"};
constexpr int TERMINALS = 6;  // of the Academy, round the plaza

bool contains(double x, double z);
bool in_band(double z);                // the square's rows, also outside it
bool in_void(double x, double z);      // the chasm
bool on_bridge(double x, double z);
bool in_reach(double x, double z);     // where one may walk between the walls
bool in_air(double x, double z);       // where its own sky begins and ends, from the middle of the bridge on
inline bool has_own_sky(double x, double z) { return contains(x, z) || in_air(x, z); }
/// The District's own ground, where it has one.
std::optional<double> ground(double x, double z);
/// How much of the notch through Cybercity's rim is here: it brings the land down to the deck.
double cut(double x, double z);
constexpr dvec3 world(dvec2 local, double y = FLOOR_Y) { return {CENTER.x + local.x, y, CENTER.y + local.y}; }
dvec2 sector_middle(int sector);                      // local
int sector_at(double x, double z);                    // -1 in and about the plaza
dvec2 terminal_at(int terminal);                      // local
bool near(dvec3 at, dvec2 local, double r = 4.5);     // only inside the square
int near_terminal(dvec3 at, double r = 3);            // -1: none
bool near_dead_pixel(dvec3 at);
}  // namespace district
