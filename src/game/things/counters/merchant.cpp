#include "game/things/counters/merchant.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/villagers/roster.h"
#include "game/people/player/perks.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/items/locks.h"
#include "game/things/items/materials.h"
#include "game/things/items/sets.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"

namespace {
using namespace merchant;

std::string buy_ware(Player& p, const std::string& ware) {
  const Price price{.kreds = asks(ware)};
  if (price.lacks(p)) return price.too_dear();
  if (!p.bag.give(ware)) return bag::NO_ROOM;
  price.take(p);
  return phrase("Ai cumpărat %s.", items::get_item(ware).name);
}

std::string buy(Player& p, i64 n) {
  if (n >= 0 && n < i64(std::size(WARES))) return buy_ware(p, WARES[n]);
  if (n >= FIRST_POTION && n < FIRST_MATERIAL) {
    const PotionRow& potion = items::POTIONS[n - FIRST_POTION];
    if (const Price price{.kreds = potion.price}; !price.take(p)) return price.too_dear();
    ++p.bag.pots[std::string(potion.key)];
    return {};
  }
  if (n < FIRST_MATERIAL || n >= FIRST_MATERIAL + i64(std::size(MATERIALS))) return {};
  const Goods& goods = MATERIALS[n - FIRST_MATERIAL];
  if (const Price price{.kreds = goods.price}; !price.take(p)) return price.too_dear();
  ++p.bag.mats[goods.material];
  return phrase("Ai cumpărat o %s.", items::material_name(goods.material));
}

std::string sell(Player& p, i64 place) {
  if (!bag::in_bag(place)) return {};
  const std::string id = bag::at(p, place);
  if (id.empty()) return {};
  const std::string name = items::get_item(id).name;
  if (bag::locks(p).locked(id)) return phrase(bag::LOCKED, name);
  const i64 paid = merchant::pays(p, id);
  bag::put(p, place, {});
  p.kreds += paid;
  return phrase("Ai vândut %s pentru %d kreds.", name, paid);
}

constexpr const char* NOT_SAVED = "Achiziția nu a putut fi salvată. Resursele au fost păstrate.";

/// All is as before. False when the piece is no longer in his bag: he has made something of it.
bool take_back(Player& p, const std::string& piece) {
  const auto place = std::find(p.bag.inv.begin(), p.bag.inv.end(), piece);
  if (place == p.bag.inv.end()) return false;
  place->clear();
  items::set_cost(piece).give_back(p);
  return true;
}
Task<> undo_unless(Later<bool> saved, Ref<Player> who, std::string piece) {
  const bool kept = co_await saved;
  if (kept || !who || !take_back(*who, piece)) co_return;
  who->main.characters->save(*who);
  who->main.tell(*who, NOT_SAVED);
  tell_bag(*who);
}
/// A set's piece is dear: it is his only when it could be written down.
std::string buy_set(Player& p, i64 n) {
  const i64 had = p.kreds;
  const std::string answer = items::buy_set(p, n);
  if (p.kreds == had) return answer;  // he has bought nothing
  const std::string piece = items::set_wares(p.klass)[size_t(n)]->id;
  const auto saved = p.main.characters->save(p);
  if (!saved) return take_back(p, piece) ? NOT_SAVED : answer;
  p.tasks.run(undo_unless(*saved, p, piece));
  return answer;
}

/// Many places at once. What is dear, locked or no longer there stays.
void clear_out(Player& p, const c_bulk& m) {
  const bool sells = m.what == "sell";
  i64 sum = 0, done = 0, kept = 0;
  for (size_t i = 0; i < m.places.size(); ++i) {
    const std::string id = bag::in_bag(m.places[i]) ? bag::at(p, m.places[i]) : "";
    if (id.empty() || id != m.ids[i]) continue;
    if (items::valuable(id) || bag::locks(p).locked(id)) {
      ++kept;
      continue;
    }
    if (sells) sum += merchant::pays(p, id);
    bag::put(p, m.places[i], {});
    ++done;
  }
  p.kreds += sum;
  if (done) p.main.characters->save(p);
  std::string text = sells ? phrase("Ai vândut %d obiecte pentru %d kreds.", done, sum) : phrase("Ai aruncat %d obiecte.", done);
  if (kept) text += phrase(" %d au rămas (valoroase sau cu lacăt).", kept);
  p.main.tell(p, text);
  tell_bag(p);
}
}  // namespace

i64 merchant::asks(std::string_view ware) { return 4 * items::price(ware); }
i64 merchant::pays(const Player& p, std::string_view id) {
  const i64 price = items::price(id);
  return has_perk(p, "negustor") ? whole(double(price) * 1.3) : price;
}

void merchant::serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("buy", buy, {{"shop"}});
  requests.on("set_buy", buy_set, {{"shop"}});
  requests.on("sell", sell, {{"shop"}});
  main.calls.on<c_bulk>([&main](Peer from, const c_bulk& m) {
    Player* p = main.player(from);
    if (!p || p->dead || (m.what != "sell" && m.what != "destroy") || m.places.size() != m.ids.size()) return;
    if (m.what == "sell" && !Requests::is_near(*p, {{"shop"}})) return main.tell(*p, "Vânzarea se face la negustor.");
    clear_out(*p, m);
  });
}
