#include "game/fight/monster/theft.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"
#include "game/hub/rounds.h"
#include "game/people/companions/companions.h"
#include "game/people/goals/goals.h"
#include "game/people/guilds/guilds.h"
#include "game/people/mutations/mutations.h"
#include "game/people/player/flags.h"
#include "game/people/player/reached.h"
#include "game/people/player/tryout.h"
#include "game/people/player/tunnel_guard.h"
#include "game/people/titles/titles.h"

void keep_people(Main& main) {
  Keepers& kept = main.kept;
  kept.keep<Flags>("flags");
  kept.keep<GoalsReached>("goals_done", Audience::OWNER);
  kept.keep<MountsBought>("mbought", Audience::OWNER);
  kept.keep<MountPick>("mpick", Audience::OWNER);
  kept.keep<Pet>("pet", Audience::OWNER);
  kept.keep<Counted>("goals", Audience::OWNER);
  kept.keep<Job>("job", Audience::OWNER);
  goals::join(main);
  mutations::join(main);
  kept.keep<ThiefPaid>("thief_paid");
  kept.keep<Titled>("feast", Audience::OWNER);
}

void serve_people(Main& main) {
  main.services.make<Guilds>(main);
  main.services.make<Titles>(main);
  keep_unlocks(main);
  serve_tryouts(main);
  main.services.need<Rounds>().every(10, [&main] { watch_tunnel(main); });
}
