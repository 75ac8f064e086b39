#include "game/academy/link/academy.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/log.h"
#include "game/academy/cards/cards.h"
#include "game/academy/powers/powers.h"
#include "game/hub/regions/programs.h"
#include "game/hub/rounds.h"
#include "game/land/district/place.h"
#include "game/people/player/player.h"

using academy::FULL_SIGNAL, academy::AWAY_TIER;

namespace {
constexpr double AT_TERMINAL = 9;           // metres
constexpr size_t LONGEST_ASKED = 260;       // a slug, a bar and a flag
constexpr double RECHECK = 600, GRAPH_RECHECK = 60;  // seconds
constexpr i64 TRIES = 10;                   // in one minute of the clock
constexpr i64 GUEST_TIME = 7 * 86400;

s_ctf_catalog::Profile profile_of(const Standing& s) { return {s.points, std::ssize(s.solved), s.claimed, s.display_name}; }
}  // namespace

Academy::Academy(Main& m) : main(m), standings(m.services.need<Standings>()), platform(m.data.folder()) {
  main.calls.on<c_ctf>([this](Peer from, const c_ctf& m) { if (Player* p = main.player(from); p && !p->account.empty()) hear(*p, m); });
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(120, [this] { recheck(); });
  main.services.need<Powers>().looks.add([this](Player& p) {
    double& at = p.pockets.of<Visit>().graph_at;
    if (!platform.on() || main.clock - at <= GRAPH_RECHECK) return;
    at = main.clock;
    refresh(p);
  });
}

std::string Academy::place_of(const Player& p) const {
  const vec3 at = p.position();
  const bool district = district::contains(at.x, at.z) || district::on_bridge(at.x, at.z) || district::in_void(at.x, at.z);
  return district ? "terminal" : regions::region_of(main.world.ground, at);
}
bool Academy::at_holo(const Player& p) const { return open_day && open_day->at_holo(p.position()); }
i64 Academy::signal_at(const Player& p) const {
  const vec3 at = p.position();
  return district::contains(at.x, at.z) || at_holo(p) || place_of(p) == "cyber" ? AWAY_TIER : 1;
}
bool Academy::Visit::reaches(const std::string& slug, i64 signal) const {
  const auto needs = reach.find(slug);
  return !away || (needs != reach.end() && needs->second <= signal);
}

void Academy::hear(Player& p, const c_ctf& m) {
  constexpr std::string_view KNOWN[] = {"open", "refresh", "solve", "link", "unlink", "start"};
  if (!contains(KNOWN, m.what)) return;
  Visit& visit = p.pockets.of<Visit>();
  const bool away = district::near_terminal(p.position(), AT_TERMINAL) < 0;
  if (away && !p.pockets.of<Cards>().pocket && !at_holo(p)) return main.tell(p, "Apropie-te de un terminal al Academiei.");
  visit.away = away;
  if (main.clock - visit.asked_at < GAP) return;
  visit.asked_at = main.clock;
  if (!platform.on()) return main.calls.send(p.id, s_ctf_error{"not_configured"});
  const std::string arg = cut(m.arg, LONGEST_ASKED);
  if (m.what == "solve") solve(p, arg);
  else if (m.what == "link") tasks.run(link(p, arg));
  else if (m.what == "unlink") tasks.run(unlink(p));
  else if (m.what == "start") tasks.run(start(p, cut(trim(arg), 80)));
  else tasks.run(bring_catalogue(p, arg));
}

void Academy::refresh(Player& p) { tasks.run(bring_catalogue(p, "")); }
void Academy::recheck() {
  if (!platform.on()) return;
  for (Player& p : main.players) {
    if (p.account.empty()) continue;
    Visit& visit = p.pockets.of<Visit>();
    if (main.clock - visit.listed_at <= RECHECK) continue;
    visit.listed_at = main.clock;
    return refresh(p);
  }
}

Task<Platform::Answer> Academy::ask(Platform::Operation operation, Map what) {
  const WebAnswer came = co_await platform.ask(operation, what);
  co_return platform.read(operation, came);
}
Task<> Academy::bring_catalogue(Ref<Player> who, std::string branch) {
  const std::string account = who->account;
  const Platform::Answer a = co_await ask(Platform::CATALOGUE, {{"external_account", account}});
  if (!who) co_return;
  const Value& listed = a.said["challenges"];
  if (!a.good || !listed.as<List>()) {  // an odd answer changes nothing
    main.calls.send(who->id, s_ctf_error{a.good ? Platform::why_not(a.status, a.said) : a.why});
    co_return;
  }
  std::vector<Challenge> all = academy::trimmed(listed, platform);
  if (open_day) open_day->pick(all);
  co_await standings.change(account, [said = a.said](Standing& s) { s = academy::rebuilt(std::move(s), said, unix_seconds()); });
  if (!who) co_return;
  Visit& visit = who->pockets.of<Visit>();
  visit.reach = academy::reach_of(listed);
  visit.listed_at = main.clock;
  visit.away = district::near_terminal(who->position(), AT_TERMINAL) < 0;  // also when the server asked by itself: no screen gets slugs out of reach
  const i64 signal = visit.away ? signal_at(*who) : FULL_SIGNAL;
  if (visit.away) academy::mask(all, signal);
  const OpenDay::Spot spot = open_day ? open_day->spot() : OpenDay::Spot();
  main.calls.send(who->id, s_ctf_catalog{
      .challenges = std::move(all),
      .profile = profile_of(standings.of(*who)),
      .branch = branch,
      .away = visit.away,
      .signal = signal,
      .place = place_of(*who),
      .relay = at_holo(*who),
      .spot = spot.slug,
      .spot_n = spot.solvers,
  });
}

std::string Academy::refusal(Visit& visit, const academy::Try& of, double clock, i64 signal) {
  const i64 minute = whole(clock / 60);
  if (visit.tries.minute != minute) visit.tries = {minute, 0};
  if (++visit.tries.count > TRIES) return "rate_limited";
  if (!visit.reaches(of.slug, signal)) return "needs_terminal";
  return academy::is_flag(of.flag) ? "" : "bad_format";
}
void Academy::solve(Player& p, const std::string& arg) {
  const auto of = academy::read_try(arg);
  if (!of) return;
  const i64 signal = signal_at(p);
  const std::string why = refusal(p.pockets.of<Visit>(), *of, main.clock, signal);
  if (why.empty()) return tasks.run(try_flag(p, *of));
  if (why == "needs_terminal") say("CTF %s away: %s refused (the signal here reaches tier <= %d)", p.account, clean(of->slug), signal);
  main.calls.send(p.id, s_ctf_solve{.challenge = of->slug, .code = why});
}

Task<> Academy::try_flag(Ref<Player> who, academy::Try of) {
  const std::string account = who->account, label = who->label;
  const Platform::Answer a = co_await ask(Platform::SOLVE, {{"challenge", of.slug}, {"external_account", account}, {"flag", of.flag}});
  s_ctf_solve told{.challenge = of.slug, .code = a.why};
  if (a.good) {
    told.code.clear();
    told.correct = a.said["correct"].flag();
    told.points = std::max<i64>(0, a.said["points"].whole());
    told.first_blood = a.said["first_blood"].flag();
    told.already_solved = a.said["already_solved"].flag();
  }
  if (who) main.calls.send(who->id, told);
  if (!told.correct || told.already_solved) co_return;
  say("CTF %s solved %s (+%d%s)", account, clean(of.slug), told.points, told.first_blood ? ", first blood" : "");
  const bool of_the_week = open_day && open_day->spot().slug == of.slug;
  if (told.first_blood) main.announce(phrase("Vostrel · %s a rezolvat primul proba %s!", label, of.slug));
  if (told.first_blood || of_the_week)  // also when he has left: the platform says it only once
    co_await standings.change(account, [=](Standing& s) {
      if (told.first_blood && !contains(s.first, of.slug)) s.first.push_back(of.slug);
      if (of_the_week) s.guest_until = unix_seconds() + GUEST_TIME;
    });
  if (!who) co_return;
  if (of_the_week) open_day->solved(*who);
  co_await bring_catalogue(who, "");
}

Task<> Academy::link(Ref<Player> who, std::string typed) {
  const std::string code = academy::link_code(typed), account = who->account;
  if (code.empty()) {
    main.calls.send(who->id, s_ctf_link{.code = "invalid_code"});
    co_return;
  }
  const Platform::Answer a = co_await ask(Platform::LINK, {{"external_account", account}, {"link_code", code}});
  if (!who) co_return;
  const std::string name = cut(a.said["display_name"].text(), 80);
  main.calls.send(who->id, a.good ? s_ctf_link{true, name, std::max<i64>(0, a.said["claimed_solves"].whole())} : s_ctf_link{.code = a.why});
  if (!a.good) co_return;
  say("CTF %s linked to %s", account, clean(name));
  co_await bring_catalogue(who, "");
}
Task<> Academy::unlink(Ref<Player> who) {
  const Platform::Answer a = co_await ask(Platform::UNLINK, {{"external_account", who->account}});
  if (!who) co_return;
  main.calls.send(who->id, s_ctf_unlink{a.good, a.why});
  if (a.good) co_await bring_catalogue(who, "");
}

Task<> Academy::start(Ref<Player> who, std::string slug) {
  if (!who->pockets.of<Visit>().reaches(slug, signal_at(*who))) {
    main.calls.send(who->id, s_ctf_start{slug, "error", {}, "needs_terminal"});
    co_return;
  }
  const Platform::Answer a = co_await ask(Platform::START, {{"challenge", slug}, {"external_account", who->account}});
  if (!who) co_return;
  if (!a.good) {
    main.calls.send(who->id, s_ctf_start{slug, "error", {}, a.why});
    co_return;
  }
  const std::string& url = a.said["url"].text();
  const bool runs = a.status == 200 && a.said["status"].text() == "running";
  main.calls.send(who->id, s_ctf_start{slug, runs ? "running" : "starting", platform.url_ok(url) ? std::optional(url) : std::nullopt});
}
