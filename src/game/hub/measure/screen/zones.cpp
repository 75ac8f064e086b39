// Where the world's named places lie, for whoever sends a trial's character there.
#include "engine/base/log.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/monster/spawns.h"
#include "game/hub/measure/screen/measured.h"
#include "game/hub/screen/screen.h"
#include "game/land/district/place.h"
#include "game/land/lands/lands.h"
#include "game/land/passage/road.h"
#include "game/land/places/cemetery/plot.h"
#include "game/land/places/expeditions/expeditions.h"
#include "game/land/places/outposts/sites.h"
#include "game/land/places/war_zone.h"

void tell_zones(Screen& screen) {
  const Ground& ground = screen.main.world.ground;
  const auto tell = [&](const std::string& name, dvec2 at) { say("ZONE %s %.0f %.0f %.1f", name, at.x, at.y, ground.height_at(at.x, at.y)); };
  const auto flat = [](dvec3 at) { return dvec2(at.x, at.z); };
  tell("sat", {0, 0});
  tell("jungla", Lands::JUNGLE);
  tell("cyber", Lands::CYBER);
  tell("turn", flat(TowerShape::CENTER));
  tell("cripta", flat(ground.crypt.world(0, 0, CryptShape::MOUTH_Z)));
  for (const auto& [name, id] : {std::pair("subretea", "subnet"), std::pair("fabrica", "factory")})
    for (const Expedition& e : EXPEDITIONS) if (std::string_view(id) == e.id) tell(name, flat(e.entry));
  tell("hotare_poarta", flat(passage::GATE));
  tell("cimitir", cemetery::GATE);
  tell("falia", war_zone::CENTRE);
  tell("magistrala", {district::BRIDGE_A + 4, district::BRIDGE_Z});
  for (size_t i = 0; i < std::size(outposts::SITES); ++i) tell(phrase("avanpost_%d", i), outposts::SITES[i].at);
  for (const SpawnRow& row : SPAWNS) if (kind_of(row.kind).rank == Kind::CHIEF) tell(phrase("boss_%s", row.kind), row.at);
}
