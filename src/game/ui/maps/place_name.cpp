#include "engine/base/text.h"
#include "game/land/ground/ground.h"
#include "game/land/ground/zones.h"
#include "game/land/passage/road.h"
#include "game/ui/maps/sheets.h"

namespace maps {
std::string place_name(const Ground& ground, const dvec3& at) {
  constexpr double AT_HOME = VILLAGE_R + 6, NEAR = 70;
  const double x = at.x, z = at.z;
  if (ground.tower.ready && ground.tower.inside(at)) return "Turnul Demonilor";
  if (district::contains(x, z)) return "Districtul 77";
  if (Marches::contains(x, z)) return MARCHES.title;
  if (x > 200 && passage::near(x, z)) return "Drumul celor Nouă Hotare · Nivel 40";
  if (length(at) <= AT_HOME) return "Satul";
  if (Lands::in_tunnel(x, z)) return phrase("Tunelul spre Cyber (Nv. %d+)", Lands::CYBER_LEVEL);
  if (ground.lands.jungle(x, z) > 0.3) return "Jungla mutanților  (Nv. 21+)";
  if (Lands::cyber(x, z) > 0.3) return phrase("Platoul Cyber  (Nv. %d+)", Lands::CYBER_LEVEL);
  const auto far = [&](const Zone& zone) { return length(dvec2(x, z) - zone.centre); };
  const Zone& zone = *std::min_element(std::begin(ZONES), std::end(ZONES), [&](const Zone& a, const Zone& b) { return far(a) < far(b); });
  return far(zone) > NEAR ? "Ținutul sălbatic" : phrase("%s  (Nv. %d+)", zone.name, zone.level);
}
}  // namespace maps
