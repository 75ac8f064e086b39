#include "game/door/door.h"
#include "engine/base/switches.h"
#include "game/door/refusals.h"
#include "engine/base/clock.h"
#include "engine/base/log.h"
#include "engine/net/household.h"
#include "game/door/accounts/accounts.h"
#include "game/fight/fights.h"
#include "game/hub/journey/journey.h"
#include "game/hub/main.h"
#include "game/hub/messages.h"
#include "game/hub/regions/hops.h"
#include "game/hub/regions/messages.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/people/player/player.h"

namespace {
const Switch SWITCH{"--guardlocal", "wrong passwords from this machine count, too"};
constexpr i64 WRONG_PASSWORDS = 5;  // on one link, the last of which ends it
constexpr double LEAVE_S = 5;       // seconds without a blow before a player is out
constexpr double FIGHT_S = 8;       // seconds after a blow in which he still fights
constexpr size_t FREE_PLACES = 10;  // of each road, kept for newcomers
constexpr i64 HOUSEHOLD = 4;        // links of one that may wait at the door for PATIENCE before others go
constexpr double PATIENCE = 180;    // seconds
constexpr const char* TAKEN = "Locul acesta nu e gol.";
constexpr const char* NO_WAY = "Trecerea dintre regiuni nu a mers. Intră din nou.";
constexpr const char* OTHER_VERSION = "Jocul tău este de altă versiune decât serverul. Închide-l și pornește-l din nou: se actualizează singur.";
std::string short_name(const std::string& name) { return cut(clean(name), 16); }
}  // namespace

Door::Door(Main& main) : main(main), guard(main.args.has("--guardlocal")) {
  main.came.add([this](Peer p) { came(p); });
  main.gone.add([this](Peer p) { left(p); });
  Calls& calls = main.calls;
  calls.on<c_race>([this](Peer p, const c_race& m) { if (Guest* g = guest(p, Guest::WAITING); g && find_race(m.race)) g->want_race = m.race; });
  calls.on<c_class>([this](Peer p, const c_class& m) { if (Guest* g = guest(p, Guest::WAITING); g && find_class(m.k)) g->want_class = m.k; });
  calls.on<c_consent>([this](Peer p, const c_consent& m) { if (Guest* g = guest(p, Guest::WAITING)) g->consent = m.v; });
  calls.on<c_login>([this](Peer p, const c_login& m) { tasks.run(login(p, m)); });
  calls.on<c_region>([this](Peer p, const c_region& m) { tasks.run(arrive(p, m)); });
  if (main.args.text("--region=").empty()) {  // the other programs of a land only read the accounts
    calls.on<c_terms>([this](Peer p, const c_terms& m) { tasks.run(terms(p, m)); });
    calls.on<c_remember>([this](Peer p, const c_remember&) { tasks.run(remember(p)); });
    calls.on<c_forget>([this](Peer, const c_forget& m) { tasks.run(forget(m)); });
  }
  calls.on<c_pick>([this](Peer p, const c_pick& m) { tasks.run(pick(p, m)); });
  calls.on<c_newchar>([this](Peer p, const c_newchar& m) { tasks.run(new_character(p, m)); });
  calls.on<c_delchar>([this](Peer p, const c_delchar& m) { tasks.run(delete_character(p, m)); });
  calls.on<c_back>([this](Peer p, const c_back&) { if (Player* who = this->main.player(p)) back_to_choosing(*who); });
  calls.on<c_leave>([this](Peer p, const c_leave& m) {
    Player* who = this->main.player(p);
    if (!who || m.go == (who->leaves_at >= 0)) return;
    if (m.go) { tasks.run(leave(p)); return; }
    who->leaves_at = -1;
    if (tells("leaves:" + who->account)) say("SERVER t=%.1f %s stays in the game", this->main.clock, who->label);
  });
}

Door::Guest* Door::guest(Peer peer, Guest::State state) {
  const auto g = guests.find(peer);
  return g != guests.end() && g->second.state == state ? &g->second : nullptr;
}
std::string Door::account_of(Peer peer) const {
  const auto g = guests.find(peer);
  return g == guests.end() ? "" : g->second.account;
}
std::string Door::revision(Peer peer) const {
  const auto g = guests.find(peer);
  return g == guests.end() ? "" : g->second.revision;
}
bool Door::tells(const std::string& whose) { return guard.tells(whose, seconds_now()); }
bool Door::plays_on(Peer peer) const {
  const auto g = guests.find(peer);
  return g != guests.end() && g->second.plays_on;
}

// ---- linked, not logged in

void Door::came(Peer peer) {
  const Peers::About about = main.about(peer);
  Guest g;
  g.address = about.address;
  g.household = household(about.address);
  g.browser = about.browser;
  g.since = seconds_now();
  guests[peer] = std::move(g);
}
/// A link that says nothing costs nothing, and could keep everybody else out. So places stay free for newcomers, about as many as are
/// taken by those who wait at the door. For each that is missing one of them goes: who is there for long or with more links than a
/// household has, else whoever of the household that has most of them. A screen that was put out links again, and keeps what was written.
void Door::make_room(bool browser) {
  for (;;) {
    const auto waits = [browser](const Guest& g) { return g.browser == browser && g.state == Guest::WAITING; };
    size_t taken = 0, waiting = 0;
    for (const auto& [peer, g] : guests) taken += g.browser == browser, waiting += waits(g);
    const size_t free = PLACES - std::min(taken, PLACES);
    if (free >= FREE_PLACES || waiting <= free + 1) return;
    std::unordered_map<std::string_view, i64> links;  // that wait, by household
    for (const auto& [peer, g] : guests) if (waits(g)) ++links[g.household];
    Peer out = NOBODY;
    std::tuple<bool, i64, double> most{};  // whether he has had his time, links of his household, seconds that he has waited
    for (const auto& [peer, g] : guests) {
      if (!waits(g)) continue;
      const i64 his = links[g.household];
      const double waited = seconds_now() - g.since;
      const std::tuple rank(his > HOUSEHOLD || waited >= PATIENCE, his, waited);
      if (rank < most) continue;
      most = rank;
      out = peer;
    }
    if (seconds_now() - told_short > 60) {
      told_short = seconds_now();
      const std::string& address = guests[out].address;
      say("SERVER t=%.0f places run short: who doesn't log in is put out, first those from %s (%d links)", main.clock, address, std::get<i64>(most));
    }
    left(out);
    main.drop(out, true);
  }
}

i64 Door::published_version() {
  const std::filesystem::path files[] = {main.files.folder().parent_path() / "build/patch/manifest.json", main.files.folder() / "version.json"};
  std::error_code e;
  const std::array of{std::filesystem::last_write_time(files[0], e), std::filesystem::last_write_time(files[1], e)};
  if (of == version_of) return version;
  version_of = of;
  version = 0;
  for (const auto& path : files) {
    const Content c = read_file(path);
    const auto json = c ? from_json(c.text) : std::nullopt;
    if (!json || !json->as<Map>()) continue;
    const Value& code = (*json)["code"];
    version = code.as<Map>() ? code["version"].whole() : code.whole();
    break;
  }
  return version;
}

// ---- logging in

void Door::refuse(Peer peer, const std::string& why) {
  main.calls.send(peer, s_login{false, why});
  if (Guest* g = guest(peer, Guest::BUSY)) g->state = Guest::WAITING;
}

Task<> Door::login(Peer peer, c_login m) {
  Guest* g = guest(peer, Guest::WAITING);
  if (!g) co_return;
  g->state = Guest::BUSY;
  const std::string name(trim(m.user));
  if (const i64 wanted = published_version(); wanted > 0 && wanted != m.version) {
    if (guard.tells(g->household, seconds_now()))
      say("SERVER t=%.0f login refused for '%s': plays version %d, not %d", main.clock, short_name(name), m.version, wanted);
    refuse(peer, OTHER_VERSION);
    co_return;
  }
  const Spine& spine = main.services.need<Spine>();
  if (spine.follows()) {
    refuse(peer, "Acesta e serverul unei regiuni: intră prin serverul principal.");
    co_return;
  }
  const std::string address = g->address, home = g->household, key = Accounts::key(name);
  const auto tell_browser = [this, browser = g->browser, name, address] {  // with what comes of it, or strangers would fill the disk
    if (browser) say("SERVER t=%.0f '%s' logs in from a browser, %s", main.clock, short_name(name), address);
  };
  while (guard.must_wait(home, key, m.create) || (spine.leader && !spine.leader->knows_all())) co_await next_step();
  std::string held = guard.held_back(home, key, m.create);
  if (held.empty()) held = barred.first(m.create ? "" : key, address);
  if (!held.empty()) {
    if (guard.tells(home, seconds_now())) {
      tell_browser();
      say("SERVER t=%.0f login held back for '%s' from %s: %s", main.clock, short_name(name), address, held);
    }
    refuse(peer, held);
    co_return;
  }
  if (!guest(peer, Guest::BUSY)) co_return;  // he went away while he waited

  std::string why = co_await credential(peer, name, home, m);
  g = guest(peer, Guest::BUSY);
  if (!g) co_return;
  if (g->wrong_passwords >= WRONG_PASSWORDS) {
    say("SERVER t=%.0f %d: five wrong passwords, shown the door", main.clock, peer);
    refuse(peer, "Prea multe încercări greșite.");
    main.drop(peer);
    co_return;
  }
  if (why.empty() && is_online(key)) why = ALREADY_IN;
  if (!why.empty()) {
    if (guard.tells(home, seconds_now())) {
      tell_browser();
      say("SERVER t=%.0f login refused for '%s': %s", main.clock, short_name(name), why);
    }
    refuse(peer, why);
    co_return;
  }
  tell_browser();

  main.services.need<Resume>().forget(key);
  if (spine.leader) spine.leader->forget(key);
  online[key] = peer;
  g->account = key;
  g->revision = main.accounts->revision(key);
  if (m.create) {
    const bool in = co_await enter(peer, 0, Characters::Fresh{g->want_race, g->want_class});
    if (!in) co_await show_characters(peer, "Serverul nu a putut scrie personajul.");
    co_return;
  }
  say("SERVER t=%.0f %s is choosing one of his characters", main.clock, main.accounts->display_name(key));
  if (main.accounts->consent_of(key) < TERMS_VERSION) main.calls.send(peer, s_terms{TERMS_VERSION});
  co_await show_characters(peer, "");
  if (Guest* now = guest(peer, Guest::BUSY)) now->state = Guest::CHOOSING;
}

/// Whether he is who he says, or has made himself an account: nothing, or the message why not.
Task<std::string> Door::credential(Peer peer, std::string name, std::string home, c_login m) {
  const std::string mark = Accounts::TOKEN_MARK;
  LoginGuard::Attempt attempt(guard, home, Accounts::key(name), m.create);
  if (m.create) {
    if (guests[peer].consent < TERMS_VERSION)
      co_return "Ca să creezi un cont, confirmă că ai cel puțin 16 ani și că accepți Termenii și Politica de confidențialitate.";
    const std::string why = co_await main.accounts->create(name, m.password, m.email, TERMS_VERSION);
    if (why.empty()) attempt.stays();
    co_return why;
  }
  if (m.password.starts_with(mark)) {
    if (main.accounts->check_token(name, m.password.substr(mark.size()))) co_return "";
    attempt.stays();
    co_return TICKET_REFUSED;
  }
  const bool right = co_await main.accounts->check(name, m.password);
  if (right) co_return "";
  attempt.stays();
  if (Guest* g = guest(peer, Guest::BUSY)) ++g->wrong_passwords;
  co_return "Cont sau parolă greșită.";
}

Task<> Door::terms(Peer peer, c_terms m) {
  const std::string account = account_of(peer);
  if (account.empty()) co_return;
  const std::string name = main.accounts->display_name(account);
  if (!m.yes) {
    say("SERVER t=%.0f %s refused the terms: shown the door", main.clock, name);
    main.drop(peer);
  } else if (m.v == TERMS_VERSION) {
    const bool kept = co_await main.accounts->set_consent(account, m.v);
    if (kept) say("SERVER t=%.0f %s accepted the terms v%d", main.clock, name, m.v);
  }
}
Task<> Door::remember(Peer peer) {
  const std::string account = account_of(peer);
  if (account.empty() || !main.accounts->exists(account)) co_return;
  const std::string ticket = co_await main.accounts->issue_token(account);
  if (ticket.empty()) co_return;
  const std::string name = main.accounts->display_name(account);
  say("SERVER t=%.0f %s will be kept logged in on this screen", main.clock, name);
  main.calls.send(peer, s_token{name, ticket});
}
Task<> Door::forget(c_forget m) {
  if (main.accounts->check_token(m.user, m.token)) co_await main.accounts->drop_token(m.user, m.token);
}

/// A ticket opens the door in place of a password.
Task<> Door::arrive(Peer peer, c_region m) {
  Guest* g = guest(peer, Guest::WAITING);
  if (!g) co_return;
  if (const i64 wanted = published_version(); wanted > 0 && wanted != m.version) {
    if (main.services.need<Resume>().take(m.token, main.services.need<Spine>().own, true)) {
      main.calls.send(peer, s_resume_update{});
      co_return;
    }
    if (guard.tells(g->household, seconds_now()))
      say("SERVER t=%.0f login refused for a ticket: plays version %d, not %d", main.clock, m.version, wanted);
    refuse(peer, OTHER_VERSION);
    co_return;
  }
  g->state = Guest::BUSY;
  Hops& hops = main.services.need<Hops>();
  const std::optional<Ticket> ticket = co_await hops.claim(m.token);
  g = guest(peer, Guest::BUSY);
  if (!ticket || ticket->kind == "busy") {
    if (!ticket && g && guard.tells(g->household, seconds_now())) say("SERVER t=%.0f a screen came with an unknown ticket", main.clock);
    refuse(peer, ticket ? "Contul e deja în joc." : NO_WAY);
    co_return;
  }
  const std::string why = barred.first(ticket->acc, g ? g->address : "");
  if (!g || !why.empty()) {
    hops.gave_up(*ticket);
    refuse(peer, why);
    co_return;
  }
  if (ticket->kind == "resume") say("SERVER t=%.0f %s comes back after the restart", main.clock, ticket->label);
  if (ticket->kind == "chars") co_await choose_again(peer, *ticket);
  else {
    const bool in = co_await come_in(peer, hops.placed(*ticket));
    if (in) co_return hops.explain(*ticket, peer);
    hops.gave_up(*ticket);
    if (!guest(peer, Guest::CHOOSING)) co_return;
    let_go(peer);
    refuse(peer, NO_WAY);
  }
}
/// He comes from a region: there are no characters to choose from.
Task<> Door::choose_again(Peer peer, Ticket ticket) {
  main.services.need<Hops>().gave_up(ticket);
  take(peer, ticket);
  say("SERVER t=%.0f %s is choosing one of his characters (from a region)", main.clock, ticket.label);
  co_await show_characters(peer, "");
  if (Guest* now = guest(peer, Guest::BUSY)) now->state = Guest::CHOOSING;
}
void Door::take(Peer peer, const Ticket& ticket) {
  Guest& g = guests.at(peer);
  g.account = ticket.acc;
  g.revision = ticket.auth_revision;
  g.plays_on = true;
  online[ticket.acc] = peer;
}
Task<bool> Door::come_in(Peer peer, Ticket ticket) {
  take(peer, ticket);
  const i64 slot = ticket.slot;
  const bool from_file = ticket.kind == "back";
  co_return co_await enter(peer, slot, {}, from_file ? std::nullopt : std::optional(std::move(ticket)));
}

bool Door::is_online(const std::string& key) const {
  const Leader* leader = main.services.need<Spine>().leader;
  return is_here(key) || (leader && leader->plays(key));
}
void Door::let_go(Peer peer) {
  const auto g = guests.find(peer);
  if (g == guests.end()) return;
  if (const auto o = online.find(g->second.account); o != online.end() && o->second == peer) online.erase(o);
  g->second = {.address = g->second.address, .household = g->second.household, .browser = g->second.browser, .since = seconds_now()};
}
void Door::put_out(Player& p) {
  const Peer peer = p.id;
  main.characters->take_out(p);
  let_go(peer);
  main.calls.send(peer, s_login{false, "Contul e deja în joc."});
  main.drop(peer);
}

void Door::show_out(Peer peer, const std::string& why, double seconds) {
  if (const Player* p = main.player(peer)) main.tell(*p, why);
  main.calls.send(peer, s_login{false, why});
  main.drop_after(peer, seconds);
}

// ---- choosing a character

Task<> Door::show_characters(Peer peer, std::string note) {
  const List places = co_await main.accounts->list_characters(account_of(peer));
  main.calls.send(peer, s_chars{places, Characters::may_be(main, account_of(peer), "hacker")});
  if (!note.empty()) main.calls.send(peer, s_chars_note{note});
}

/// Into the world, or back to choosing.
Task<bool> Door::enter(Peer peer, i64 slot, std::optional<Characters::Fresh> fresh, std::optional<Ticket> ticket) {
  Guest& who = guests.at(peer);  // may be gone afterwards
  who.state = Guest::BUSY;
  const bool in = co_await main.characters->enter(peer, who.account, slot, std::move(fresh), who.revision, std::move(ticket));
  if (Guest* now = guest(peer, Guest::BUSY)) {
    now->state = in ? Guest::PLAYING : Guest::CHOOSING;
    now->plays_on |= in;
  }
  co_return in;
}
Task<> Door::pick(Peer peer, c_pick m) {
  Guest* g = guest(peer, Guest::CHOOSING);
  if (!g) co_return;
  if (!main.accounts->has_character(g->account, m.slot)) {
    main.calls.send(peer, s_chars_note{"Locul acesta e gol."});
    co_return;
  }
  g->plays_on |= m.again;
  co_await enter(peer, m.slot);
}
Task<> Door::new_character(Peer peer, c_newchar m) {
  Guest* g = guest(peer, Guest::CHOOSING);
  if (!g) co_return;
  if (m.slot < 0 || m.slot >= Accounts::SLOTS) {
    main.calls.send(peer, s_chars_note{TAKEN});
    co_return;
  }
  if (main.accounts->has_character(g->account, m.slot)) {
    const Accounts::Loaded there = co_await main.accounts->load_character(g->account, m.slot);
    main.calls.send(peer, s_chars_note{there.damaged ? CHARACTER_DAMAGED : TAKEN});
    co_return;
  }
  if (!find_race(m.race) || !find_class(m.klass)) co_return;
  if (!Characters::may_be(main, g->account, m.klass)) {
    main.calls.send(peer, s_chars_note{HACKER_LOCKED});
    co_return;
  }
  co_await enter(peer, m.slot, Characters::Fresh{m.race, m.klass});
}
Task<std::string> Door::doubts(Peer peer, std::string account, std::string password, std::string wrong) {
  const std::string home = household(main.about(peer).address);
  while (guard.must_wait(home, account, false)) co_await next_step();
  if (std::string held = guard.held_back(home, account, false); !held.empty()) co_return held;
  LoginGuard::Attempt attempt(guard, home, account, false);
  const bool right = co_await main.accounts->check(account, password);
  if (right) co_return "";
  attempt.stays();
  co_return wrong;
}
Task<> Door::delete_character(Peer peer, c_delchar m) {
  Guest* g = guest(peer, Guest::CHOOSING);
  if (!g) co_return;
  g->state = Guest::BUSY;
  const std::string account = g->account;
  std::string note = co_await doubts(peer, account, m.password, "Parolă greșită: personajul nu a fost șters.");
  const bool right = note.empty();
  if (right) {
    const bool gone = co_await main.accounts->delete_character(account, m.slot);
    note = gone ? CHARACTER_DELETED : "Serverul nu a putut șterge personajul.";
    if (gone) say("SERVER t=%.0f %s deleted his character at place %d", main.clock, main.accounts->display_name(account), m.slot + 1);
  }
  if (Guest* now = guest(peer, Guest::BUSY)) now->state = Guest::CHOOSING;
  if (right) co_await show_characters(peer, note);
  else main.calls.send(peer, s_chars_note{note});
}

void Door::back_to_choosing(Player& p) {
  if (p.dead || !guests.count(p.id)) return;
  if (main.clock - p.hurt_at < FIGHT_S || main.fights->duels.first(p)) {
    main.tell(p, "Nu poți schimba personajul în luptă (așteaptă câteva clipe).");
    return;
  }
  const Peer peer = p.id;
  say("SERVER t=%.0f %s went back to choose a character", main.clock, p.label);
  if (main.services.need<Spine>().follows()) return main.services.need<Hops>().send_over(p, regions::MAIN, "chars");
  main.characters->save(p);
  journey(p, "out", {{"back", true}});
  main.characters->take_out(p);
  guests[peer].state = Guest::CHOOSING;
  tasks.run(show_characters(peer, ""));
}

// ---- leaving

Task<> Door::leave(Peer peer) {
  Ref<Player> p = main.player(peer);
  if (!p) co_return;
  const double out_at = main.clock + LEAVE_S;
  p->leaves_at = out_at;
  if (tells("leaves:" + p->account)) {
    say("SERVER t=%.1f %s is leaving the game (%.0f s, no fight)", main.clock, p->label, LEAVE_S);
    journey(*p, "quit");
  }
  co_await after(LEAVE_S + 2.5);
  if (!p || p->leaves_at != out_at) co_return;
  say("SERVER t=%.1f %s did not shut his screen after leaving: put out", main.clock, p->label);
  main.drop(peer);
}
void Door::leave_stop(Player& p, const std::string& why) {
  if (p.leaves_at < 0) return;
  p.leaves_at = -1;
  if (tells("leaves:" + p.account)) say("SERVER t=%.1f %s stopped leaving: %s", main.clock, p.label, why);
  if (!p.is_bot()) main.calls.send(p.id, s_leave_stop{why});
}

/// Somebody has left: told once the disk has him.
static Task<> tell_left(Main& main, Later<bool> saved, std::string file, std::string line) {
  bool written = co_await saved;
  while (!written) {
    co_await after(1);
    written = main.data.written(file);
  }
  say(line);
}
void Door::left(Peer peer) {
  const auto g = guests.find(peer);
  if (g == guests.end()) return;  // told twice: no harm
  const std::string account = g->second.account;
  guests.erase(g);
  if (Player* p = main.player(peer)) {
    const auto saved = main.characters->save(*p);
    journey(*p, "out", {{"asked", p->leaves_at >= 0}, {"fight", main.clock - p->hurt_at < FIGHT_S}});
    main.characters->take_out(*p);
    const int people = main.people();
    const std::string line = phrase("SERVER t=%.0f %s left, written down at level %d (%d people, %d bots)", main.clock, p->label, p->level, people,
                                    int(main.players.size()) - people);
    if (saved) main.characters->tasks.run(tell_left(main, *saved, Accounts::character_file(p->account, p->slot), line));
  }
  if (const auto o = online.find(account); o != online.end() && o->second == peer) online.erase(o);
}

void Door::auth_watch() {
  std::vector<Peer> out;
  for (auto& [peer, g] : guests) if (!g.account.empty() && !main.accounts->auth_current(g.account, g.revision)) out.push_back(peer);
  for (const Peer peer : out) {
    left(peer);
    main.drop(peer);
  }
}
