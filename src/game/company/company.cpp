#include "game/company/chat/chat.h"
#include "game/company/groups/groups.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"

void serve_company(Main& main) {
  main.services.make<Chat>(main);
  main.services.make<Groups>(main);
}
