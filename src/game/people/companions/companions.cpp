#include "game/people/companions/companions.h"
#include <algorithm>
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/door/characters/characters.h"
#include "game/fight/effects/blows.h"
#include "game/fight/melee/melee.h"
#include "game/fight/skills/skills.h"
#include "game/fight/wounds/wounds.h"
#include "game/hub/journey/journey.h"
#include "game/people/goals/goals.h"
#include "game/people/player/dancing.h"
#include "game/things/items/price.h"
#include "game/things/requests/requests.h"

namespace {
constexpr double CALM = 5;  // seconds after a blow in which nobody mounts

bool owns(const Player& p, const MountRow& mount) {
  const auto all = companions::mounts_of(p);
  return contains(all, &mount);
}

std::string buy(Player& p, i64 n) {
  std::vector<const MountRow*> wares;
  for (const MountRow& m : MOUNTS) if (m.price) wares.push_back(&m);
  if (n < 0 || n >= i64(wares.size())) return {};
  const MountRow& ware = *wares[size_t(n)];
  MountsBought& bought = p.pockets.of<MountsBought>();
  MountPick& pick = p.pockets.of<MountPick>();
  if (bought.has(ware.key)) {
    pick.key = ware.key;
    return phrase("%s e al tău: îl încaleci cu V.", ware.name);
  }
  if (!Price{.kreds = ware.price}.take(p)) return phrase("%s costă %d kreds; ai %d.", ware.name, ware.price, p.kreds);
  bought.keys.push_back(ware.key);
  pick.key = ware.key;
  journey_first(p, "mount");
  p.main.characters->save(p);
  say("SERVER %s buys the mount %s for %d kreds", p.label, ware.key, ware.price);
  return phrase("Ai cumpărat %s! Îl încaleci cu V.", ware.name);
}

std::string choose(Player& p, i64 n) {
  if (n < -1 || n >= i64(std::size(MOUNTS))) return "Alegere de mount invalidă.";
  if (n >= 0 && !owns(p, MOUNTS[n])) return "Nu deții acest mount.";
  p.pockets.of<MountPick>().key = n < 0 ? "" : MOUNTS[n].key;
  p.main.characters->save(p);
  return "Mount ales. Se aplică la următoarea încălecare (V).";
}

std::string call_pet(Player& p, i64 n) {
  const auto won = companions::pets_of(p);
  const auto pet = std::find_if(won.begin(), won.end(), [n](const PetRow* row) { return row - PETS == n; });
  if (pet == won.end()) return {};
  std::string& now = p.pockets.of<Pet>().key;
  if (now == (*pet)->key) {
    now.clear();
    return "Companionul s-a întors acasă.";
  }
  now = (*pet)->key;
  return phrase("%s te însoțește.", (*pet)->name);
}
}  // namespace

MountsBought MountsBought::clean(const Value& from) {
  MountsBought b;
  for (const Value& key : from.list()) if (!key.text().empty() && !b.has(key.text())) b.keys.push_back(key.text());
  return b;
}
Value MountsBought::written() const { return to_value(keys); }
Pet Pet::clean(const Value& from) { return {number_in(PETS, from.text()) ? from.text() : std::string()}; }

std::vector<const PetRow*> companions::pets_of(const Player& p) {
  std::vector<const PetRow*> all;
  const GoalsReached* reached = p.pockets.find<GoalsReached>();
  for (const Goal& g : GOALS) if (*g.pet && reached && reached->has(g.key)) all.push_back(&PETS[number_in(PETS, g.pet) - 1]);
  return all;
}

std::vector<const MountRow*> companions::mounts_of(const Player& p) {
  std::vector<const MountRow*> all;
  const GoalsReached* reached = p.pockets.find<GoalsReached>();
  for (const Goal& g : GOALS) if (*g.mount && reached && reached->has(g.key)) all.push_back(find_mount(g.mount));
  if (const MountsBought* bought = p.pockets.find<MountsBought>())
    for (const std::string& key : bought->keys)
      if (const MountRow* m = find_mount(key); m && !contains(all, m)) all.push_back(m);
  return all;
}

std::string companions::get_on(Player& p) {
  if (!p.mount.empty()) {
    p.get_off();
    return {};
  }
  const auto all = mounts_of(p);
  if (all.empty()) return "Nu ai niciun mount încă: le câștigi din scopuri (O) sau le cumperi de la Negustorul Ilie.";
  if (p.wounds->since_hurt < CALM || p.melee->attacking || p.skills->under_way >= 0 || p.skills->shots.shooting) return "Nu poți încăleca în luptă.";
  if (p.motion.swimming) return {};
  const MountRow* takes = *std::max_element(all.begin(), all.end(), [](const MountRow* a, const MountRow* b) { return a->speed < b->speed; });
  const MountPick* pick = p.pockets.find<MountPick>();
  for (const MountRow* m : all) if (pick && pick->key == m->key) takes = m;
  p.mount = takes->key;
  if (Dancing* d = p.pockets.find<Dancing>()) d->until = -1;
  show(p.main, Evolved{p.position(), 0});
  return {};
}

void companions::serve(Main& main) {
  main.characters->entered.add(Characters::OWNS, [](Player& p) {  // a pet that he hasn't won stays away
    const auto won = companions::pets_of(p);
    Pet& pet = p.pockets.of<Pet>();
    if (std::none_of(won.begin(), won.end(), [&](const PetRow* row) { return pet.key == row->key; })) pet.key.clear();
  });
  Requests& requests = main.services.need<Requests>();
  requests.on("mount", [](Player& p, i64) { return get_on(p); });
  requests.on("mount_pick", choose);
  requests.on("buy_mount", buy, {{"shop"}});
  requests.on("pet", call_pet);
}
