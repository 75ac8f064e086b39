#include "game/operator/admin/admin.h"
#include <span>
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/base/words.h"
#include "game/door/account_end.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/hub/commands/commands.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/realm/realm.h"
#include "game/land/ground/layers.h"
#include "game/people/player/perks.h"
#include "game/people/player/player.h"

namespace {
constexpr double LOOK_EVERY = 3, BETWEEN_REPORTS = 60;  // seconds
constexpr size_t LONGEST_LIST = 900;                                    // characters of those in the game: more could not be read
constexpr const char* NOT_WRITTEN = "Făcut, dar serverul nu a putut scrie asta încă: dacă repornește acum, e ca înainte.";

struct Reporting { double at = -1e9; };

/// What an order says after its first words.
std::string reason(const std::vector<std::string_view>& words, size_t from) {
  const std::string all = joined(std::span(words).subspan(std::min(from, words.size())), " ");
  return std::string(trim(all.starts_with("Motiv:") ? std::string_view(all).substr(6) : all));
}
std::string told(const std::string& why) { return why.empty() ? "" : " Motiv: " + why; }
i64 until(i64 minutes) { return minutes < 0 ? -1 : unix_seconds() + 60 * std::min<i64>(minutes, 1'000'000'000); }
/// A ban's time, as an order has it: minutes, or "perm".
i64 end_of(const std::string& time) { return time == "perm" ? -1 : until(std::max<i64>(0, to_whole(time))); }
std::string banned(const std::string& whom, const std::string& time) {
  return phrase("%s e oprit %s.", whom, time == "perm" ? "pentru totdeauna" : time + " min");
}
bool is_address(std::string_view name) { return name.find_first_of(".:") != name.npos; }
/// Beside somebody, or where he stands when a wall or a slope is in the way there.
vec3 beside(const Player& p) {
  const vec3 at = p.position() + vec3(0, 0.3, 0), aside(1.2, 0, 0);
  const dvec3 low = dvec3(at) + dvec3(0, p.motion.body.radius, 0);
  return p.main.world.solids.sweep(low, low + dvec3(aside), p.motion.body.radius, WORLD) ? at : at + aside;
}
/// Everybody who comes through a proxy of this machine would be meant.
bool is_own(std::string_view address) { return address.starts_with("127.") || address == "::1" || address == "::ffff:127.0.0.1"; }
}  // namespace

Admin::Admin(Main& main) : sanctions(main.data), main(main), realm(main.services.need<Realm>()) {
  main.services.need<Perks>().granted.add([this](const Player& p, std::string_view perk) { return perk == "admin" && is_admin(p); });
  Commands& commands = main.services.need<Commands>();
  commands.silenced.add([this](const Player& p) { return sanctions.muted_why(p.account); });
  commands.silence.add([this](const Player& p, i64 minutes) { tasks.run(hush(*this, Accounts::key(p.account), minutes)); });
  commands.add({.words = {"raport"}, .form = "NUME ce a făcut", .does = "le spui adminilor de cineva", .silenced = Command::MAY,
                .answer = [this](Player& p, std::string_view rest) { return report(p, rest); }});
  add_order("cine", "", "cine e în joc, și unde", &Admin::who);
  add_order("kick", "NUME [motiv]", "îl scoți din joc; poate reveni", &Admin::kick);
  add_order("ban", "NUME MINUTE|perm [motiv]", "oprești un cont", &Admin::ban);
  add_order("banip", "NUME|ADRESĂ MINUTE|perm [motiv]", "oprești o adresă", &Admin::ban_address);
  add_order("unban", "NUME|ADRESĂ", "îl lași să intre din nou", &Admin::unban);
  add_order("mute", "NUME MINUTE [motiv]", "nu mai poate scrie în chat", &Admin::mute);
  add_order("unmute", "NUME", "îl lași să scrie din nou", &Admin::unmute);
  add_order("tp", "NUME", "te duci lângă el", &Admin::go_to);
  add_order("aduc", "NUME", "îl aduci lângă tine", &Admin::bring);
  add_order("anunt", "text", "îl vede toată lumea, în toate ținuturile", &Admin::announce);
  add_order("parola", "NUME PAROLĂ_NOUĂ", "îi schimbi parola contului", &Admin::password);
  main.services.need<AccountEnd>().refusals.add([this](const Player& p) { return is_admin(p) ? "Conturile de administrator nu se pot șterge din joc." : ""; });
  main.door->barred.add([this](const std::string& account, const std::string& address) {
    const std::string why = sanctions.banned_why(account);
    return why.empty() ? sanctions.banned_why(address) : why;
  });
  if (damaged().empty() && !sanctions.has_admins() && realm.leading()) {
    say("SERVER nobody looks after the players yet: write account names into %s, such as [\"ana\"]; typing / in the chat shows them what they may do",
        (main.data.folder() / "admins.json").string());
  }
}

void Admin::add_order(const char* word, const char* form, const char* does, Order order) {
  main.services.need<Commands>().add({.words = {word}, .form = form, .does = does, .silenced = Command::MAY,
                                       .whose = [this](const Player& p) { return is_admin(p); }, .others_hear = "Comanda aceasta e doar pentru admini.",
                                       .answer = [this, order](Player& by, std::string_view rest) {
                                         Words words;
                                         for (const std::string_view w : split(rest, ' ')) if (!w.empty()) words.push_back(w);
                                         return (this->*order)(by, words);
                                       }});
}

bool Admin::is_admin(const Player& p) const { return !p.account.empty() && sanctions.is_admin(p.account); }
void Admin::log(const std::string& line, const char* file) {
  say("SERVER t=%.0f ADMIN %s", main.clock, line);
  main.data.append(file, local_now() + " " + line);
}

// ---- whom an order means

Player* Admin::here(std::string_view name) const {
  const auto f = realm.named(name);
  return f ? realm.here(f->key) : nullptr;
}
std::string Admin::not_here(std::string_view name) const {
  const auto f = realm.named(name);
  return f && !f->land.empty() ? phrase("%s e în %s: du-te acolo (sau /ban, care merge oriunde).", name, f->where()) : phrase("%s nu e în joc aici.", name);
}
std::string Admin::account_of(std::string_view name) const {
  const auto f = realm.named(name);
  return f ? Accounts::key(f->account) : lower(name);
}

// ---- who is banned goes

std::string Admin::banned_why(const Player& p) const {
  const std::string why = sanctions.banned_why(Accounts::key(p.account));
  return why.empty() ? sanctions.banned_why(main.about(p.id).address) : why;
}
void Admin::step(double dt) {
  tasks.step(dt);
  sanctions.tasks.step(dt);
  next_look -= dt;
  if (next_look <= 0) look();
}
void Admin::look() {
  next_look = LOOK_EVERY;
  if (sanctions.look()) for (const Player& p : main.players) main.services.need<Commands>().show(p);  // he may have become an administrator
  for (Player& p : main.players)
    if (const std::string why = p.is_bot() ? "" : banned_why(p); !why.empty()) put_out(p, why);
}
void Admin::put_out(Player& p, const std::string& why) {
  struct ShownOut { bool already = false; };  // he hears it once, however often somebody looks before his link ends
  if (std::exchange(p.pockets.of<ShownOut>().already, true)) return;
  say("SERVER t=%.0f ADMIN %s put out: %s", main.clock, p.label, why);
  main.door->show_out(p.id, why);
}

// ---- sanctions

Task<> Admin::give(Ref<Player> by, std::string whom, std::function<void(Sanction&)> how, std::string done) {
  const bool written = co_await sanctions.change(std::move(whom), std::move(how));
  look();
  if (by) main.tell(*by, written ? done : NOT_WRITTEN);
}
Task<> Admin::hush(Admin& a, std::string account, i64 minutes) { co_await a.sanction(account, "mute", minutes, "insulte", "auto"); }
Task<bool> Admin::sanction(std::string account, std::string what, i64 minutes, std::string why, std::string by) {
  const std::string key = Accounts::key(account);
  const bool written = co_await sanctions.change(key, [=](Sanction& s) {
    (what == "ban" ? s.ban : s.mute) = minutes ? until(minutes) : 0;
    if (!minutes) return;
    s.why = why;
    s.by = by;
  });
  const std::string time = !minutes ? "" : minutes < 0 ? "for good" : phrase("%d min", minutes);
  log(phrase("%s: %s %s %s (%s)", by, minutes ? what : "lifted", key, time, why));
  look();
  co_return written;
}

std::string Admin::ban(Player& by, const Words& words) {
  if (words.size() < 2 || !(words[1] == "perm" || is_whole(words[1]))) return "Așa: /ban NUME MINUTE [motiv]  sau  /ban NUME perm [motiv]";
  const std::string name(words[0]), time(words[1]), account = account_of(name), why = reason(words, 2), giver = by.account;
  if (!main.accounts->exists(account)) return phrase("Nu există contul %s.", name);
  if (account == Accounts::key(by.account)) return "Pe tine nu te poți opri: nimeni nu te-ar mai lăsa înapoi.";
  log(phrase("%s banned %s for %s: %s", giver, account, time, why));
  const i64 end = end_of(time);
  tasks.run(give(by, account, [=](Sanction& s) { s = {end, s.mute, why, giver}; }, banned(name, time)));
  return {};
}
std::string Admin::ban_address(Player& by, const Words& words) {
  if (words.size() < 2 || !(words[1] == "perm" || is_whole(words[1]))) return "Așa: /banip NUME MINUTE [motiv]  sau  /banip ADRESĂ perm [motiv]";
  const Player* whom = here(words[0]);
  if (!whom && !is_address(words[0])) return not_here(words[0]);
  const std::string address = whom ? main.about(whom->id).address : std::string(words[0]), time(words[1]), why = reason(words, 2), giver = by.account;
  const std::string of = whom ? Accounts::key(whom->account) : "";
  if (is_own(address)) return "Adresa e a serverului însuși: i-ai opri pe toți cei care vin prin el.";
  log(phrase("%s banned the address %s for %s: %s", giver, address, time, why));
  const i64 end = end_of(time);
  tasks.run(give(by, address, [=](Sanction& s) { s = {end, 0, why, giver, of}; }, banned(address, time)));
  return {};
}
std::string Admin::unban(Player& by, const Words& words) {
  if (words.empty()) return "Așa: /unban NUME";
  const std::string name(words[0]), whom = is_address(name) ? name : account_of(name);
  log(phrase("%s lifted the ban of %s", by.account, whom));
  const auto lift = [](Sanction& s) { s.ban = 0; };
  for (const std::string& address : sanctions.addresses_of(whom)) tasks.run(give({}, address, lift, ""));
  tasks.run(give(by, whom, lift, phrase("Gata: %s nu mai are %s.", name, "ban")));
  return {};
}
std::string Admin::mute(Player& by, const Words& words) {
  if (words.size() < 2 || !is_whole(words[1])) return "Așa: /mute NUME MINUTE [motiv]";
  const std::string name(words[0]), time(words[1]), account = account_of(name), why = reason(words, 2), giver = by.account;
  const i64 end = until(std::max<i64>(0, to_whole(time)));
  log(phrase("%s muted %s for %s min", giver, account, time));
  if (const Player* whom = here(name)) main.tell(*whom, phrase("Nu mai poți scrie în chat %s min.%s", time, told(why)));
  tasks.run(give(by, account, [=](Sanction& s) { s = {s.ban, end, why, giver}; }, phrase("%s nu mai poate scrie %s min.", name, time)));
  return {};
}
std::string Admin::unmute(Player& by, const Words& words) {
  if (words.empty()) return "Așa: /unmute NUME";
  const std::string name(words[0]), account = account_of(name);
  log(phrase("%s lifted the mute of %s", by.account, account));
  tasks.run(give(by, account, [](Sanction& s) { s.mute = 0; }, phrase("Gata: %s nu mai are %s.", name, "mute")));
  return {};
}

// ---- the others

std::string Admin::report(Player& p, std::string_view rest) {
  const size_t blank = rest.find(' ');
  if (blank == rest.npos) return "Așa: /raport NUME ce a făcut";
  double& last = p.pockets.of<Reporting>().at;
  if (main.clock - last < BETWEEN_REPORTS) return "Ai trimis deja un raport acum puțin; mai așteaptă un minut.";
  last = main.clock;
  const std::string_view name = rest.substr(0, blank), what = trim(rest.substr(blank));
  log(phrase("%s reports %s: %s", p.label, name, what), "reports.log");
  for (const Player& admin : main.players) if (is_admin(admin)) main.tell(admin, phrase("⚑ Raport de la %s despre %s: %s", p.label, name, what));
  return "Mulțumim, raportul a ajuns la admini.";
}

std::string Admin::who(Player&, const Words&) {
  std::string all;
  const std::vector<Fellow> everyone = realm.everyone();
  for (const Fellow& f : everyone) {
    const Player* p = realm.here(f.key);
    all += all.empty() ? "" : ", ";
    all += p ? phrase("%s (nv. %d) (%.0f·%.0f)", f.label, f.level, p->position().x, p->position().z) : phrase("%s - %s", f.label, f.where());
  }
  if (length(all) > LONGEST_LIST) all = cut(all, LONGEST_LIST) + "…";
  return phrase("%d în joc: %s", everyone.size(), all);
}
std::string Admin::kick(Player& by, const Words& words) {
  if (words.empty()) return "Așa: /kick NUME [motiv]";
  Player* whom = here(words[0]);
  if (!whom) return not_here(words[0]);
  const std::string why = reason(words, 1);
  log(phrase("%s put %s out: %s", by.account, whom->label, why));
  put_out(*whom, phrase("Ai fost scos din joc de un admin.%s", told(why)));
  return phrase("%s a fost scos.", words[0]);
}
std::string Admin::go_to(Player& by, const Words& words) {
  if (words.empty()) return "Așa: /tp NUME";
  const Player* whom = here(words[0]);
  if (!whom) return not_here(words[0]);
  by.put(beside(*whom));
  return "Gata.";
}
std::string Admin::bring(Player& by, const Words& words) {
  if (words.empty()) return "Așa: /aduc NUME";
  Player* whom = here(words[0]);
  if (!whom) return not_here(words[0]);
  whom->put(beside(by));
  return "Gata.";
}
std::string Admin::announce(Player& by, const Words& words) {
  const std::string text = joined(words, " ");
  if (text.empty()) return {};
  log(phrase("%s announced: %s", by.account, text));
  realm.send_all(s_wnote{"📢 " + text, true});
  return {};
}
std::string Admin::password(Player& by, const Words& words) {
  if (!realm.leading()) return "Parola se schimbă doar din Vale, CH1.";
  if (words.size() != 2) return "Așa: /parola NUME PAROLĂ_NOUĂ";
  tasks.run(set_password(by, account_of(words[0]), std::string(words[1])));
  return {};
}
Task<> Admin::set_password(Ref<Player> by, std::string account, std::string password) {
  const std::string giver = by->account, why = co_await main.accounts->set_password(account, password);
  if (why.empty()) log(phrase("%s set a new password for %s", giver, account));
  if (by) main.tell(*by, why.empty() ? phrase("Parola contului %s e schimbată.", account) : why);
}
