#include "game/land/lands/gate.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

namespace {
struct Crossing {  // kept on a character while he is in the world
  bool seen_city = false;
  double told_at = -99;
};

Task<> unlock_hacker(Main& main, Ref<Player> who, std::string account, std::string name) {
  if (!co_await main.accounts->unlock(account, "hacker")) co_return;
  say("SERVER t=%.0f %s reached Cybercity: the Hacker unlocked for the account", main.clock, name);
  if (Player* p = who) main.tell(*p, "Ai ajuns în Cybercity! Subclasa Hacker e deblocată pentru tot contul tău (fereastra subclaselor, U).");
}

void turn_back(Main& main, Player& p, Crossing& c) {
  const Lands& lands = main.world.ground.lands;
  const dvec2 out = Lands::TUNNEL_A + normalize(Lands::TUNNEL_B - Lands::TUNNEL_A) * 9.;
  p.put({out.x, lands.tunnel_floor(9 / Lands::tunnel_length()) + 0.2, out.y});
  if (main.clock - c.told_at <= 4) return;
  c.told_at = main.clock;
  main.tell(p, fill("Un câmp de forță te oprește: orașul de dincolo primește doar de la nivelul %d.", Lands::CYBER_LEVEL));
}
}  // namespace

void watch_tunnel(Main& main) {
  for (Player& p : main.players) {
    const vec3 at = p.position();
    Crossing& c = p.pockets.of<Crossing>();
    if (p.level >= Lands::CYBER_LEVEL) {
      if (c.seen_city || p.account.empty() || Lands::cyber(at.x, at.z) <= 0.5) continue;
      c.seen_city = true;
      main.tasks.run(unlock_hacker(main, p, p.account, p.label));
    } else if (const double along = Lands::along_tunnel(at.x, at.z); along > 12 && along < Lands::tunnel_length() - 2 && Lands::in_tunnel(at.x, at.z)) {
      turn_back(main, p, c);
    }
  }
}
