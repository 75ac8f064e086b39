#include "game/fight/credit/gains.h"
#include "engine/base/log.h"
#include "game/fight/credit/credit.h"
#include "game/fight/fights.h"
#include "game/hub/main.h"
#include "game/people/player/party.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/player/progress.h"

constexpr double MORE_FOR_EACH = 0.15, PATRONS = 1.2;

i64 groups::of(const Player& p) {
  const Party* party = p.pockets.find<Party>();
  return party ? party->number : 0;
}
bool groups::allied(const Player& a, const Player& b) { return &a == &b || (of(a) && of(a) == of(b)) || a.main.fights->mates.first(a, b); }

void share_gain(Player& killer, i64 xp, i64 kreds, i64 monsters_level, const vec3& at) {
  Main& main = killer.main;
  main.fights->worth(killer, at, xp, kreds);
  std::vector<Player*> sharers;
  if (const i64 group = groups::of(killer))
    for (Player& p : main.players) if (groups::of(p) == group && !p.dead && distance(p.position(), at) < PARTY_RADIUS) sharers.push_back(&p);
  if (sharers.empty()) sharers = {&killer};
  const double n = double(sharers.size()), together = 1 + MORE_FOR_EACH * (n - 1);
  for (Player* p : sharers) {
    const double patron = has_perk(*p, "patron") ? PATRONS : 1;
    progress::gain(*p, nearest(double(xp) * together / n * patron), nearest(double(kreds) / n * patron), monsters_level);
    if (p == &killer) ++p->kills;  // only who felled it counts it
  }
  if (n > 1 && main.args.has("--shotlog")) say("SERVER t=%.1f group share: %d xp, %d kreds among %d", main.clock, xp, kreds, sharers.size());
}
