#include "game/company/chat/chat.h"
#include "game/company/friends/friends.h"
#include "game/company/groups/groups.h"
#include "game/company/guilds/council.h"
#include "game/company/tables/tables.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"

void serve_company(Main& main) {
  main.services.make<Chat>(main);
  main.services.make<Groups>(main);
  main.services.make<Council>(main);
  main.services.make<Friends>(main);
  main.services.make<Tables>(main);
}
