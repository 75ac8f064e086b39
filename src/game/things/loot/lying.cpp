#include "game/things/loot/lying.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/skills/skills.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/items/locks.h"
#include "game/things/effects.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"

namespace {
/// Nobody can take what its giver still has on the disk, or both have it once the server has fallen.
Task<> lay_when_saved(Lying& lying, Later<bool> saved, Ref<Player> who, std::string item, vec3 at) {
  const Peer thrower = who->id;
  constexpr double AGAIN = 2;  // seconds, while the disk refuses it
  Main& main = lying.main;
  const std::string file = Accounts::character_file(who->account, who->slot);
  bool written = co_await saved;
  while (!written) {
    if (who && who->bag.give(item)) {
      main.characters->save(*who);  // or what the disk takes later would be without it
      tell_bag(*who);
      co_return;
    }
    co_await after(AGAIN);
    written = main.data.written(file);
  }
  lying.lay(std::move(item), at, NOBODY, thrower);
}
}  // namespace

Lying::Lying(Main& main) : main(main) {
  main.characters->entered.add(Characters::HELLO, [this](Player& p) {
    for (auto& [id, t] : things) this->main.calls.send(p.id, s_drop{id, items::num(t.item), t.at});
  });
  Requests& requests = main.services.need<Requests>();
  requests.on("drop", [this](Player& p, i64 place) { return drop(p, place); });
  requests.on("take", [this](Player& p, i64) { return take(p); });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(60, [this] { expire(); });
}

void Lying::lay(std::string item, vec3 at, Peer owner, Peer thrower) {
  at = floor_at(main, at, 0);
  at.y = std::max(at.y, float(WATER_Y));
  const i64 id = next++;
  main.calls.send(main.everyone(), s_drop{id, items::num(item), at});
  things[id] = {std::move(item), at, owner, main.clock + LASTS, thrower};
}

std::string Lying::drop(Player& p, i64 place) {
  if (!bag::in_bag(place)) return {};
  const std::string item = bag::at(p, place);
  if (item.empty()) return {};
  if (bag::locks(p).locked(item)) return phrase(bag::LOCKED, items::get_item(item).name);
  bag::put(p, place, {});
  const vec3 before = p.position() + vec3(std::sin(p.motion.facing), 0, std::cos(p.motion.facing));
  if (auto saved = main.characters->save(p)) tasks.run(lay_when_saved(*this, *saved, p, item, before));
  else lay(item, before, NOBODY, p.id);
  return {};
}

bool Lying::may_take(const Player& p, const Thing& t) const {
  return t.owner == NOBODY || t.owner == p.id || main.clock >= t.until - LASTS + OWNERS_TIME;
}

std::map<i64, Lying::Thing>::iterator Lying::nearest(const Player& p, double reach, bool thrown) {
  auto best = things.end();
  for (auto t = things.begin(); t != things.end(); ++t) {
    const double far = level_distance(t->second.at, p.position());
    if (far >= reach || !may_take(p, t->second) || (!thrown && t->second.thrower == p.id)) continue;
    reach = far;
    best = t;
  }
  return best;
}
void Lying::hand_over(Player& p, std::map<i64, Thing>::iterator thing) {
  tell_gone(thing->first);
  things.erase(thing);
  main.characters->save(p);
}
std::string Lying::take(Player& p, double reach) {
  const auto thing = nearest(p, reach, true);
  if (thing == things.end()) return {};
  if (!p.bag.give(thing->second.item)) return bag::NO_ROOM;
  hand_over(p, thing);
  return {};
}
void Lying::gather(Player& p, double reach) {
  const auto thing = nearest(p, reach, false);
  if (thing == things.end() || !p.bag.give(thing->second.item)) return;
  show(main, Gathered{p.id, thing->second.at});
  hand_over(p, thing);
  tell_bag(p);
}

void Lying::tell_gone(i64 id) { main.calls.send(main.everyone(), s_drop{id, 0, vec3(0)}); }
void Lying::expire() {
  std::erase_if(things, [&](const auto& t) {
    if (main.clock < t.second.until) return false;
    tell_gone(t.first);
    return true;
  });
}
