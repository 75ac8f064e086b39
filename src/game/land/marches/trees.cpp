#include <map>
#include "engine/base/exact.h"
#include "engine/base/random.h"
#include "game/land/marches/land.h"
#include "game/land/marches/places.h"

namespace marches {
namespace {
enum Kind { OAK, PINE, CRAG, WILLOW };
constexpr struct { const char* form; double trunk; } KINDS[] = {{"ex_oak", 1.1}, {"ex_pine", 0.5}, {"ex_crag", 2.3}, {"mi_salcie", 0.46}};

constexpr dvec2 SEA{310, 240};  // willows grow round there

/// Trunks by squares, so that each new one finds its neighbours.
class Crowd {
 public:
  bool room(dvec2 p, double radius) const {
    for (i64 z = cell(p.y, SQUARE) - 2; z <= cell(p.y, SQUARE) + 2; ++z)
      for (i64 x = cell(p.x, SQUARE) - 2; x <= cell(p.x, SQUARE) + 2; ++x)
        if (const auto square = squares.find({x, z}); square != squares.end())
          for (const Trunk& t : square->second) if (length(p - t.at) < radius + t.radius + PATH) return false;
    return true;
  }
  void add(dvec2 p, double radius) { squares[{cell(p.x, SQUARE), cell(p.y, SQUARE)}].push_back({p, radius}); }

 private:
  static constexpr double SQUARE = 8, PATH = 2.2;  // metres that one can walk between two trunks
  struct Trunk { dvec2 at; double radius; };
  std::map<std::pair<i64, i64>, std::vector<Trunk>> squares;
};
}  // namespace

// Every try draws the same numbers, whatever stands already: only what hangs on the land itself decides how many.
std::vector<Built> Places::trees() const {
  std::vector<Built> all;
  Crowd crowd;
  const auto plant = [&](Kind kind, dvec2 p, double scale, double turn, double Needed::*room) {
    const dvec2 at = p + Marches::CENTER;
    if (kind == OAK && length(p - SEA) < 190) kind = WILLOW;
    const double radius = KINDS[kind].trunk * scale;
    for (const Needed& k : kept) if (length(k.at - at) < k.*room) return;
    if (!crowd.room(at, radius)) return;
    crowd.add(at, radius);
    const double sunk = kind == CRAG ? 0.45 * scale : 0;
    all.push_back({KINDS[kind].form, {at.x, height(p) - sunk, at.y}, turn, {2 * radius, 4, 2 * radius}, Built::ROUND, scale});
  };

  Random open(940222);
  for (int n = 0; n < 4100; ++n) {
    const double x = open.real(-490, 490), z = open.real(-490, 490);
    const dvec2 p(x, z);
    const double y = height(p);
    if (y < 0 || length(p - Marches::VILLAGE) < 62 || Marches::road_distance(p) < 11 || blocked(p, 7)) continue;
    const bool woods = length(p - DEEP_FOREST) < 200, high = y > 48;
    Kind kind = high || (woods && open.real() < 0.32) ? PINE : OAK;
    if (open.real() < 0.16) kind = CRAG;
    else if (!woods && !high && open.real() > 0.34) continue;
    const double scale = open.real(0.65, 1.15) * (kind != CRAG ? 1 : high ? 0.65 : 0.3), turn = open.real(0, TAU);
    plant(kind, p, scale, turn, &Needed::trees);
  }

  Random deep(27102026);
  for (int n = 0; n < 1600; ++n) {
    const double way = deep.real(0, TAU), far = 195 * std::sqrt(deep.real()), pick = deep.real(), scale = deep.real(0.7, 1.2), turn = deep.real(0, TAU);
    const dvec2 p = DEEP_FOREST + dvec2(exact::cos(way), exact::sin(way)) * far;
    const double y = height(p);
    if (y < 0 || Marches::road_distance(p) < 9 || blocked(p, 7)) continue;
    plant(pick < 0.55 || y > 48 ? PINE : OAK, p, scale, turn, &Needed::forest);
  }
  return all;
}
}  // namespace marches
