#include "game/things/market/market.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/character_file.h"
#include "game/people/player/deeds.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/things/bag/moves.h"
#include "game/things/bag/report.h"
#include "game/things/items/identifier.h"
#include "game/things/items/locks.h"
#include "game/things/items/price.h"
#include "game/things/items/stats.h"
#include "game/things/saved.h"

namespace {
constexpr double REACH = VILLAGE_R + 12;
constexpr const char* NO_ROOM = "Nu ai loc în inventar.";
constexpr size_t MOST_KINDS = 100'000, REMEMBERED = 6;  // last prices of each

std::string name_of(const std::string& id) {
  const ItemView item = items::get_item(id);
  return item ? item.name : id;
}
bool is_board(const Value& v) { return v["listings"].as<List>() && v["earned"].as<Map>() && v["next"].whole() >= 1; }
}  // namespace

std::string market::key(std::string_view id) { return phrase("%s+%d", items::base(id), items::plus(id)); }
i64 market::median(std::vector<i64> prices) {
  if (prices.empty()) return 0;
  std::sort(prices.begin(), prices.end());
  return (prices[(prices.size() - 1) / 2] + prices[prices.size() / 2]) / 2;
}

LastPrices::Last LastPrices::of(const std::string& key) const {
  const Part& kinds = *parts[part(key)];
  const auto found = kinds.find(key);
  return found == kinds.end() ? Last() : found->second;
}
void LastPrices::set(const std::string& key, Last last) {
  Part kinds = *parts[part(key)];
  kinds[key] = std::move(last);
  parts[part(key)] = std::make_shared<const Part>(std::move(kinds));
}
void LastPrices::add(const std::string& key, i64 price) {
  Last last = of(key);
  last.push_back({price, unix_seconds()});
  if (last.size() > REMEMBERED) last.erase(last.begin());
  set(key, std::move(last));
}
Value to_value(const LastPrices& prices) {
  std::map<std::string_view, const LastPrices::Last*> in_order;
  for (const auto& kinds : prices.parts) for (auto& [key, last] : *kinds) in_order.emplace(key, &last);
  Map all;
  for (auto& [key, last] : in_order) all.add(std::string(key), to_value(*last));
  return all;
}
bool from_value(const Value& v, LastPrices& prices) {
  LastPrices::Part all;
  const bool good = from_value(v, all, MOST_KINDS, REMEMBERED);
  prices = {};
  for (auto& [key, last] : all) prices.set(key, std::move(last));
  return good;
}

Market::Market(Main& main) : main(main), realm(main.services.need<Realm>()), whole(BookFile::finish(main, "market.json", is_board)), book(main, "market.json") {
  for (Listing& l : board.listings) l.kind = items::num(l.item);
  main.calls.on<c_market>([this](Peer from, const c_market& m) {
    Player* p = this->main.player(from);
    if (!p || p->dead || p->account.empty()) return;
    if (m.what != "view") {
      if (std::string text = trade(*p, m); !text.empty()) this->main.tell(*p, text);
      tell_bag(*p);
    }
    realm.ask("market", *p, "view", to_json(to_value(m.shelf)));
  });
  realm.on("market", [this](const Fellow& who, const std::string&, const std::string& arg) {
    Shelf shelf;
    from_value(from_json(arg).value_or(Value()), shelf);
    realm.send(who.key, view(who, shelf));
  });
  main.accounts->deleted.add([this](const std::string& account) { forget([&](const std::string& a) { return a == account; }); });
  if (main.accounts->size()) forget_ended();  // without any, their book isn't there yet
  main.services.need<Rounds>().owns(tasks);
  if (realm.leading()) tasks.run(watch_absent(*this));
}
std::string Market::damaged() const {
  if (whole) return "";
  return phrase("SERVER a sale was cut short, and its journal market.txn.json in %s can't be read: mend it, or put a backup back",
                main.data.folder().string());
}

std::string Market::trade(Player& p, const c_market& m) {
  if (level_distance(p.position(), vec3(0)) > REACH) return "Piața e în sat: întoarce-te acolo ca să vinzi sau să cumperi.";
  if (!realm.leading()) return "Piața din sat se folosește pe CH1: apasă F9 (sau scrie /ch 1), apoi încearcă din nou.";
  if (!book.ready()) return "Piața nu poate salva acum. Încearcă din nou mai târziu.";
  std::erase_if(under_way, [](const auto& trade) { return trade.second.here(); });
  if (under_way.contains(Accounts::key(p.account))) return "Târgul tău de dinainte încă se scrie. Încearcă din nou.";
  if (m.what == "put") return put(p, m.n, m.price);
  if (m.what == "buy") return buy(p, m.n);
  if (m.what == "cancel") return cancel(p, m.n);
  return m.what == "collect" ? collect(p) : "";
}
void Market::done(Player& p, std::string text, const std::vector<Player*>& others, const std::string& for_them) {
  std::vector<Player*> with = others;
  with.push_back(&p);
  const Later<bool> written = book.changed_with(with);
  under_way.insert_or_assign(Accounts::key(p.account), written);
  tell_once(p, written, std::move(text));
  for (Player* other : others) mention_once(*other, written, for_them);
}

std::string Market::put(Player& p, i64 place, i64 price) {
  const std::string item = bag::in_bag(place) ? bag::at(p, place) : "", account = Accounts::key(p.account);
  if (item.empty()) return {};
  if (bag::locks(p).locked(item)) return "Lucrul are lacăt: deblochează-l întâi ca să-l pui pe piață.";
  if (price < 1 || price > DEAREST) return phrase("Prețul: între 1 și %d kreds.", DEAREST);
  if (size_t(std::count_if(board.listings.begin(), board.listings.end(), [&](const Listing& l) { return l.account == account; })) >= PER_SELLER)
    return phrase("Ai deja %d lucruri la vânzare (cel mult atât).", PER_SELLER);
  if (taken() >= MOST) return "Piața e plină; încearcă mai târziu.";
  bag::put(p, place, {});
  board.listings.push_back({board.next++, item, price, account, p.label, items::num(item)});
  done(p, phrase("Ai pus %s la vânzare pentru %d kreds.", name_of(item), price));
  return {};
}

std::string Market::buy(Player& p, i64 n) {
  const auto found = listing(n);
  if (found == board.listings.end() || !found->kind) return "Lucrul acesta nu mai e la vânzare.";
  const Listing l = *found;
  if (l.account == Accounts::key(p.account)) return "E al tău (îl poți retrage).";
  const Price price{.kreds = l.price};
  if (price.lacks(p)) return price.too_dear();
  if (!p.bag.give(l.item)) return NO_ROOM;
  price.take(p);
  const i64 brings = l.price * (1000 - cut(l.account)) / 1000;
  board.earned[l.account] += brings;
  board.sold.add(market::key(l.item), l.price);
  board.listings.erase(found);
  const std::vector<Player*> sellers = here(l.account);
  for (Player* seller : sellers) deed(*seller, "sold");
  say("SERVER t=%.0f market: %s buys %s of %s for %d, of which %d wait for him", main.clock, p.label, l.item, l.account, l.price, brings);
  done(p, phrase("Ai cumpărat %s de la %s pentru %d kreds.", name_of(l.item), l.seller, l.price), sellers,
       phrase("S-a vândut %s: te așteaptă %d kreds la piață.", name_of(l.item), brings));
  return {};
}

std::string Market::cancel(Player& p, i64 n) {
  const auto l = listing(n);
  if (l == board.listings.end() || l->account != Accounts::key(p.account)) return {};
  std::string text = phrase("Ai retras %s de pe piață.", name_of(l->item));
  if (!l->kind) {
    set_aside(p, "inv", l->item);
    text += " Deocamdată nu se mai folosește: e păstrat până revine în joc.";
  } else if (!p.bag.give(l->item)) return NO_ROOM;
  board.listings.erase(l);
  done(p, std::move(text));
  return {};
}

std::string Market::collect(Player& p) {
  const auto waits = board.earned.find(Accounts::key(p.account));
  if (waits == board.earned.end() || waits->second <= 0) return "Nu te așteaptă niciun câștig.";
  const i64 sum = waits->second;
  p.kreds += sum;
  board.earned.erase(waits);
  say("SERVER t=%.0f market: %s fetches %d", main.clock, p.label, sum);
  done(p, phrase("Ai ridicat %d kreds din vânzări.", sum));
  return {};
}

std::vector<Market::Listing>::iterator Market::listing(i64 n) {
  return std::find_if(board.listings.begin(), board.listings.end(), [n](const Listing& l) { return l.n == n; });
}
std::vector<Player*> Market::here(const std::string& account) const {
  std::vector<Player*> all;
  for (Player& p : main.players) if (!p.is_bot() && Accounts::key(p.account) == account) all.push_back(&p);
  return all;
}
i64 Market::cut(const std::string& account) const {
  for (const Player* p : here(account)) if (has_perk(*p, "negustor")) return 0;
  const i64 all = has_perk(main, account, "web3") ? 60 : 100;
  return has_perk(main, account, "patron") ? all / 2 : all;
}

s_market Market::view(const Fellow& who, const Shelf& shelf) const {
  s_market out;
  out.shelf = shelf;
  const std::string account = Accounts::key(who.account);
  out.cut = cut(account);
  const auto add_prices = [&](const std::string& id) {
    const std::string key = market::key(id);
    if (id.empty() || out.sold.count(key)) return;
    for (auto& [price, at] : board.sold.of(key)) out.sold[key].push_back(price);
  };
  const auto add = [&](const Listing& l) {
    out.rows.push_back({l.n, l.item, l.price, l.seller, l.account == account});
    add_prices(l.item);
  };
  const i64 all = std::ssize(board.listings), last = shelf.first + i64(Shelf::ROWS);
  if (shelf.kinds.empty()) {
    for (i64 i = shelf.first; i < std::min(last, all); ++i) add(board.listings[size_t(all - 1 - i)]);
    out.count = all;
  } else {
    std::vector<bool> wanted(size_t(*std::max_element(shelf.kinds.begin(), shelf.kinds.end())) + 1);
    for (const i64 kind : shelf.kinds) wanted[size_t(kind)] = true;
    for (auto l = board.listings.rbegin(); l != board.listings.rend(); ++l) {
      if (size_t(l->kind) >= wanted.size() || !wanted[size_t(l->kind)]) continue;
      if (out.count >= shelf.first && out.count < last) add(*l);
      ++out.count;
    }
  }
  if (const Player* p = realm.here(who.key)) for (const std::string& id : p->bag.inv) add_prices(id);
  if (const auto waits = board.earned.find(account); waits != board.earned.end()) out.earned = waits->second;
  return out;
}

/// Or the offers of those who left the game would fill the board for good.
size_t Market::taken() const {
  return size_t(std::count_if(board.listings.begin(), board.listings.end(), [this](const Listing& l) { return !absent.contains(l.account); }));
}
Task<> Market::watch_absent(Market& of) {
  constexpr double EVERY = 600;
  for (;;) {
    std::set<std::string> sellers;
    for (const Listing& l : of.board.listings) sellers.insert(l.account);
    of.absent = co_await of.main.workers.run([sellers = std::move(sellers), data = of.main.data.folder()]() mutable {
      const auto since = std::filesystem::file_time_type::clock::now() - std::chrono::seconds(AWAY);
      std::erase_if(sellers, [&](const std::string& account) { return Accounts::last_played(data, account) >= since; });
      return std::move(sellers);
    });
    co_await after(EVERY);
  }
}

/// The things go with the account.
size_t Market::forget(const std::function<bool(const std::string& account)>& gone) {
  if (book.closed()) return 0;
  const size_t left = std::erase_if(board.listings, [&](const Listing& l) { return l.item.empty() || gone(Accounts::key(l.account)); }) +
                      std::erase_if(board.earned, [&](const auto& e) { return gone(Accounts::key(e.first)); });
  if (left) book.changed();
  return left;
}
/// What somebody has whose account went while no server ran.
void Market::forget_ended() {
  const Content before = main.data.read("market.json");
  const size_t rows = forget([this](const std::string& a) { return !main.accounts->exists(a); });
  if (!rows) return;
  const std::string kept = "market.json." + date_for_file(local_date(unix_seconds()));
  main.data.keep(kept, before.text);
  say("SERVER the market drops %d rows of accounts that are no more: they stay in %s", rows, kept);
}
