#include "game/fight/credit/credit.h"
#include "game/fight/credit/gains.h"
#include "game/fight/monster/monster.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"

void Contributors::hit(const Player& who, i64 damage, double clock) {
  if (damage <= 0 || who.dead) return;
  for (Share& s : shares) {
    if (s.who != &who) continue;
    s.damage += damage;
    s.at = clock;
    return;
  }
  std::erase_if(shares, [](const Share& s) { return !s.who; });
  shares.push_back({who, damage, clock});
}
const Contributors::Share* Contributors::of(const Player& who) const {
  for (const Share& s : shares) if (s.who == &who) return &s;
  return nullptr;
}

bool took_part(const Witness& who, i64 killers_party, const Contributors::Share* share, i64 monsters_max_hp, double clock) {
  constexpr double RADIUS = 20, LATELY = 60;  // metres, seconds
  if (who.dead) return false;
  if (who.party != 0 && who.party == killers_party) return who.distance < PARTY_RADIUS;
  if (who.distance >= RADIUS) return false;
  if (who.killer) return true;
  return share && clock - share->at <= LATELY && share->damage >= std::max<i64>(1, whole(double(monsters_max_hp) * 0.01));
}

std::vector<Player*> witnesses(const Monster& fallen, const Player& killer) {
  std::vector<Player*> all;
  for (Player& p : fallen.main.players) {
    const Witness about{p.dead, distance(p.position(), fallen.position()), groups::of(p), &p == &killer};
    if (took_part(about, groups::of(killer), fallen.contributors.of(p), fallen.max_hp, fallen.main.clock)) all.push_back(&p);
  }
  return all;
}

void Credit::heal(Player* healer, Player& whom, i64 life) const {
  if (life > 0 && healer && healer != &whom && !healer->dead) healed(*healer, whom, life);
}
void Credit::defend(Player& who, Fighter* foe, i64 damage, i64 warded, Player* warder) const {
  if (!foe || damage <= 0) return;
  withstood(*foe, who, damage);
  if (warded > 0) heal(warder, who, warded);
}
