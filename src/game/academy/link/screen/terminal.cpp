#include "game/academy/link/screen/terminal.h"
#include <algorithm>
#include <tuple>

namespace {
constexpr double POLL_EVERY = 3, PATIENCE = 14;  // seconds; after which no answer to a flag will come
constexpr int POLLS = 30;

std::string host_of(std::string_view url) {
  const size_t mark = url.find("://");
  if (mark == url.npos || url.find("ticket=") != url.npos) return {};  // who sees a ticket could use it up
  const std::string_view after = url.substr(mark + 3);
  return std::string(after.substr(0, after.find_first_of("/?#")));
}
constexpr std::pair<const char*, const char*> MESSAGES[] = {
    {"not_configured", "Legătura cu Vostrel nu e încă pornită pe acest server."},
    {"unreachable", "Vostrel nu răspunde acum. Încearcă puțin mai târziu."},
    {"refused", "Vostrel a refuzat cererea serverului. Anunță echipa jocului."},
    {"rate_limited", "Prea multe încercări. Așteaptă un minut."},
    {"expired", "Codul a expirat (e valabil 10 minute). Generează unul nou."},
    {"already_linked", "Contul e deja legat (sau contul Vostrel e legat de alt cont din joc)."},
    {"bad_format", "✗ Un steag arată așa: V77UL{...}"},
    {"not_game_verified", "Proba asta se rezolvă cu steag."},
    {"busy", "Prea multe ținte pornite acum. Încearcă într-un minut."},
    {"not_startable", "Proba asta nu are o țintă de pornit."},
    {"challenge_not_found", "Proba nu mai există pe Vostrel."},
    {"needs_terminal", "Proba asta se rezolvă doar la un terminal din Districtul 77."},
};
}  // namespace

AcademyTerminal::AcademyTerminal(Calls& c) : calls(c) {
  calls.on<s_ctf_catalog>([this](Peer, const s_ctf_catalog& m) { take(m); });
  calls.on<s_ctf_error>([this](Peer, const s_ctf_error& m) { state = FAILED, error = m.code; });
  calls.on<s_ctf_solve>([this](Peer, const s_ctf_solve& m) { take(m); });
  calls.on<s_ctf_start>([this](Peer, const s_ctf_start& m) { take(m); });
  calls.on<s_ctf_link>([this](Peer, const s_ctf_link& m) {
    if (!m.ok) return void(account_said = {message(m.code), BAD});
    account_said = {phrase("✓ Legat de %s.\n%d rezolvări mutate pe contul Vostrel.", m.display_name, m.claimed_solves), GOOD};
    code.clear();
  });
  calls.on<s_ctf_unlink>([this](Peer, const s_ctf_unlink& m) { account_said = m.ok ? Said{"Contul a fost dezlegat.", GOOD} : Said{message(m.code), BAD}; });
}

std::string AcademyTerminal::message(const std::string& of) const {
  for (const auto& [known, text] : MESSAGES) if (of == known) return text;
  if (of == "profile_blocked") return site.empty() ? "Profilul tău Vostrel e blocat." : phrase("Profilul tău Vostrel e blocat. Scrie-ne pe %s.", site);
  if (of == "invalid_code") return site.empty() ? "Cod greșit." : phrase("Cod greșit. Generează unul nou pe %s.", site);
  return phrase("Ceva n-a mers (%s).", of);
}

// ---- requests, one after another

void AcademyTerminal::ask(std::string what, std::string arg) {
  std::erase_if(due, [&](const c_ctf& m) { return m.what == what && (what != "start" || m.arg == arg); });  // he has changed his mind
  due.push_back({std::move(what), std::move(arg)});
}
void AcademyTerminal::step(double dt) {
  clock += dt;
  if (clock - asked_at < PAUSE) return;
  if (due.empty()) poll();
  if (due.empty()) return;
  calls.send(SERVER, due.front());
  due.pop_front();
  asked_at = clock;
}
/// Of several targets that are starting the one that has waited longest is asked for.
void AcademyTerminal::poll() {
  std::pair<const std::string, Target>* next = nullptr;
  for (auto& one : targets) {
    const Target& t = one.second;
    if (t.status != Target::STARTING || clock - t.asked <= POLL_EVERY) continue;
    if (!next || t.asked < next->second.asked) next = &one;
  }
  if (!next) return;
  auto& [of, t] = *next;
  if (++t.polls > POLLS) {
    t.status = Target::OFF;
    if (of == slug) said = {"Ținta nu a pornit. Încearcă din nou peste un minut.", BAD};
    return;
  }
  t.asked = clock;
  ask("start", of);
}

void AcademyTerminal::open(Mode how, int at) {
  mode = how;
  branch = std::clamp(at, 0, BRANCHES - 1);
  now.relay = mode == OPEN_DAY;
  now.signal = mode == AT_TERMINAL ? academy::FULL_SIGNAL : mode == OPEN_DAY ? academy::AWAY_TIER : 1;
  said = {};
  state = LOADING;
  ask("open", std::to_string(branch));
}
void AcademyTerminal::refresh() {
  state = LOADING;
  ask("refresh", std::to_string(branch));
}

// ---- the list

std::vector<const Challenge*> AcademyTerminal::rows() const {
  std::vector<const Challenge*> all;
  for (const Challenge& c : now.challenges) if (!branch || academy::branch_of(c.category) == branch - 1) all.push_back(&c);
  const auto place = [this](const Challenge* c) { return std::tuple(!c->locked.empty(), !is_spot(*c), c->tier, c->points, std::string_view(c->name)); };
  std::stable_sort(all.begin(), all.end(), [&](const Challenge* a, const Challenge* b) { return place(a) < place(b); });
  return all;
}
const Challenge* AcademyTerminal::find(std::string_view of) const {
  const auto c = std::find_if(now.challenges.begin(), now.challenges.end(), [&](const Challenge& one) { return one.slug == of; });
  return c == now.challenges.end() ? nullptr : &*c;
}
const Challenge* AcademyTerminal::picked() const { return find(slug); }
const AcademyTerminal::Target* AcademyTerminal::target() const {
  const auto t = targets.find(slug);
  return t == targets.end() ? nullptr : &t->second;
}
void AcademyTerminal::pick(const std::string& of) {
  slug = of;
  said = {};
}
void AcademyTerminal::pick_first() {
  const auto all = rows();
  slug = all.empty() ? "" : all[0]->slug;
}
void AcademyTerminal::turn_to(int to) {
  branch = std::clamp(to, 0, BRANCHES - 1);
  said = {};
  pick_first();
}

void AcademyTerminal::take(const s_ctf_catalog& m) {
  now = m;
  state = READY;
  counts = {int(now.challenges.size())};
  for (const Challenge& c : now.challenges) {
    if (const int of = academy::branch_of(c.category); of >= 0) ++counts[size_t(of + 1)];
    if (!c.url) continue;
    Target& t = targets[c.slug];
    if (t.status != Target::STARTING) t.status = Target::RUNNING, t.host = host_of(*c.url);
  }
  if (mode == OPEN_DAY && !picked() && find(now.spot)) slug = now.spot;
  if (const Challenge* c = picked(); !c || !c->locked.empty()) pick_first();
}

// ---- flags

void AcademyTerminal::send_flag() {
  const Challenge* c = picked();
  const std::string typed(trim(flag));
  if (!c || typed.empty() || !c->locked.empty()) return;
  said = {"Se verifică..."};
  const std::string sent = slug + "|" + typed;
  if (sent == checked && clock - checked_at < PATIENCE) return;  // pressed twice: the second answer would hide what the first one brought
  checked = sent;
  checked_at = clock;
  ask("solve", sent);
}
void AcademyTerminal::take(const s_ctf_solve& m) {
  checked.clear();
  if (!m.correct) return void(said = {m.code.empty() ? "✗ Steag greșit." : message(m.code), BAD});
  said = {m.already_solved ? "Corect, dar o rezolvaseși deja." : phrase("✓ Corect! +%d puncte", m.points), GOOD};
  if (m.first_blood) said.text += "\nEști primul care a rezolvat-o!";
  flag.clear();
}

// ---- targets

void AcademyTerminal::start(std::string then) {
  if (slug.empty()) return;
  Target& t = targets[slug];
  if (t.status != Target::STARTING) t.since = clock, t.polls = 0;
  t.status = Target::STARTING;
  if (!then.empty()) t.then = std::move(then);
  t.asked = clock;
  ask("start", slug);
}
void AcademyTerminal::take(const s_ctf_start& m) {
  Target& t = targets.try_emplace(m.challenge, Target{.since = clock, .asked = clock}).first->second;
  const bool here = m.challenge == slug;
  if (m.status == "running" && m.url) {
    t.status = Target::RUNNING;
    if (const std::string host = host_of(*m.url); !host.empty()) t.host = host;
    const std::string then = std::exchange(t.then, "");
    if (then == "open") opens(*m.url);
    if (then == "copy") copies(*m.url);
    if (here && !then.empty()) said = {then == "open" ? "Deschisă în browser. Linkul merge o singură dată." : "Link copiat: merge o dată, ~10 minute.", GOOD};
  } else if (m.status == "starting") t.status = Target::STARTING;
  else {
    t.status = Target::OFF;
    t.then.clear();
    if (here) said = {message(m.code.empty() ? "url" : m.code), BAD};
  }
}

// ---- his account at the platform

void AcademyTerminal::link() {
  const std::string typed = upper(trim(code));
  if (typed.empty()) return;
  account_said = {"Se leagă..."};
  ask("link", typed);
}
void AcademyTerminal::unlink() {
  account_said = {"Se dezleagă..."};
  ask("unlink", "");
}
