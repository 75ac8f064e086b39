#include "game/things/counters/enchantress.h"
#include "engine/base/words.h"
#include "game/hub/main.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/things/bag/moves.h"
#include "game/things/effects.h"
#include "game/things/items/locks.h"
#include "game/things/items/materials.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"
#include "game/things/smith/anvil.h"
#include "game/things/smith/memory.h"

namespace {
/// New bonuses that wait for his word.
struct Offer {
  i64 place = -1;  // none
  std::string id;
  Bonuses bonuses;
};

/// A thing on her table.
struct Table {
  Player& p;
  const Person& who;
  i64 place;
  std::string id;
  std::string name() const { return items::get_item(id).name; }
  i64 level() const { return items::row(id)->level; }
};

Map in_order(const Bonuses& bonuses) {
  Map m;
  for (auto& [letter, value] : bonuses) m.add(std::string(1, letter), value);
  return m;
}
std::string listed(const std::string& id, const Bonuses& bonuses) {
  return phrase("%s: %s", items::get_item(id).name, joined(anvil::said(bonuses)));
}
void tell(const Table& t, Enchanted::What what, Map data) {
  t.p.main.calls.send(t.p.id, s_ench{what == Enchanted::ADDED ? "added" : what == Enchanted::OFFERED ? "offer" : "kept", std::move(data)});
  show(t.p.main, Enchanted{t.who.id, what});
}
/// The thing with other bonuses; its lock and its past go with it.
std::string rewrite(const Table& t, const Bonuses& bonuses, bool open5 = false) {
  const std::string after = items::with_bonuses(t.id, bonuses, open5);
  forge::carry_memory(t.p, t.id, after);
  bag::put(t.p, t.place, after);
  return after;
}
std::string added(const Table& t, const Bonuses& bonuses, char letter) {
  const std::string after = rewrite(t, bonuses);
  tell(t, Enchanted::ADDED, {{"n", t.place}, {"id", after}, {"kind", std::string(1, letter)}});
  return listed(after, bonuses);
}

std::string open_place(const Table& t) {
  if (items::has_slot5(t.id)) return phrase("%s are deja al cincilea loc de descântec.", t.name());
  const Price price{.kreds = items::SLOT5_KREDS * std::max<i64>(1, t.level())};
  if (!price.take(t.p)) return phrase("Al cincilea loc pe %s costă %d kreds (ai %d).", t.name(), price.kreds, t.p.kreds);
  const std::string after = rewrite(t, items::bonuses(t.id), true);
  tell(t, Enchanted::KEPT, {{"n", t.place}, {"id", after}});
  return phrase("%s are acum al cincilea loc de descântec.", items::get_item(after).name);
}

std::string add_bonus(const Table& t) {
  Bonuses bonuses = items::bonuses(t.id);
  if (std::ssize(bonuses) >= items::slots(t.id))
    return phrase("%s are deja %d bonusuri: le poți schimba pe toate sau pe unul.%s", t.name(), bonuses.size(),
                items::has_slot5(t.id) ? "" : " Baba Floarea îi poate deschide și al cincilea loc.");
  const Price price{.mats = {{"sange", items::BONUS_COST}}};
  if (const Price::Lack l = price.lacks(t.p)) return phrase("Un bonus cere %d× %s (ai %d) - de la maimuțele mutante din junglă.", l.needs, l.what, l.has);
  std::string pool;
  for (const BonusKind& kind : items::BONUS)
    if (std::none_of(bonuses.begin(), bonuses.end(), [&](auto& b) { return b.first == kind.letter; })) pool += kind.letter;
  if (pool.empty()) return {};
  price.take(t.p);
  Random& chance = t.p.main.chance;
  const char letter = pool[size_t(chance.whole(0, std::ssize(pool) - 1))];
  bonuses.emplace_back(letter, items::roll_bonus(letter, t.level(), chance.real()));
  return added(t, bonuses, letter);
}

std::string add_element(const Table& t, i64 row, i64 element) {
  const Price price{.mats = {{"fir_element", 1}}};
  if (price.lacks(t.p)) return "Nu mai ai Fire de element.";
  if (element < 0 || element >= std::ssize(items::EL_KEYS)) return {};
  const char letter = items::EL_KEYS[size_t(element)];
  Bonuses bonuses = items::bonuses(t.id);
  auto at = std::find_if(bonuses.begin(), bonuses.end(), [&](auto& b) { return b.first == letter; });
  if (at == bonuses.end() && row == enchantress::NO_ROW) {
    if (std::ssize(bonuses) >= items::slots(t.id)) return phrase("%s nu mai are loc liber: alege firul pe care îl înlocuiești.", t.name());
    at = bonuses.insert(at, {letter, 0});
  } else if (at == bonuses.end()) {
    if (row >= std::ssize(bonuses)) return {};
    at = bonuses.begin() + row;
  }
  *at = {letter, items::roll_bonus(letter, t.level(), t.p.main.chance.real())};
  price.take(t.p);
  return added(t, bonuses, letter);
}

enum class Throw { ALL, ONE, FAMILY };
std::string offer(const Table& t, Throw what, i64 row, int family) {
  const Bonuses old = items::bonuses(t.id);
  if (old.empty()) return phrase("%s nu are încă bonusuri: pune întâi unul.", t.name());
  const items::RebonusCost cost = what == Throw::ALL ? items::REBONUS_COST : anvil::one_cost(has_perk(t.p, "rev3"));
  const i64 times = what == Throw::FAMILY ? 2 : 1;
  const i64 blood = cost.sange * times, crystals = cost.cristal * times;
  const Price price{.mats = {{"sange", blood}, {"cristal", crystals}}};
  if (what != Throw::ALL && row >= std::ssize(old)) return {};
  if (!price.take(t.p))
    return phrase("Descântecul cere %d× %s și %d× %s.", blood, items::material_name("sange"), crystals, items::material_name("cristal"));
  Random& chance = t.p.main.chance;
  const Bonuses fresh = what == Throw::ALL ? anvil::offer_all(t.id, chance) : anvil::offer_one(t.id, row, family, chance);
  t.p.pockets.of<Offer>() = {t.place, t.id, fresh};
  tell(t, Enchanted::OFFERED, {{"n", t.place}, {"id", t.id}, {"old", in_order(old)}, {"new", in_order(fresh)}, {"row", what == Throw::ALL ? -1 : row}});
  return {};
}

std::string keep(Player& p, i64 yes) {
  const Offer offer = std::exchange(p.pockets.of<Offer>(), {});
  if (offer.place < 0) return {};
  if (bag::at(p, offer.place) != offer.id) return "Lucrul s-a mutat: au rămas bonusurile vechi.";
  if (yes != 1) return "Au rămas bonusurile vechi.";
  const Person* who = person_near(p.position(), Requests::REACH);
  if (!who || !who->is("enchant")) return "Ai plecat de la masa descântecelor: au rămas bonusurile vechi.";
  const Table t{p, *who, offer.place, offer.id};
  const std::string after = rewrite(t, offer.bonuses);
  tell(t, Enchanted::KEPT, {{"n", t.place}, {"id", after}});
  return listed(after, offer.bonuses);
}

/// The thing at this place, on the table of whoever is near.
std::string with_thing(Player& p, i64 place, const std::function<std::string(const Table&)>& work) {
  const Person* who = person_near(p.position(), Requests::REACH);
  if (!who) return {};
  if (who->is("smith"))
    return Marches::contains(p.position().x, p.position().z) ? "Bonusurile le pune acum Baba Dochia, descântătoarea din Nouă Hotare (la est de statuie)."
                                                             : "Bonusurile le pune acum Baba Floarea, descântătoarea satului (în sudul satului, lângă negustor).";
  const Table t{p, *who, place, bag::at(p, place)};
  if (!who->is("enchant") || !items::known(t.id)) return {};
  if (bag::locks(p).locked(t.id)) return phrase("%s are lacăt: deblochează-l întâi ca să-l descânți.", t.name());
  return work(t);
}
}  // namespace

void enchantress::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  // Numbers hold a place, then a row of its bonuses and what is wanted there. Below 0 none of them is one.
  const auto on = [&](const char* word, i64 packed, std::function<std::string(const Table&, i64 rest)> work) {
    requests.on(word, [packed, work](Player& p, i64 n) {
      if (n < 0) return std::string();
      return with_thing(p, n / packed, [&](const Table& t) { return work(t, n % packed); });
    });
  };
  on("bonus_slot", 1, [](const Table& t, i64) { return open_place(t); });
  on("bonus", 1, [](const Table& t, i64) { return add_bonus(t); });
  on("el_thread", 256, [](const Table& t, i64 rest) { return add_element(t, rest / 16, rest % 16); });
  on("rebonus", 1, [](const Table& t, i64) { return offer(t, Throw::ALL, 0, 0); });
  on("rebonus_one", 8, [](const Table& t, i64 row) { return offer(t, Throw::ONE, row, 0); });
  on("rebonus_fam", 32, [](const Table& t, i64 rest) { return offer(t, Throw::FAMILY, rest / 4, int(std::clamp<i64>(rest % 4, 1, 2))); });
  requests.on("ench_keep", keep);
}
