#include "game/hub/records.h"
#include "game/hub/main.h"
#include "game/people/companions/companions.h"
#include "game/people/player/flags.h"
#include "game/people/player/reached.h"
#include "game/tales/captain/captain.h"
#include "game/things/items/locks.h"
#include "game/things/rewards/gifts.h"
#include "game/things/smith/memory.h"

void keep_records(Main& main) {
  Keepers& kept = main.kept;
  kept.keep<Flags>("flags");
  kept.keep<GiftsGiven>("given");
  kept.keep<Locks>("locks", Audience::OWNER);
  kept.keep<ForgeHistory>("forge_history", Audience::OWNER);
  kept.keep<WeaponMemory>("wgrow", Audience::OWNER);
  kept.keep<GoalsReached>("goals_done", Audience::OWNER);
  kept.keep<MountsBought>("mbought", Audience::OWNER);
  kept.keep<MountPick>("mpick", Audience::OWNER);
  kept.keep<Pet>("pet", Audience::OWNER);
  kept.keep<CaptainWork>("quest", Audience::OWNER);
  kept.keep<CaptainAccepted>("quest_accepted", Audience::OWNER);
}
