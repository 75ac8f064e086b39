// Cybercity: towers on a grid of streets round a plaza, and what stands at their corners. Server and screens lay out the same.
#pragma once
#include <array>
#include <optional>
#include <string>
#include "game/land/lands/lands.h"
#include "game/land/places/built.h"

class ProgramFiles;

namespace city {
constexpr double STREET = 26;     // from block to block
constexpr double REACH = 142;     // round the middle, in which it is built
constexpr double PLAZA = 18;      // radius
constexpr double PODIUM = 9;      // under each tower
constexpr double PAVED = 162;     // round the middle, in which asphalt lies
constexpr double TALL = 1.3;      // each form is drawn out upwards by it

/// The forms of which towers are stacked. Their sizes at scale 1 stand in assets/cyber/cyber.json, measured from the models.
constexpr const char* FORMS[] = {"cb_a1", "cb_a2", "cb_c1", "cb_c2", "cb_d1", "cb_d2", "cb_e1"};
struct Form { double half_x = 0, half_z = 0, height = 0; };
using Book = std::array<std::optional<Form>, std::size(FORMS)>;
Book read_book(const ProgramFiles& files);

struct Tier { int form; double scale; int quarter; double y; };  // quarter: of a turn; y: over the street
struct Tower {
  dvec2 at, half;                 // of its foot
  double height;
  std::vector<Tier> tiers{};      // from the foot up; none: a plain block, or a landmark
  const char* landmark = nullptr;
};
std::vector<Tower> towers(const Book& book);
/// Of them and of what stands between them: the same on every program that has the same city.
std::string sum(const std::vector<Tower>& towers);
bool blocked(const std::vector<Tower>& towers, dvec2 at, double margin);

/// Asphalt lies there: not where the tunnel rises to the city.
bool paved(dvec2 at);

/// What one runs into between them: "cp_lamp", "cp_vend" and its like, "cp_car", "terminal".
std::vector<Built> furniture(const std::vector<Tower>& towers);
void build(Solids& solids, const ProgramFiles& files);
}  // namespace city
