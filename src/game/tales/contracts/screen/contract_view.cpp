#include "game/tales/contracts/screen/contract_view.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/contracts/contracts.h"
#include "game/things/requests/requests.h"
#include "game/ui/tracker/screen/tracker.h"

void add_contracts(Screen& s) {
  s.interaction.with("contract", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"contract", 0}); });
  s.tracker->tell.add(Tracker::CONTRACT, [&s](Tracker::Lines& lines) {
    const Contract* c = s.player ? s.player->pockets.find<Contract>() : nullptr;
    if (std::string words = c ? contracts::line(*c) : ""; !words.empty()) lines.push_back({"◇", std::move(words), {0.4, 1, 0.75}});
  });
}
