#include "engine/base/text.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/zones.h"
#include "game/land/passage/road.h"
#include "game/ui/maps/sheets.h"

namespace maps {
namespace {
constexpr double NEAR = 70;  // metres
const Zone& nearest_zone(const dvec2& at) {
  return *std::min_element(std::begin(ZONES), std::end(ZONES), [&](const Zone& a, const Zone& b) { return length(at - a.centre) < length(at - b.centre); });
}
}  // namespace

std::string zone_name(const Ground& ground, const dvec3& at) {
  constexpr double IN_VILLAGE = 65;
  if (district::contains(at.x, at.z)) return "Districtul 77";
  const dvec2 place(at.x, at.z), there = place - Marches::CENTER;
  if (Marches::contains(at.x, at.z)) {
    if (length(there - Marches::VILLAGE) <= IN_VILLAGE) return "Poiana Sânzienelor";
    const auto nearer = [&](const auto& a, const auto& b) { return length(there - a.at) < length(there - b.at); };
    return std::min_element(std::begin(Marches::AREAS), std::end(Marches::AREAS), nearer)->name;
  }
  if (ground.lands.jungle(at.x, at.z) > 0.3) return "Jungla mutanților";
  if (Lands::cyber(at.x, at.z) > 0.3) return "Cybercity";
  if (ground.tower.ready && ground.tower.inside(at)) return "Turnul Demonilor";
  const Zone& zone = nearest_zone(place);
  return length(place - zone.centre) > NEAR ? "Ținutul sălbatic" : zone.name;
}

std::string place_name(const Ground& ground, const dvec3& at) {
  constexpr double AT_HOME = VILLAGE_R + 6;
  const double x = at.x, z = at.z;
  if (ground.tower.ready && ground.tower.inside(at)) return "Turnul Demonilor";
  if (district::contains(x, z)) return "Districtul 77";
  if (Marches::contains(x, z)) return MARCHES.title;
  if (x > 200 && passage::near(x, z)) return "Drumul celor Nouă Hotare · Nivel 40";
  if (length(at) <= AT_HOME) return "Satul";
  if (Lands::in_tunnel(x, z)) return phrase("Tunelul spre Cyber (Nv. %d+)", Lands::CYBER_LEVEL);
  if (ground.lands.jungle(x, z) > 0.3) return "Jungla mutanților  (Nv. 21+)";
  if (Lands::cyber(x, z) > 0.3) return phrase("Platoul Cyber  (Nv. %d+)", Lands::CYBER_LEVEL);
  const Zone& zone = nearest_zone({x, z});
  return length(dvec2(x, z) - zone.centre) > NEAR ? "Ținutul sălbatic" : phrase("%s  (Nv. %d+)", zone.name, zone.level);
}
}  // namespace maps
