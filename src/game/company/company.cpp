#include "game/company/chat/chat.h"
#include "game/company/chat/filter.h"
#include "game/company/duels/duels.h"
#include "game/company/factions/factions.h"
#include "game/company/friends/friends.h"
#include "game/company/groups/groups.h"
#include "game/company/guilds/council.h"
#include "game/company/tables/tournament.h"
#include "game/hub/main.h"
#include "game/hub/rooms.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"

void keep_company(Main& main) {
  main.kept.keep<arena::Record>("arena");
  main.kept.keep<CalledFrom>("arena_from");
  main.kept.keep<Faction>("fac", Audience::OWNER);
  main.services.need<Perks>().granted.add([](const Player& p, std::string_view perk) {
    const std::string faction = faction_of(p);
    return !faction.empty() && faction == perk;
  });
}

void serve_company(Main& main) {
  main.services.make<chat_filter::OwnSite>(main);
  main.services.make<Chat>(main);
  main.services.make<Groups>(main);
  main.services.make<Council>(main);
  main.services.make<Friends>(main);
  main.services.make<Tournament>(main, main.services.make<Tables>(main));
  main.services.make<Factions>(main, main.services.make<Duels>(main));
}
