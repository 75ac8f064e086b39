#include "game/things/bag/moves.h"
#include <algorithm>
#include "game/door/characters/characters.h"
#include "game/fight/melee/melee.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "game/people/player/progress.h"
#include "game/things/bag/report.h"
#include "game/things/items/locks.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/requests/requests.h"

namespace {
bool is_slot(i64 n) { return n >= 0 && size_t(n) < SLOTS.size(); }
/// Between two blows only.
bool busy(const Player& p) { return p.dead || p.melee->attacking; }

std::string raise_mark(Player& p, i64 n) {
  constexpr i64 POINTS = 1000;  // mark x 1000 + points
  return n < 0 || n / POINTS >= i64(std::size(growth::MARKS)) ? "" : growth::raise_mark(p, int(n / POINTS), n % POINTS);
}
std::string raise_skill(Player& p, i64 slot) { return slot < 0 || slot >= Growth::SLOTS ? "" : growth::raise_skill(p, int(slot)); }

std::string take_marks_back(Player& p, i64) {
  if (p.growth.marks_left(p.level) == (p.level - 1) * Growth::MARKS_PER_LEVEL) return "Nu ai puncte puse.";
  if (const Price price{.kreds = growth::reset_price(p.level)}; !price.take(p)) return price.too_dear();
  for (const growth::Mark& m : growth::MARKS) p.growth.*m.value = 0;
  p.recount();
  return "Fierarul ți-a dat înapoi punctele de status.";
}
std::string toggle_lock(Player& p, i64 place) {
  const std::string id = bag::at(p, place);
  const ItemView item = items::get_item(id);
  if (!item) return {};
  const bool on = bag::locks(p).toggle(id);
  p.main.characters->save(p);
  return on ? phrase("Lacăt pus pe %s: nu se mai poate arunca, vinde sau descânta.", item.name) : phrase("Lacăt scos de pe %s.", item.name);
}
}  // namespace

namespace bag {
bool in_bag(i64 place) { return place >= 0 && size_t(place) < INV_SIZE; }
Locks& locks(Player& p) { return p.pockets.of<Locks>(); }

const std::string& at(const Player& p, i64 place) {
  static const std::string NOTHING;
  if (in_bag(place)) return p.bag.inv[size_t(place)];
  return place >= WORN && is_slot(place - WORN) ? p.bag.worn(SLOTS[size_t(place - WORN)]) : NOTHING;
}

void put(Player& p, i64 place, std::string id) {
  if (in_bag(place)) {
    p.bag.inv[size_t(place)] = std::move(id);
    return;
  }
  const char* slot = SLOTS.at(size_t(place - WORN));
  if (id.empty()) p.bag.equip.erase(slot);
  else p.bag.equip[slot] = std::move(id);
  p.recount();
}

bool move(Player& p, const c_inv_move& m) {
  if (p.dead || m.source == m.target || !in_bag(m.source) || !in_bag(m.target) || m.expected_source.empty()) return false;
  std::string& from = p.bag.inv[size_t(m.source)];
  std::string& to = p.bag.inv[size_t(m.target)];
  if (from != m.expected_source || to != m.expected_target) return false;
  std::swap(from, to);
  return true;
}

std::string equip(Player& p, i64 place) {
  if (!in_bag(place)) return {};
  std::string& id = p.bag.inv[size_t(place)];
  const ItemView item = items::get_item(id);
  if (!item) return {};
  if (item.level > p.level) return phrase("Îți trebuie nivelul %d pentru %s.", item.level, item.name);
  if (!items::fits(item, p.klass)) return phrase("%s nu e pentru un %s.", item.name, find_class(p.klass)->name);
  if (busy(p)) return {};
  std::swap(id, p.bag.equip[SLOTS[size_t(item.slot)]]);
  p.recount();
  return {};
}

std::string unequip(Player& p, i64 slot) {
  if (!is_slot(slot) || busy(p)) return {};
  const std::string worn = at(p, WORN + slot);
  if (worn.empty()) return {};
  if (!p.bag.give(worn)) return NO_ROOM;
  put(p, WORN + slot, {});
  std::erase(p.bag.hidden, SLOTS[size_t(slot)]);
  return {};
}

void toggle_hidden(Player& p, i64 slot) {
  if (!is_slot(slot) || slot == 0) return;  // a weapon is always seen
  const std::string name = SLOTS[size_t(slot)];
  if (!std::erase(p.bag.hidden, name)) p.bag.hidden.push_back(name);
}

void serve(Main& main) {
  Requests& requests = main.services.need<Requests>();
  requests.on("equip", equip);
  requests.on("unequip", unequip);
  requests.on("hide", [](Player& p, i64 slot) { toggle_hidden(p, slot); return std::string(); });
  requests.on("lock", toggle_lock);
  requests.on("potion", [](Player& p, i64 which) { return progress::use_potion(p, which != 0); });
  requests.on("skill", raise_skill);
  requests.on("stat", raise_mark);
  requests.on("stat_reset", take_marks_back, {{"smith"}, "Fierarul Toma îți poate reface punctele de status (du-te la el)."});
  main.calls.on<c_inv_move>([&main](Peer from, const c_inv_move& m) {
    Player* p = main.player(from);
    if (!p) return;
    if (move(*p, m)) main.characters->save(*p);
    tell_bag(*p);
  });
}
}  // namespace bag
