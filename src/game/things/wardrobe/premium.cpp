#include "game/things/wardrobe/premium.h"
#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "engine/base/switches.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/hub/rounds.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"
#include "game/things/loot/lying.h"
#include "game/things/rewards/rewards.h"

namespace {
const Switch SWITCH{"--testcos=20333056", "with --testgear: what of the wardrobe he wears"};
constexpr double PICKS_UP = 4;               // metres: what lies there comes into a Patron's bag
constexpr double NEXT = 8, PATIENCE = 20;    // seconds until he may ask again, and until nobody waits any more
constexpr i64 LOOKS = 30;                    // ticks
constexpr const char* CANT_ASK = "Magazinul nu răspunde acum. Încearcă mai târziu.";
struct Keepsake {                            // what comes with one
  Gift gift;
  std::string note;
  static void fields(auto& r, auto&& f) { f("gift", r.gift); f("note", r.note, 400); }
};
}  // namespace

Premium::Premium(Main& m) : main(m), realm(m.services.need<Realm>()), book(m, "premium.json") {
  book.share("premium", [this] { show_all(); });
  main.accounts->deleted.add([this](const std::string& account) { if (book.now.erase(account)) book.changed(); });
  main.services.need<Perks>().to_accounts.add([this](std::string_view account, std::string_view perk) { return perk == "patron" && patron(account); });
  main.characters->entered.add([this](Player& p) { show(p); });
  main.calls.on<c_ward>([this](Peer from, const c_ward& m) {
    const Player* p = main.player(from);
    if (p && !p->account.empty()) realm.ask("wardrobe", *p, m.what, m.kind + " " + m.id);
  });
  realm.on("wardrobe", [this](const Fellow& who, const std::string& what, const std::string& arg) {
    const size_t blank = arg.find(' ');
    answer(who, what, arg.substr(0, blank), arg.substr(blank + 1));
  });
  realm.on("keepsake", [this](const Fellow& who, const std::string& id, const std::string& with) {
    Rewards& rewards = main.services.need<Rewards>();
    if (book.closed() || !rewards.can_give() || !book.now[who.account].win(id, double(unix_seconds()))) return;
    Keepsake more;
    from_value(from_json(with).value_or(Value()), more);
    rewards.give(who.account, more.gift, more.note, {}, more.note);
    rewards.given_with(book);
    show_all();
    tell_wardrobe(who);
  });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(LOOKS, [this] { look_round(); });
}

// ---- what it does in the world

bool Premium::patron(std::string_view account) const {
  const auto a = book.now.find(Accounts::key(account));
  return a != book.now.end() && a->second.patron > unix_seconds();
}
void Premium::show(Player& p) const {
  const auto a = p.is_bot() ? book.now.end() : book.now.find(p.account);
  const u32 his = a == book.now.end() ? 0 : cosmetics::bits(a->second.on, patron(p.account));
  p.pockets.of<CosmeticBits>().all = u32(main.args.whole("--testcos=", his));
}
void Premium::show_all() const { for (Player& p : main.players) show(p); }
void Premium::look_round() {
  for (Player& p : main.players) {
    if (p.is_bot()) continue;
    const bool now = patron(p.account);
    if (now != bool(p.pockets.of<CosmeticBits>().all & cosmetics::PATRON)) show(p);  // his time has run out, or begun
    if (now && !p.dead) main.services.need<Lying>().gather(p, PICKS_UP);
  }
}

// ---- what players ask

void Premium::answer(const Fellow& who, const std::string& what, const std::string& kind, const std::string& id) {
  std::string text;
  if (book.closed() && what != "view") text = CANT_ASK;
  else if (what == "wear") {
    text = book.now[who.account].wear(kind, id, double(unix_seconds()));
    if (text.empty()) book.changed(), show_all();
  } else if (what == "buy") text = buy(who, id);
  if (!text.empty()) realm.tell(who.key, text);
  tell_wardrobe(who);
}

std::string Premium::buy(const Fellow& who, const std::string& id) {
  if (std::string why = book.now[who.account].refuses(id); !why.empty()) return why;
  const auto waits = buying.find(who.account);
  if (waits != buying.end() && main.clock - waits->second < NEXT) return "Aștept răspunsul magazinului la cumpărătura de dinainte...";
  if (!shop) return CANT_ASK;
  buying[who.account] = main.clock;
  tasks.run(purchase(who, id));
  return phrase("Se cumpără %s...", cosmetics::find(id)->name);
}
/// Its number is on the disk before anybody hears of it, and stays there until the website has answered: whatever falls silent
/// meanwhile, nobody pays twice.
Task<> Premium::purchase(Fellow who, std::string id) {
  const double since = main.clock;
  Wardrobe::Purchase& asked = book.now[who.account].open[id];
  if (asked.number.empty()) asked = {secret_hex(12), double(unix_seconds())};
  const std::string number = asked.number;
  book.changed();
  const bool kept = co_await book.written();
  Sale sale;
  if (kept) sale = co_await shop(who.account, id, number);
  if (!main.accounts->exists(who.account)) co_return;  // whoever takes his name has bought nothing
  if (sale.how == Sale::DONE) {
    book.now[who.account].open.erase(id);
    co_await take(who.account, std::move(sale.word));
  } else if (sale.how == Sale::SILENT) gives_up(who, since, "Magazinul nu răspunde acum. Glifele nu ți-au fost luate; încearcă mai târziu.");
  else if (sale.how == Sale::NO_WAY) gives_up(who, since, CANT_ASK);
  else {
    co_await after(PATIENCE);
    gives_up(who, since, "Magazinul nu a răspuns. Glifele nu ți-au fost luate; încearcă din nou.");
  }
}
void Premium::gives_up(const Fellow& who, double since, const char* text) {
  const auto waits = buying.find(who.account);
  if (waits == buying.end() || waits->second != since) return;  // it has answered, or he has asked for something else
  buying.erase(waits);
  realm.tell(who.key, text);
  tell_wardrobe(who);
}

Task<bool> Premium::take(std::string account, Wardrobe::Word word) {
  if (book.closed() || !main.accounts->exists(account)) co_return false;
  Wardrobe& his = book.now[account];
  const size_t had = his.owned.size();
  const std::string note = clean(word.note);
  if (!word.prices.empty()) prices = word.prices;
  his.take(std::move(word));
  const bool bought = buying.erase(account) && his.owned.size() > had;
  book.changed();
  show_all();
  for (const Fellow& f : realm.everyone()) {
    if (f.account != account) continue;
    if (!note.empty() || bought) realm.tell(f.key, !note.empty() ? note : "Cumpărătura e gata: o porți deja (F7).");
    tell_wardrobe(f);
  }
  co_return co_await book.written();
}

void Premium::tell_wardrobe(const Fellow& who) const {
  s_ward m;
  if (const auto a = book.now.find(who.account); a != book.now.end()) {
    m.owned = a->second.owned;
    m.owned.insert(m.owned.end(), a->second.feast.begin(), a->second.feast.end());
    m.on = a->second.on;
    m.durod = a->second.durod;
  }
  m.patron = patron(who.account);
  for (const Cosmetic& c : cosmetics::all()) {
    const auto said = prices.find(std::string(c.id));
    m.prices.emplace(c.id, said != prices.end() ? said->second : cosmetics::kind(c.kind)->price);
  }
  realm.send(who.key, m);
}

void Premium::grant_feast(const Player& who, const std::string& id, Gift with, std::string note) {
  if (!who.account.empty()) realm.ask("keepsake", who, id, to_json(to_value(Keepsake{std::move(with), std::move(note)})));
}
