#include "game/company/duels/screen/duel_view.h"
#include "game/company/screen/invitations.h"
#include "game/fight/fights.h"
#include "game/fight/screen/fencer.h"
#include "game/fight/screen/fight_view.h"
#include "game/hub/screen/selftest.h"
#include "game/ui/hud/screen/hud.h"

namespace {
const Switch SWITCH{"--duelaccept --duelfoe --pvpbot=20", "says yes to whoever wants a duel; strikes the nearest foe among the players, from that second on"};
}  // namespace

constexpr Color FOE{1, 0.42, 0.38}, MATE{0.6, 1, 0.65};

DuelView::DuelView(Screen& s, Invitations& invitations) : screen(s), sides(s) {
  const auto answer = [&s](bool yes) { s.main.calls.send(SERVER, c_pvp{yes}); };
  s.main.calls.on<s_pvp_ask>([&s, &invitations, answer](Peer, const s_pvp_ask& m) {
    constexpr const char* QUESTION = "%s te provoacă la duel.";
    if (m.from.empty()) invitations.take_back(QUESTION);
    else if (s.main.args.has("--duelaccept")) answer(true);
    else invitations.ask(m.from, QUESTION, answer);
  });
  s.main.fights->enemies.add([this](const Player& me, std::vector<Player*>& all) {
    if (&me != screen.player || !sides) return;
    for (const i64 id : sides->foes) if (Player* p = screen.main.player(id)) all.push_back(p);
  });
  s.hud->colors.add(Hud::FOE, [this](const Player& p) { return is_foe(p.id) ? std::optional(FOE) : is_mate(p.id) ? std::optional(MATE) : std::nullopt; });
}

void add_duel_pilot(Screen& s) {
  if (!s.main.args.has("--duelfoe") && s.main.args.text("--pvpbot=").empty()) return;
  s.test->drivers.add(SelfTest::DUEL, [&s, from = s.main.args.real("--pvpbot=", 0)] {
    if (s.main.clock < from) return false;
    std::vector<Player*> foes;
    s.main.fights->enemies(*s.player, foes);
    const vec3 here = s.player->position();
    const auto nearer = [&](const Player* a, const Player* b) { return distance(a->position(), here) < distance(b->position(), here); };
    const auto nearest = std::min_element(foes.begin(), foes.end(), nearer);
    if (nearest == foes.end()) return false;
    s.fight->fencer->fight((*nearest)->position());
    return true;
  });
}
