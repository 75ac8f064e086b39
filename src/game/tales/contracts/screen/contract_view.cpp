#include "game/tales/contracts/screen/contract_view.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/contracts/contracts.h"
#include "game/tales/hunts/hunts.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/tracker/screen/tracker.h"

void add_contracts(Screen& s) {
  s.interaction.with("contract", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"contract", 0}); });
  s.guide->goals.add(Guide::CONTRACT, [&s](Guide::Goals& goals) {
    const Contract* c = s.player ? s.player->pockets.find<Contract>() : nullptr;
    if (!c || !c->held()) return;
    Guide::Goal goal{.id = "contract", .name = phrase("Contract: %s", find_kind(c->kind)->name), .giver = contracts::NAME, .about = contracts::line(*c)};
    for (const Person& p : PEOPLE) if (c->done() && p.is("contract")) goal.at = p.at, goal.name = contracts::NAME;
    if (!c->done()) goal.kind = c->kind;
    goals.push_back(std::move(goal));
  });
  for (const hunts::Region region : {hunts::VALE, hunts::RO})
    s.guide->goals.add(Guide::HUNT, [&s, region](Guide::Goals& goals) {
      if (!s.player) return;
      const Hunt& hunt = hunts::state(*s.player, region);
      if (!hunt.held() && hunts::available(s.player->level, region).empty()) return;
      const Person* issuer = hunts::issuer(region);
      Guide::Goal goal{.id = phrase("hunt:%s", hunts::REGION_KEYS[region]), .name = phrase("Vânătoare · %s", issuer->name), .giver = issuer->name};
      if (hunt.held() && !hunt.done()) {
        goal.kind = hunt.kind;
        goal.about = phrase("%s %d / %d", find_kind(hunt.kind)->name, hunt.got, hunt.count);
      } else goal.at = issuer->at;
      goals.push_back(std::move(goal));
    });
  s.tracker->tell.add(Tracker::CONTRACT, [&s](Tracker::Lines& lines) {
    const Contract* c = s.player ? s.player->pockets.find<Contract>() : nullptr;
    if (std::string words = c ? contracts::line(*c) : ""; !words.empty()) lines.push_back({"◇", std::move(words), {0.4, 1, 0.75}});
  });
  s.quit_window->reasons.add(QuitWindow::CONTRACT, [&s]() -> std::optional<QuitWindow::Reason> {
    const Contract* c = s.player->pockets.find<Contract>();
    if (!c || !c->held()) return {};
    if (c->done()) return QuitWindow::Reason{"Contractul e îndeplinit: Brokerul Zero îți datorează plata.", 1, UI::BLUE};
    const i64 left = c->count - c->got;
    if (left > std::max<i64>(2, c->count / 3)) return {};
    return QuitWindow::Reason{phrase("Contract: mai ai %d din %d.", left, c->count), double(c->got) / double(c->count), UI::BLUE};
  });
}
