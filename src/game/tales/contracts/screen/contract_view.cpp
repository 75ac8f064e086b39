#include "game/tales/contracts/screen/contract_view.h"
#include "engine/base/clock.h"
#include "game/door/screen/quit_window.h"
#include "game/fight/monster/kinds.h"
#include "game/hub/screen/screen.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/contracts/contracts.h"
#include "game/tales/contracts/screen/selftest.h"
#include "game/tales/hunts/hunts.h"
#include "game/things/requests/requests.h"
#include "game/ui/guide/screen/guide.h"
#include "game/ui/tracker/screen/tracker.h"

void add_contracts(Screen& s) {
  add_contract_trial(s);
  s.interaction.with("contract", [&s](const Person&) { s.main.calls.send(SERVER, c_item{"contract", 0}); });
  s.guide->goals.add(Guide::CONTRACT, [&s](Guide::Goals& goals) {
    const Contract* c = s.player ? s.player->pockets.find<Contract>() : nullptr;
    const bool held = c && c->held();
    if (!held && (!s.player || s.player->level < contracts::FROM)) return;
    Guide::Goal goal{.id = "contract", .name = contracts::NAME, .title = "Contract Cybercity", .giver = contracts::NAME, .where = "Cybercity · piața centrală"};
    if (!held) goal.name = "Contract Cybercity", goal.state = Guide::OFFERED, goal.about = "Contracte repetabile cu experiență. Apasă G la NPC.";
    else if (c->done()) goal.state = Guide::TO_HAND_IN, goal.about = "Întoarce-te la NPC pentru recompensă.";
    else if (!c->untimed && c->until <= seconds_now()) goal.state = "Expirat", goal.about = "Revino la NPC pentru un contract nou.";
    else goal.name = phrase("Contract: %s", kind_name(c->kind)), goal.kind = c->kind, goal.state = Guide::UNDER_WAY, goal.about = contracts::progress(*c);
    for (const Person& p : PEOPLE) if (goal.kind.empty() && p.is("contract")) goal.at = p.at;
    goals.push_back(std::move(goal));
  });
  for (const hunts::Region region : {hunts::VALE, hunts::RO})
    s.guide->goals.add(Guide::HUNT, [&s, region](Guide::Goals& goals) {
      if (!s.player) return;
      const Hunt& hunt = hunts::state(*s.player, region);
      if (!hunt.held() && (hunts::too_early(*s.player) || hunts::available(s.player->level, region).empty())) return;
      const Person* issuer = hunts::issuer(region);
      Guide::Goal goal{.id = phrase("hunt:%s", hunts::REGION_KEYS[region]), .name = phrase("Vânătoare · %s", issuer->name), .giver = issuer->name};
      goal.where = region == hunts::VALE ? "Vale · centrul satului" : "Nouă Hotare · Poiana Sânzienelor";
      goal.state = !hunt.held() ? Guide::OFFERED : hunt.done() ? Guide::TO_HAND_IN : Guide::UNDER_WAY;
      goal.about = "Alege una dintre ultimele trei vânători deblocate. Povestea și Victoria au progres separat.";
      if (hunt.held()) goal.about = phrase("%s · %d / %d · %d XP", kind_name(hunt.kind), hunt.got, hunt.count, hunt.xp);
      if (hunt.held() && !hunt.done()) goal.kind = hunt.kind;
      else goal.at = issuer->at;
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
