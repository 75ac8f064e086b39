#include "game/hub/main.h"
#include "game/hub/regions/spine.h"
#include "game/hub/rooms.h"
#include "game/trials/alarm/alarm.h"
#include "game/trials/atlas/atlas.h"
#include "game/trials/blackout/blackout.h"
#include "game/trials/bounty/bounty.h"
#include "game/trials/calendar/calendar.h"
#include "game/trials/crypt/crypt.h"
#include "game/trials/expeditions/expeditions.h"
#include "game/trials/expeditions/spoils.h"
#include "game/trials/glitch/glitch.h"
#include "game/trials/meteors/meteors.h"
#include "game/trials/outposts/outposts.h"
#include "game/trials/seasons/seasons.h"
#include "game/trials/strigoi/strigoi.h"
#include "game/trials/tide/tide.h"
#include "game/trials/titan/titan.h"
#include "game/trials/tower/tower.h"

void keep_trials(Main& main) {
  main.kept.keep<TowerBest>("tower", Audience::OWNER);
  main.kept.keep<Spoils>("subnet_reward", Audience::OWNER);
  main.kept.keep<Atlas>("expeditions", Audience::OWNER);
}
void serve_trials(Main& main) {
  atlas::serve(main);
  serve_seasons(main);
  main.services.make<Calendar>(main);
  main.services.make<Bounty>(main);
  if (main.services.need<Spine>().owns(vec3(Lands::CYBER.x, Lands::CYBER_Y, Lands::CYBER.y))) main.services.make<Blackout>(main);
  main.services.make<Expeditions>(main);
  main.services.make<Tide>(main);
  main.services.make<Glitch>(main);
  if (main.services.need<Spine>().owns(vec3(district::world({0, 0})))) main.services.make<DistrictAlarm>(main);
  main.services.make<Meteors>(main);
  main.services.make<Strigoi>(main);
  main.services.make<Outposts>(main);
  if (main.services.need<Realm>().leading()) main.services.make<Titan>(main);
  if (!main.services.need<Spine>().owns(vec3(main.world.ground.crypt.world(0, 0, 0)))) return;
  main.services.make<Crypt>(main);
  main.services.make<Tower>(main);
}
