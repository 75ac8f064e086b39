#include "game/academy/powers/powers.h"
#include "engine/base/clock.h"
#include "engine/base/contains.h"
#include "engine/base/crypto.h"
#include "engine/base/log.h"
#include "engine/base/switches.h"
#include "game/academy/graph/messages.h"
#include "game/door/accounts/accounts.h"
#include "game/door/characters/characters.h"
#include "game/fight/credit/gains.h"
#include "game/fight/effects/blows.h"
#include "game/fight/effects/show.h"
#include "game/fight/fights.h"
#include "game/hub/rounds.h"
#include "game/land/district/place.h"
#include "game/land/places/closed.h"
#include "game/people/player/perks.h"

namespace {
const Switch SWITCH{"--graphdemo --powerlog", "whoever opens his graph has solved challenges; what his powers give is told"};
constexpr double AGAIN = 30;                       // seconds: a fresh solve grows old by itself
constexpr i64 GROUP_EVERY = 120;                   // ticks
constexpr double TERMINAL_REACH = 5;               // metres
constexpr double PIN_STAYS = 900, TRACE_STAYS = 180;  // seconds
constexpr double BESIDE = 0.82;                    // of a terminal's way from the middle: where he lands
constexpr const char *FOLDER = "ctf", *ENDING = ".pw.json";

std::string file_of(std::string_view account) { return phrase("%s/%s%s", FOLDER, account, ENDING); }
bool at_terminal(const Player& p) { return district::near_terminal(p.position(), TERMINAL_REACH) >= 0; }
bool in_district(const Player& p) { return district::contains(p.position().x, p.position().z); }
/// Where his map shows somebody to him: of who is in an expedition or a raid without him, its entrance.
vec2 mark_of(const Fighter& f, const Player& to) {
  const dvec3 at(f.position());
  const Closed in = copy_at(at);
  return in && apart(at, dvec3(to.position())) ? vec2(way_out(f.main.world.ground, in)) : vec2(at.x, at.z);
}
void each_ally(const Player& p, auto f) {
  for (Player& other : p.main.players) if (&other != &p && groups::allied(p, other)) f(other);
}
}  // namespace

Powers::Powers(Main& m) : main(m), standings(m.services.need<Standings>()), realm(m.services.need<Realm>()) {
  Rounds& rounds = main.services.need<Rounds>();
  rounds.owns(tasks);
  rounds.every(GROUP_EVERY, [this] { for (const Player& p : main.players) if (groups::of(p) && has_perk(p, "net1")) show_group(p); });
  main.services.need<Perks>().granted.add([](const Player& p, std::string_view perk) {
    const Own* own = p.pockets.find<Own>();
    return own && contains(own->active, perk);
  });
  main.services.need<Perks>().to_accounts.add([this](std::string_view account, std::string_view perk) { return works(account, perk); });
  main.characters->entered.add(Characters::HELLO, [this](Player& p) { if (!p.account.empty()) tasks.run(follow(*this, {&p})); });
  standings.known.add([this](Player& p) {
    reckon(p, true);
    realm.report("powers", "changed", p.account);
  });
  main.fights->rose.add([this](Player& p) { reckon(p, false); });
  main.fights->player_fell.add(Fights::MEMORY, [this](Player& p, Fighter* by) { fell(p, by); });
  main.calls.on<c_power>([this](Peer from, const c_power& asks) {
    if (Player* p = main.player(from)) if (const std::string text = answer(*p, asks); !text.empty()) main.tell(*p, text);
  });
  main.calls.on<c_graph>([this](Peer from, const c_graph&) { if (Player* p = main.player(from)) tasks.run(open_graph(*this, {p})); });
  realm.on("powers", [this](const Fellow&, const std::string&, const std::string& account) { tasks.run(learn(*this, account)); });
  if (realm.leading()) tasks.run(learn_all(*this));
  main.accounts->deleted.add([this](const std::string& account) {
    main.data.remove(file_of(account));
    chosen.erase(account);
  });
}

// ---- which ones work

Later<PowerChoice> Powers::choice_of(const std::string& account) const {
  return main.workers.run([&files = main.data, file = file_of(account)] {
    PowerChoice choice;
    if (const std::optional<Value> stored = files.read_json(file); stored && from_value(*stored, choice)) choice.more = Unknown(*stored, to_value(choice));
    return choice;
  });
}
Task<> Powers::follow(Powers& of, Ref<Player> p) {
  PowerChoice choice = co_await of.choice_of(p->account);
  if (!p) co_return;
  p->pockets.of<Own>() = {.read = true, .choice = std::move(choice)};
  while (p) {
    of.reckon(*p, false);
    co_await after(AGAIN);
  }
}
void Powers::reckon(Player& p, bool tells) {
  Own& own = p.pockets.of<Own>();
  if (!own.read) return;
  own.levels = graph::levels(standings.of(p), unix_seconds());
  if (!own.choice.eq.empty() && own.choice.level != p.level) {
    own.choice.level = p.level;
    tasks.run(keep(*this, p.account, own.choice));
  }
  const auto before = std::exchange(own.active, powers::working(own.choice, own.levels, p.level));
  if (before == own.active) return;
  if (const auto kept = chosen.find(p.account); kept != chosen.end()) kept->second.active = own.active;
  if (main.args.has("--powerlog")) say("CTF %s powers %s -> %s", p.account, to_json(to_value(before)), to_json(to_value(own.active)));
  main.calls.send(p.id, s_powers{own.active});
  if (!tells) return;
  for (const std::string& power : before) {
    if (contains(own.active, power) || !contains(own.choice.eq, power)) continue;
    const graph::Power& off = *graph::power(power);
    say("CTF %s power off %s (fewer solved than its level asks)", p.account, power);
    main.mention(p, phrase("Graful Academiei: %s s-a oprit. Ramura %s are probe noi: rezolvă-le și puterea pornește din nou.",
                           off.name, graph::BRANCHES[off.branch].name));
  }
}

Task<> Powers::keep(Powers& of, std::string account, PowerChoice choice) {
  Value now = to_value(choice);
  choice.more.put_back(now);
  co_await of.main.data.keep(file_of(account), to_json(now, true));
  of.realm.report("powers", "changed", account);
}
Task<> Powers::learn(Powers& of, std::string account) {
  Kept kept{.choice = co_await of.choice_of(account)};
  if (kept.choice.eq.empty()) {
    of.chosen.erase(account);
    co_return;
  }
  if (std::optional<Standing> s = co_await of.standings.read(account)) kept.standing = std::move(*s);
  of.chosen[account] = std::move(kept);
}
Task<> Powers::learn_all(Powers& of) {
  const std::vector<std::string> files = co_await of.main.workers.run([&data = of.main.data] { return data.list(FOLDER); });
  for (const std::string& file : files) if (file.ends_with(ENDING)) co_await learn(of, file.substr(0, file.size() - std::string_view(ENDING).size()));
}
bool Powers::works(std::string_view account, std::string_view power) {
  const auto found = graph::power(power) ? chosen.find(account) : chosen.end();
  if (found == chosen.end()) return false;
  Kept& kept = found->second;
  if (const i64 now = unix_seconds(); now - kept.reckoned >= i64(AGAIN)) {
    kept.reckoned = now;
    kept.active = powers::working(kept.choice, graph::levels(kept.standing, now), kept.choice.level.value_or(powers::LEVEL));
  }
  return contains(kept.active, power);
}
bool Powers::free_hint(Player& p) {
  PowerChoice& choice = p.pockets.of<Own>().choice;
  const std::string today = date_text(local_date(unix_seconds())).substr(0, 10);
  if (!has_perk(p, "crypto2") || choice.hint_day == today) return false;
  choice.hint_day = today;
  tasks.run(keep(*this, p.account, choice));
  return true;
}

// ---- what he asks

std::string Powers::answer(Player& p, const c_power& asks) {
  if (!p.pockets.of<Own>().read) return {};
  if (asks.what == "eq" || asks.what == "uneq") return choose(p, asks);
  if (asks.what == "jump" && has_perk(p, "net3")) return jump(p);
  if (asks.what == "pin" && has_perk(p, "net2")) share_pin(p, asks.arg);
  if (asks.what == "hits" && has_perk(p, "for2")) {
    const auto known = p.wounds->kinds.find(asks.arg);
    const auto [damage, blows] = known == p.wounds->kinds.end() ? std::pair<i64, i64>() : known->second;
    main.calls.send(p.id, s_power_hits{asks.arg, damage / std::max<i64>(1, blows), blows});
  }
  return {};
}
std::string Powers::choose(Player& p, const c_power& asks) {
  Own& own = p.pockets.of<Own>();
  const auto before = own.choice.eq;
  std::string why_not = powers::choose(own.choice.eq, asks.what, asks.arg, own.levels, at_terminal(p));
  if (own.choice.eq == before) return why_not;
  own.choice.level = p.level;
  tasks.run(keep(*this, p.account, own.choice));
  reckon(p, false);
  show_graph(p);
  return {};
}
std::string Powers::jump(Player& p) {
  PowerChoice& choice = p.pockets.of<Own>().choice;
  const i64 now = unix_seconds();
  if (std::string why_not = powers::no_jump(now, choice.jump, in_district(p), !p.alive(), main.clock - p.hurt_at); !why_not.empty()) return why_not;
  choice.jump = now;
  tasks.run(keep(*this, p.account, choice));
  show(main, Summoned{p.position()});
  p.put(vec3(district::world(BESIDE * district::terminal_at(int(main.chance.whole(0, district::TERMINALS - 1))), district::FLOOR_Y + 0.3)));
  show(main, Summoned{p.position()});
  show_graph(p);
  return "Salt de rețea: piața Academiei.";
}
void Powers::share_pin(const Player& p, std::string_view text) {
  const std::optional<vec2> at = powers::pin_at(text);
  each_ally(p, [&](const Player& other) { main.calls.send(other.id, s_power_mark{"pin:" + p.label, at.value_or(vec2(0)), p.label, at ? PIN_STAYS : 0}); });
}

// ---- what his screen is told

void Powers::show_group(const Player& p) const {
  s_power_group m;
  each_ally(p, [&](const Player& other) { m.members.push_back({other.label, mark_of(other, p)}); });
  if (!m.members.empty()) main.calls.send(p.id, m);
}
void Powers::fell(Player& p, const Fighter* by) {
  if (has_perk(p, "for1")) {
    s_power_report report = powers::report(p.wounds->log, main.clock);
    report.life = std::max<i64>(1, p.max_hp);
    if (!report.rows.empty()) main.calls.send(p.id, report);
  }
  p.wounds->log.clear();
  if (by && !by->title().empty() && has_perk(p, "for3")) main.calls.send(p.id, s_power_mark{"killer", mark_of(*by, p), by->title(), TRACE_STAYS});
}
Task<> Powers::open_graph(Powers& of, Ref<Player> p) {
  while (p && !p->pockets.of<Own>().read) co_await next_step();
  if (!p) co_return;
  if (of.main.args.has("--graphdemo") && of.standings.of(*p).solved.empty()) {
    p->pockets.of<Own>().choice.eq = {"for1"};
    co_await of.standings.change(p->account, [](Standing& s) {
      s = graph::demo(unix_seconds());
      s.nodes = graph::earned(s);  // nothing of it is news
    });
  }
  if (!p) co_return;
  of.show_graph(*p);
  of.looks(*p);
}
void Powers::show_graph(const Player& p) const {
  const Standing& standing = standings.of(p);
  const Own* own = p.pockets.find<Own>();
  const std::string sum = sha256(p.account);
  s_graph m{
      .state = graph::latch(graph::eval(standing), standing.nodes),
      .points = standing.points,
      .rank = academy::rank_of(standing).name,
      .who = hex(sum.data(), 6),
  };
  m.pw = {.levels = graph::levels(standing, unix_seconds()), .at_term = at_terminal(p), .lv_ok = p.level >= powers::LEVEL, .in_d77 = in_district(p)};
  if (own) {
    m.pw.active = own->active;
    m.pw.chosen = own->choice.eq;
    m.pw.jump_left = std::clamp<i64>(own->choice.jump + powers::JUMP_EVERY - unix_seconds(), 0, powers::JUMP_EVERY);
  }
  main.calls.send(p.id, m);
}
