#include "game/things/items/price.h"
#include "game/people/player/character_file.h"
#include "game/people/player/player.h"
#include "game/people/player/progress.h"
#include "game/things/bag/report.h"
#include "game/things/items/materials.h"

std::string items::listed(const Counts& all, std::string_view between) {
  std::string text;
  for (auto& [material, n] : all) text += phrase("%s%d%s%s", text.empty() ? "" : ", ", n, between, material_name(material));
  return text;
}
void items::put(Player& p, const Counts& all) { for (auto& [material, n] : all) p.bag.mats[material] += n; }

Price::Lack Price::lacks(const Player& p) const {
  if (p.kreds < kreds) return {"kreds", kreds, p.kreds};
  for (const auto& row : mats) {
    const std::string& material = row.first;
    i64 needs = 0;  // a price that is put together may name one twice
    for (const auto& [other, n] : mats) if (other == material) needs += n;
    if (p.bag.held(material) < needs) return {items::material_name(material), needs, p.bag.held(material)};
  }
  return {};
}
bool Price::take(Player& p) const {
  if (lacks(p)) return false;
  p.kreds -= kreds;
  for (auto& [material, n] : mats) p.bag.mats[material] -= n;
  return true;
}
std::string Price::too_dear() const { return phrase("Nu ai destul kreds (%d).", kreds); }
void Price::give_back(Player& p) const {
  p.kreds += kreds;
  items::put(p, mats);
}

bool Reward::fits(const Player& p) const { return std::count(p.bag.inv.begin(), p.bag.inv.end(), "") >= i64(things.size()); }
void Reward::give(Player& p) const {
  if (xp || kreds) progress::gain(p, xp, kreds, level ? level : p.level);
  p.kreds += purse;
  items::put(p, mats);
  for (const std::string& thing : things) if (!p.bag.give(thing)) set_aside(p, "inv", thing);
  tell_bag(p);
}
