#include "game/things/things.h"
#include "game/hub/main.h"
#include "game/people/companions/companions.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/counters/callings.h"
#include "game/things/counters/enchantress.h"
#include "game/things/counters/merchant.h"
#include "game/things/counters/smith.h"
#include "game/things/loot/loot.h"
#include "game/things/loot/lying.h"
#include "game/things/requests/requests.h"
#include "game/things/rewards/rewards.h"

void serve_things(Main& main) {
  main.services.make<Requests>(main);
  main.services.make<BagReports>(main);
  main.services.make<Lying>(main);
  main.services.make<Loot>(main);
  bag::serve(main);
  merchant::serve(main);
  smith::serve(main);
  enchantress::serve(main);
  callings::serve(main);
  companions::serve(main);
  main.services.make<Rewards>(main);
}
