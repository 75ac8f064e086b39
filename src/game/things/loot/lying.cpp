#include "game/things/loot/lying.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/items/locks.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"

namespace {
/// Nobody can take what its giver still has on the disk, or both have it once the server has fallen.
Task<> lay_when_saved(Lying& lying, Later<bool> saved, Ref<Player> who, std::string item, vec3 at) {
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
    written = co_await main.workers.run([&data = main.data, file] { return read_file(data.folder() / file).text == data.read(file).text; });
  }
  lying.lay(std::move(item), at);
}
}  // namespace

Lying::Lying(Main& main) : main(main) {
  main.characters->entered.add(Characters::HELLO, [this](Player& p) {
    for (auto& [id, t] : things) this->main.calls.send(p.id, s_drop{id, items::num(t.item), t.at});
  });
  Requests& requests = *main.services.find<Requests>();
  requests.on("drop", [this](Player& p, i64 place) { return drop(p, place); });
  requests.on("take", [this](Player& p, i64) { return take(p); });
  Rounds& rounds = *main.services.find<Rounds>();
  rounds.owns(tasks);
  rounds.every(60, [this] { expire(); });
}

void Lying::lay(std::string item, vec3 at, Peer owner) {
  at = main.world.ground.on_ground(at, 0);
  at.y = std::max(at.y, float(WATER_Y));
  const i64 id = next++;
  main.calls.send(main.everyone(), s_drop{id, items::num(item), at});
  things[id] = {std::move(item), at, owner, main.clock + LASTS};
}

std::string Lying::drop(Player& p, i64 place) {
  if (!bag::in_bag(place)) return {};
  const std::string item = bag::at(p, place);
  if (item.empty()) return {};
  if (bag::locks(p).locked(item)) return phrase(bag::LOCKED, items::get_item(item).name);
  bag::put(p, place, {});
  const vec3 before = p.position() + vec3(std::sin(p.motion.facing), 0, std::cos(p.motion.facing));
  if (auto saved = main.characters->save(p)) tasks.run(lay_when_saved(*this, *saved, p, item, before));
  else lay(item, before);
  return {};
}

bool Lying::may_take(const Player& p, const Thing& t) const {
  return t.owner == NOBODY || t.owner == p.id || main.clock >= t.until - LASTS + OWNERS_TIME;
}

std::string Lying::take(Player& p, double reach) {
  auto best = things.end();
  double nearest = reach;
  for (auto t = things.begin(); t != things.end(); ++t) {
    const double far = level_distance(t->second.at, p.position());
    if (far >= nearest || !may_take(p, t->second)) continue;
    nearest = far;
    best = t;
  }
  if (best == things.end()) return {};
  if (!p.bag.give(best->second.item)) return bag::NO_ROOM;
  tell_gone(best->first);
  things.erase(best);
  main.characters->save(p);
  return {};
}

void Lying::tell_gone(i64 id) { main.calls.send(main.everyone(), s_drop{id, 0, vec3(0)}); }
void Lying::expire() {
  std::erase_if(things, [&](const auto& t) {
    if (main.clock < t.second.until) return false;
    tell_gone(t.first);
    return true;
  });
}
