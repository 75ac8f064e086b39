#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/fight/monster/monster.h"
#include "game/fight/skills/messages.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/people/player/player.h"

/// A bar runs ahead while he is between two programs, and of a server that can't keep up.
static void tell_pauses(const Player& p) {
  if (!p.is_bot()) p.main.calls.send(p.id, s_pauses{{p.skills->pause.begin(), p.skills->pause.end()}});
}

void take_fight_requests(Main& main) {
  main.characters->entered.add(Characters::HELLO, tell_pauses);
  main.calls.on<c_skill>([&main](Peer from, const c_skill& m) {
    Player* p = main.player(from);
    if (!p) return;
    main.door->leave_stop(*p, "Ai folosit o abilitate.");
    const int before = p->skills->under_way, slot = int(m.n);
    const std::string why = p->skills->use(slot);
    if (!why.empty()) {
      main.calls.send(from, s_note{why, true});
      if (p->skills->pause[size_t(slot)] > 0) tell_pauses(*p);
    }
    else if (before < 0 && p->skills->under_way == slot) main.calls.send(from, s_cd{slot, p->skills->pause[size_t(slot)]});
  });
  main.calls.on<c_target>([&main](Peer from, const c_target& m) {
    Player* p = main.player(from);
    if (!p) return;
    Monster* picked = m.i >= 0 && size_t(m.i) < main.monsters.size() ? &main.monsters[size_t(m.i)] : nullptr;
    p->target = picked && picked->alive() && distance(picked->position(), p->position()) < 60 ? picked : nullptr;
  });
}
