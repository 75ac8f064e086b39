#include "game/tales/contracts/screen/selftest.h"
#include "engine/base/log.h"
#include "game/fight/monster/kinds.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/screen.h"
#include "game/hub/screen/selftest.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/tales/contracts/contracts.h"
#include "game/ui/windows/screen/windows.h"

namespace {
const Switch SWITCH{"--contract", "he takes a contract and is paid for it"};
class Contractor {
 public:
  explicit Contractor(Screen& s) : s(s) { s.test->drivers.add(SelfTest::TASK, [this] { return work(); }); }

 private:
  bool work() {
    constexpr double SEES = 25;  // metres
    const Contract& contract = s.player->pockets.of<Contract>();
    if (paid) return s.windows->is_open("mission") && answer();
    if (contract.held() && !contract.done()) {
      takes = false;
      const Mob* m = s.fight->mobs.nearest(s.drawn_at, SEES, contract.kind);
      m ? s.fight->fencer->fight(m->at) : s.test->hands.follow("contract");
      return true;
    }
    if (!told && contract.done()) say("AUTOTEST contract done, back to the broker");
    told = contract.done();
    if (!contract.held() && !takes && contract.number > 0) {
      say("AUTOTEST contract paid at t=%.1f", s.main.clock);
      return paid = true;
    }
    if (s.windows->is_open("mission")) return answer();
    const Person* who = person_near(s.player->position(), -2);
    who && who->is("contract") ? talk(contract) : s.test->hands.follow("contract");
    return true;
  }

  void talk(const Contract& contract) {
    if (s.main.clock < talks_at) return;
    talks_at = s.main.clock + 20;
    say("AUTOTEST contract talk at t=%.1f: %s", s.main.clock, to_json(contract.written()));
    s.test->hands.tap("talk");
  }

  /// The first of those on his board; whatever else is asked waits, and all of it once he was paid.
  bool answer() {
    if (s.main.clock < answers_at) return true;
    answers_at = s.main.clock + 1;
    if (paid) return s.test->hands.press("Amân"), true;
    const std::string name = s.ui.t(find_kind(contracts::available(s.player->level)[0].kind)->name);
    if (!s.test->hands.press(phrase("Acceptă: %s", name)) && !s.test->hands.press(name)) s.test->hands.press("Amân");
    return true;
  }

  Screen& s;
  bool takes = true, told = false, paid = false;
  double talks_at = 0, answers_at = 0;
};
}  // namespace

void add_contract_trial(Screen& s) {
  if (s.main.args.has("--contract")) s.features.make<Contractor>(s);
}
