#include "game/things/rewards/rewards.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/fights.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/hub/operator.h"
#include "game/hub/regions/ticket.h"
#include "game/hub/rounds.h"
#include "game/people/player/player.h"
#include "game/people/titles/titles.h"
#include "game/things/bag/report.h"

namespace {
constexpr const char* CLOSED = "Darurile și invitațiile nu merg acum. Încearcă mai târziu.";
constexpr i64 DAY = 86400;
constexpr double PATIENCE = 3;  // seconds for which he doesn't go over to another program before he has what is due to him

std::string day_text(const Date& d) { return phrase("%04d-%02d-%02d", d.year, d.month, d.day); }

void put(const Gift& gift, Player& p) {
  p.kreds += gift.kreds;
  for (auto& [potion, n] : gift.pots) p.bag.pots[potion] += n;
  for (auto& [material, n] : gift.mats) p.bag.mats[material] += n;
  tell_bag(p);
}
/// When an account was made, in Unix seconds; none when that isn't known.
std::optional<i64> made_at(const Account& a) {
  Date d{};
  if (std::sscanf(a.made.c_str(), "%d-%d-%d %d:%d:%d", &d.year, &d.month, &d.day, &d.hour, &d.minute, &d.second) != 6) return {};
  return unix_of(d);
}
}  // namespace

Rewards::Rewards(Main& main) : main(main), realm(main.services.need<Realm>()), file(main, "rewards.json") {
  main.services.need<Rounds>().owns(tasks);
  realm.on("rewards", [this](const Fellow& who, const std::string& what, const std::string& arg) { answer(who, what, arg); });
  main.characters->begins.add(Characters::LAST, [this](Player& p) { if (realm.leading()) tasks.run(hand_over(p)); });
  main.accounts->deleted.add([this](const std::string& account) { forget(account); });
  main.fights->rose.add([this](Player& p) { if (!p.is_bot() && p.level >= FRIENDS_LEVEL) realm.ask("rewards", p, "reached", ""); });

  Commands& commands = main.services.need<Commands>();
  commands.add({.words = {"invita", "invită"}, .does = "linkul tău de invitație și câți prieteni ai adus", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view) {
                  realm.ask("rewards", p, "invita", "");
                  return std::string();
                }});
  commands.add({.words = {"cod"}, .form = "CODUL", .does = "spui cine te-a invitat, în primele zile ale contului", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view code) -> std::string {
                  if (code.empty()) return "Scrie: /cod CODUL (codul de invitație primit de la un prieten).";
                  realm.ask("rewards", p, "cod", std::string(code));
                  return {};
                }});
}

std::string Rewards::day(int from_today) const {
  Date noon = romanian_date(now());
  noon.hour = 12;
  return day_text(utc_date(unix_of(noon) + from_today * DAY));
}

// ---- gifts

void Rewards::give(const std::string& account, Gift gift, std::string note, std::string title, std::string waits) {
  if (file.closed()) return;
  add(Accounts::key(account), {std::move(gift), std::move(note), std::move(title)});
  tasks.run(when_written(Accounts::key(account), std::move(waits)));
}
void Rewards::add(const std::string& account, Waiting one) {
  book.pending[account].push_back(std::move(one));
  file.changed();
}

void Rewards::forget(const std::string& account) {
  if (file.closed()) return;
  book.daily.erase(account);
  book.pending.erase(account);
  book.count.erase(account);
  book.refs.erase(account);
  for (auto& [friends, invitation] : book.refs) if (invitation.by == account) invitation.gone = true;
  file.changed();
}

Task<> Rewards::when_written(std::string account, std::string waits) {
  if (!co_await file.written()) co_return;  // he has it when he next comes in
  for (Player& p : main.players)
    if (!p.is_bot() && Accounts::key(p.account) == account) {
      tasks.run(hand_over(p));
      co_return;
    }
  for (const Fellow& f : realm.everyone()) if (Accounts::key(f.account) == account) realm.mention(f.key, waits);
}

Task<> Rewards::hand_over(Ref<Player> p) {
  const std::string account = Accounts::key(p->account);
  const i64 slot = p->slot;
  if (file.closed() || account.empty() || paying.contains(account)) co_return;
  if (Daily& daily = book.daily[account]; daily.last != day(0) && daily.last != day(1)) {  // tomorrow's: the machine's clock was set back
    daily = {day(0), daily.last == day(-1) ? daily.streak % gifts::DAYS + 1 : 1, daily.total + 1};
    file.changed();
    if (p->pockets.of<GiftsGiven>().day != daily.last) add(account, {.gift = gifts::DAILY[size_t(daily.streak - 1)].scaled(p->level), .day = daily.streak});
  }
  if (const auto waits = book.pending.find(account); waits != book.pending.end()) {
    i64 last = p->pockets.of<GiftsGiven>().number;
    for (const Waiting& w : waits->second) if (w.slot == slot) last = std::max(last, w.number);
    for (Waiting& w : waits->second) {
      if (w.slot != Waiting::NOBODYS && main.accounts->has_character(account, w.slot)) continue;
      w.slot = slot;
      w.number = ++last;
      file.changed();
    }
  }

  paying.insert(account);
  p->pockets.of<Border>().stays_until = main.clock + PATIENCE;
  const bool kept = co_await file.written();
  std::vector<Waiting> his;
  if (const auto waits = book.pending.find(account); p && kept && waits != book.pending.end())
    std::copy_if(waits->second.begin(), waits->second.end(), std::back_inserter(his), [&](const Waiting& w) { return w.slot == slot; });
  if (!his.empty()) put_into(*p, his);
  bool saved = false;
  while (p && !his.empty() && !saved) {
    auto character = main.characters->save(*p);
    if (!character) break;  // the account is gone
    saved = co_await *character;
    if (!saved) co_await after(5);
  }
  paying.erase(account);
  if (p) p->pockets.of<Border>().stays_until = main.clock;
  if (saved) {  // else his file tells what he has when he comes again
    std::vector<Waiting>& left = book.pending[account];
    std::erase_if(left, [&](const Waiting& w) { return w.slot == slot && w.number <= his.back().number; });
    if (left.empty()) book.pending.erase(account);
    file.changed();
  }
  const auto more = book.pending.find(account);
  if (p && more != book.pending.end() && more->second.back().slot == Waiting::NOBODYS) co_await hand_over(p);  // it came meanwhile
}

void Rewards::put_into(Player& p, const std::vector<Waiting>& all) {
  GiftsGiven& given = p.pockets.of<GiftsGiven>();
  const i64 had = given.number;
  for (const Waiting& w : all) {
    if (w.number <= had) continue;
    put(w.gift, p);
    given.number = std::max(given.number, w.number);
    if (!w.note.empty()) main.mention(p, w.note);
    if (!w.title.empty()) main.services.need<Titles>().give(p, w.title);
    if (!w.day) continue;
    const std::string account = Accounts::key(p.account);
    given.day = book.daily[account].last;
    s_daily told{w.day};
    for (const Gift& g : gifts::DAILY) told.days.push_back(g.scaled(p.level));
    main.calls.send(p.id, told);
    if (main.args.has("--shotlog")) say("SERVER t=%.1f daily: %s day %d %s", main.clock, account, w.day, to_json(to_value(w.gift)));
  }
}

// ---- invitations

std::string Rewards::code_of(std::string_view account) {
  constexpr std::string_view LETTERS = "ABCDEFGHJKLMNPQRSTUVWXYZ23456789";
  const std::string sum = sha256("ul-ref:" + Accounts::key(account));
  u32 n = 0;
  for (int i = 0; i < 4; ++i) n = n << 8 | u8(sum[size_t(i)]);
  std::string code;
  for (int i = 0; i < 6; ++i, n >>= 5) code += LETTERS[n % 32];
  return code;
}

void Rewards::answer(const Fellow& who, const std::string& what, const std::string& arg) {
  if (what == "reached") reached(Accounts::key(who.account));
  else if (file.closed()) realm.tell(who.key, CLOSED);
  else if (what == "invita") tell_link(who);
  else if (what == "cod") tasks.run(answer_code(who.key, who.account, arg));
}

void Rewards::tell_link(const Fellow& who) const {
  const std::string account = Accounts::key(who.account), code = code_of(account), site = read_operator(main.files).site;
  const auto brought = book.count.find(account);
  const i64 done = brought == book.count.end() ? 0 : brought->second;
  const auto comes = [&](const auto& r) { return r.second.by == account && !r.second.done && !r.second.gone; };
  const i64 under_way = std::count_if(book.refs.begin(), book.refs.end(), comes);
  const std::string how = site.empty() ? phrase("Codul tău de invitație: %s.", code) : phrase("Linkul tău de invitație: %s/r/%s (codul %s).", site, code, code);
  realm.tell(who.key, phrase("%s Prieteni ajunși la nivelul %d: %d · pe drum: %d.", how, FRIENDS_LEVEL, done, under_way));
  if (main.args.has("--shotlog")) say("SERVER /invita %s: code %s, %d done, %d waiting", account, code, done, under_way);
}

Task<> Rewards::answer_code(std::string key, std::string account, std::string code) {
  const std::string text = co_await invited(account, code);
  if (main.args.has("--shotlog")) say("SERVER /cod %s %s -> %s", account, code, text);
  realm.tell(key, text);
}

/// The sum of each account is made once: of 50,000 it takes a worker a while, and a few who ask would stop the game for all.
Task<std::string> Rewards::owner_of(std::string code) {
  constexpr double AGAIN = 60;  // seconds: one account may have gone and another come
  const auto known = [&] { return codes.contains(code) || (codes_of == main.accounts->size() && main.clock < codes_at + AGAIN); };
  while (making_codes) co_await next_step();
  if (!known()) {
    making_codes = true;
    codes_of = main.accounts->size();
    codes_at = main.clock;
    codes = co_await main.workers.run([all = main.accounts->names()] {
      std::unordered_map<std::string, std::string> made;
      for (const std::string& account : all) made.try_emplace(code_of(account), account);
      return made;
    });
    making_codes = false;
  }
  const auto found = codes.find(code);
  co_return found == codes.end() ? std::string() : found->second;
}

Task<std::string> Rewards::invited(std::string name, std::string code) {
  const std::string account = Accounts::key(name);
  if (file.closed()) co_return CLOSED;
  if (book.refs.contains(account)) co_return "Ai folosit deja un cod de invitație.";
  const std::string owner = co_await owner_of(upper(trim(code)));
  const Account *he = main.accounts->find(account), *host = main.accounts->find(owner);
  if (!he || !host) co_return "Codul acesta nu există.";
  if (owner == account) co_return "Nu-ți poți folosi propriul cod.";
  const auto made = made_at(*he);
  if (made && now() - *made > CODE_DAYS * DAY) co_return phrase("Codul se poate folosi doar în primele %d zile de la crearea contului.", CODE_DAYS);
  if (!he->email.empty() && he->email == host->email) co_return "Codul acesta nu se poate folosi pentru contul tău.";
  if (!book.refs.try_emplace(account, Invitation{owner, now()}).second) co_return "Ai folosit deja un cod de invitație.";
  file.changed();
  const std::string by = host->name;
  if (!co_await file.written()) say_error("SERVER the invitation of %s isn't on the disk yet", account);
  co_return phrase("Gata: %s te-a invitat. Când un personaj de-al tău ajunge la nivelul %d, primiți amândoi un pachet de bun venit.", by, FRIENDS_LEVEL);
}

void Rewards::reached(const std::string& account) {
  constexpr i64 TITLE_AT = 3;
  const auto ref = book.refs.find(account);
  if (file.closed() || ref == book.refs.end() || ref->second.done) return;
  ref->second.done = true;
  const std::string host = ref->second.by;
  add(account, {gifts::INVITATION,
                phrase("🎁 Ai ajuns la nivelul %d: primești pachetul de bun venit de la %s (5000 kreds, pietre, cărți, protecții).",
                       FRIENDS_LEVEL, main.accounts->display_name(host))});
  tasks.run(when_written(account));
  if (ref->second.gone) return;
  const i64 n = ++book.count[host];
  if (n <= PACKS) {
    add(host, {gifts::INVITATION,
               phrase("🎁 %s, invitat de tine, a ajuns la nivelul %d: primești un pachet (%d prieteni aduși).",
                      main.accounts->display_name(account), FRIENDS_LEVEL, n),
               n == TITLE_AT ? "Călăuza satului" : ""});
  }
  tasks.run(when_written(host));
}
