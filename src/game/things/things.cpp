#include "game/hub/main.h"
#include "game/hub/rooms.h"
#include "game/people/companions/companions.h"
#include "game/people/goals/goals.h"
#include "game/people/mutations/mutations.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/counters/callings.h"
#include "game/things/counters/enchantress.h"
#include "game/things/counters/merchant.h"
#include "game/things/counters/smith.h"
#include "game/things/loot/landmarks.h"
#include "game/things/loot/loot.h"
#include "game/things/loot/lying.h"
#include "game/things/items/locks.h"
#include "game/things/life/fishing.h"
#include "game/things/life/food.h"
#include "game/things/life/treasure.h"
#include "game/things/items/wear.h"
#include "game/things/market/market.h"
#include "game/things/requests/requests.h"
#include "game/things/rewards/rewards.h"
#include "game/things/runes/engraver.h"
#include "game/things/smith/awakening.h"
#include "game/things/smith/memory.h"
#include "game/things/smith/power.h"
#include "game/things/wardrobe/premium.h"

void keep_things(Main& main) {
  Keepers& kept = main.kept;
  main.services.make<Mending>();
  kept.keep<GiftsGiven>("given");
  kept.keep<Locks>("locks", Audience::OWNER);
  kept.keep<ForgeHistory>("forge_history", Audience::OWNER);
  kept.keep<WeaponMemory>("wgrow", Audience::OWNER);
  kept.keep<Meal>("food", Audience::OWNER);
  kept.keep<Treasure>("treasure", Audience::OWNER);
  awakening::join(main);
  food::join(main);
  kept.keep<WornDown>("worn_down", Audience::OWNER);
}

void serve_things(Main& main) {
  ascend::wake_powers(main);
  main.services.make<Requests>(main);
  main.services.make<BagReports>(main);
  main.services.make<Lying>(main);
  main.services.make<Loot>(main);
  serve_landmarks(main);
  engraver::serve(main);
  awakening::serve(main);
  treasure::serve(main);
  fishing::serve(main);
  food::serve(main);
  bag::serve(main);
  merchant::serve(main);
  smith::serve(main);
  enchantress::serve(main);
  callings::serve(main);
  companions::serve(main);
  goals::serve(main);
  mutations::serve(main);
  main.services.make<Rewards>(main);
  main.services.make<Market>(main);
  main.services.make<Premium>(main);
}
