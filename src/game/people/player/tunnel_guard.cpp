#include "game/people/player/tunnel_guard.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/effects/show.h"
#include "game/hub/main.h"
#include "game/hub/realm/realm.h"
#include "game/people/player/deeds.h"
#include "game/people/player/player.h"
#include "game/things/bag/report.h"

namespace {
struct Crossing {  // kept on a character while he is in the world
  bool seen_city = false;
  double told_at = -99;
};

/// On the leading program: whether it is new to the account.
Task<> unlock_hacker(Main& main, Fellow who, Realm::Reply reply) {
  const bool fresh = co_await main.accounts->unlock(who.account, "hacker");
  if (fresh) {
    main.services.need<Realm>().changed("unlocks");
    say("SERVER t=%.0f %s reached Cybercity: the Hacker unlocked for the account", main.clock, who.label);
  }
  reply.give(Value(fresh));
}
Task<> reach_city(Main& main, Ref<Player> p) {
  const std::optional<Value> fresh = co_await main.services.need<Realm>().question("unlocks", *p, "hacker", "");
  if (!p || !fresh || !fresh->flag()) co_return;
  main.tell(*p, "Ai ajuns în Cybercity! Subclasa Hacker e deblocată pentru tot contul tău (fereastra subclaselor, U).");
  show_over(*p, 2.5, "Hacker deblocat!", {0.8, 0.45, 1});
  tell_bag(*p);
}

void turn_back(Main& main, Player& p, Crossing& c) {
  const Lands& lands = main.world.ground.lands;
  const dvec2 out = Lands::TUNNEL_A + normalize(Lands::TUNNEL_B - Lands::TUNNEL_A) * 9.;
  p.put({out.x, lands.tunnel_floor(9 / Lands::tunnel_length()) + 0.2, out.y});
  if (main.clock - c.told_at <= 4) return;
  c.told_at = main.clock;
  main.tell(p, phrase("Un câmp de forță te oprește: orașul de dincolo primește doar de la nivelul %d.", Lands::CYBER_LEVEL));
}
}  // namespace

void keep_unlocks(Main& main) {
  Realm& realm = main.services.need<Realm>();
  realm.on_question("unlocks", [&main](const Fellow& who, const std::string&, const std::string&, Realm::Reply reply) {
    main.tasks.run(unlock_hacker(main, who, reply));
  });
  realm.share("unlocks", [] { return Value(); }, [&main](const Value&) { main.accounts->read_unlocks_again(); });  // from the file that all read
}

void watch_tunnel(Main& main) {
  for (Player& p : main.players) {
    const vec3 at = p.position();
    Crossing& c = p.pockets.of<Crossing>();
    if (p.level >= Lands::CYBER_LEVEL) {
      if (c.seen_city || p.account.empty() || Lands::cyber(at.x, at.z) <= 0.5) continue;
      c.seen_city = true;
      deed(p, "cyber", 1);
      if (!main.accounts->unlocked(p.account, "hacker")) p.tasks.run(reach_city(main, p));
    } else if (const double along = Lands::along_tunnel(at.x, at.z); along > 12 && along < Lands::tunnel_length() - 2 && Lands::in_tunnel(at.x, at.z)) {
      turn_back(main, p, c);
    }
  }
}
