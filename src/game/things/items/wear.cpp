#include "game/things/items/wear.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/things/items/stats.h"

WornDown WornDown::clean(const Value& from) {
  WornDown w;
  for (auto& [slot, id] : from.map()) if (slot_number(slot) >= 0 && items::known(id.text())) w.dearest[slot] = id.text();
  return w;
}

void items::note_wear(Player& p, const std::string& slot) {
  const auto worn = p.bag.equip.find(slot);
  if (worn == p.bag.equip.end()) return;
  std::string& dearest = p.pockets.of<WornDown>().dearest[slot];
  if (dearest.empty() || repair_cost(worn->second, DURA_MAX) > repair_cost(dearest, DURA_MAX)) dearest = worn->second;
}

i64 items::mending_price(const Player& p) {
  const WornDown* down = p.pockets.find<WornDown>();
  i64 price = 0;
  for (auto& [slot, left] : p.bag.dura) {
    const auto worn = p.bag.equip.find(slot);
    if (worn == p.bag.equip.end()) continue;
    const bool noted = down && down->dearest.contains(slot);
    price += repair_cost(noted ? down->dearest.at(slot) : worn->second, DURA_MAX - left);
  }
  return price + joined_mending(p);
}
i64 items::joined_mending(const Player& p) {
  i64 price = 0;
  p.main.services.need<Mending>().price.each([&](const auto& of) { price += of(p); });
  return price;
}

void items::mend(Player& p) {
  for (auto& [slot, id] : p.bag.equip) {
    p.bag.dura.erase(slot);
    p.pockets.of<WornDown>().dearest.erase(slot);
  }
  p.main.services.need<Mending>().mend(p);
  p.recount();
}
