#include "game/hub/regions/leader.h"
#include <set>
#include "engine/base/log.h"
#include "engine/base/programs.h"
#include "game/door/characters/characters.h"
#include "game/door/door.h"
#include "game/hub/main.h"
#include "game/hub/regions/resume.h"
#include "game/hub/regions/spine.h"
#include "game/people/player/player.h"
#include "game/things/rewards/rewards.h"

namespace {
constexpr double LOOK_EVERY = 10;   // seconds between two looks after the children
constexpr double PATIENCE = 3;      // seconds for a ticket that is on its way itself
constexpr double COMEBACK = 60;     // seconds in which the screen of who fell out of a program finds back
constexpr double ALL_BACK = 30;     // seconds after which no program that ran before is expected any more
constexpr i64 FILL = 60;            // players on a region's first channel before another gets any

/// With the place where he plays; none while he is on his way.
Fellow placed(Fellow who, const std::string& program) {
  who.land = program.empty() ? "" : regions::land_name(program);
  who.channel = program.empty() ? 0 : regions::chan_of(program);
  return who;
}
}  // namespace

Leader::Leader(Main& main, const Spine& s, std::unique_ptr<Lines> l) : LineEnd(main, TO_SERVER), spine(s) {
  lines = std::move(l);
  for (const std::string& program : spine.channels.programs())
    if (program != regions::MAIN) children[program].older = FolderLock(main.data.folder() / regions::lock_file(program)).taken();
  main.characters->entered.add(Characters::FIRST, [this](Player& p) { came_here(p); });

  calls.on<r_hello>([this](Peer from, const r_hello& m) { hello(from, m); });
  const auto known = [this](auto act) {  // whoever hasn't said hello isn't heard
    return [this, act](Peer from, const auto& m) {
      if (const std::string program = program_of(from); !program.empty()) act(program, m);
    };
  };
  calls.on<r_in>(known([this](const std::string& program, const r_in& m) { arrived(program, m.who); }));
  calls.on<r_out>(known([this](const std::string& program, const r_out& m) {
    const auto g = ghosts.find(m.key);
    if (g == ghosts.end() || g->second.program != program) return;
    say("SPINE %s left the game from %s", m.key, program);
    out(m.key);
  }));
  calls.on<r_unpaid>(known([this](const std::string&, const r_unpaid& m) { pay_later(m.key, m.kreds); }));
  calls.on<r_away>(known([this](const std::string& program, const r_away& m) {
    if (const auto g = ghosts.find(m.key); g != ghosts.end() && g->second.program == program) g->second.away = true;
  }));
  calls.on<r_missed>(known([this](const std::string& program, const r_missed& m) {
    if (const auto g = ghosts.find(m.key); g != ghosts.end() && (g->second.away || g->second.program != program)) send(m);
  }));
  calls.on<r_hop>(known([this](const std::string&, const r_hop& m) { let_go(m.ticket); }));
  calls.on<r_claim>(known([this](const std::string& program, const r_claim& m) { tasks.run(answer(program, m.token)); }));
  calls.on<r_ask>(known([this](const std::string& program, const r_ask& m) {
    send_to(program, r_heard{});
    if (const auto g = ghosts.find(m.who.key); g != ghosts.end() && g->second.program == program) g->second.who = placed(m.who, program);
    tasks.run(answer(m));
  }));
  calls.on<r_question>(known([this](const std::string& program, const r_question& m) {
    send_to(program, r_heard{});
    tasks.run(answer(program, m));
  }));
  calls.on<r_all_up>(known([this](const std::string& program, const r_all& m) {
    send_to(program, r_heard{});
    tasks.run(tell_all(m, program));
  }));
  calls.on<r_to_up>(known([this](const std::string& program, const r_to& m) {
    send_to(program, r_heard{});
    tasks.run(tell(m));
  }));
  calls.on<r_pay_up>(known([this](const std::string& program, const r_pay& m) {
    send_to(program, r_heard{});
    tasks.run(pay(m));
  }));
}

void Leader::step(double dt) {
  hear();
  tasks.step(dt);
  look_in -= dt;
  if (look_in <= 0) {
    look_in = LOOK_EVERY;
    write_off();
    look_after_children();
  }
  count_in -= dt;
  if (count_in <= 0) {
    count_in = 1;
    count_seats();
  }
  calls.flush();
}

// ---- the other programs

std::string Leader::program_of(Peer peer) const {
  for (const auto& [program, link] : links) if (link == peer) return program;
  return {};
}
bool Leader::up(const std::string& program) const { return program == regions::MAIN || links.count(program); }

void Leader::hello(Peer from, const r_hello& m) {
  const auto child = children.find(m.program);
  if (child == children.end()) return lines->drop(from);
  child->second.older = false;
  if (const auto before = links.find(m.program); before != links.end()) lines->drop(before->second);
  links[m.program] = from;
  say("SPINE the %s program is here", m.program);
  tell_programs();
  main.services.need<Realm>().each_book([&](const std::string& book, const Value& text) { calls.send(from, r_copy{book, text}); });

  std::set<std::string> left;  // while it had no line to us, or fell
  for (const auto& [key, g] : ghosts) if (g.program == m.program) left.insert(key);
  for (const Fellow& who : m.people) left.erase(who.key);
  for (const std::string& key : left) out(key, true);
  for (const Fellow& who : m.people) arrived(m.program, who);
}
void Leader::left(Peer peer) {
  const std::string program = program_of(peer);
  if (program.empty()) return;
  say("SPINE lost the %s program", program);
  links.erase(program);
  tell_programs();
  look_in = std::min(look_in, 0.1);  // has it ended? Its players stay with it until then
}
void Leader::tell_programs() {
  r_programs m{{}, main.clock + main.day_shift};
  for (const auto& [program, peer] : links) m.up.push_back(program);
  send_others(m);
  send_others(r_full{full});
}
void Leader::count_seats() {
  std::vector<std::string> now;
  for (const std::string& program : spine.channels.programs()) if (count(program) >= Door::SEATS) now.push_back(program);
  if (now == full) return;
  full = std::move(now);
  send_others(r_full{full});
}
void Leader::ending() {
  send_others(r_stop{});
  calls.flush();
}

bool Leader::runs(const std::string& program) const {
  const i64 number = children.at(program).number;
  return number ? still_runs(number) : FolderLock(main.data.folder() / regions::lock_file(program)).taken();
}
bool Leader::knows_all() const {
  return main.clock > ALL_BACK || std::none_of(children.begin(), children.end(), [this](const auto& c) { return c.second.older && runs(c.first); });
}
void Leader::look_after_children() {
  if (main.services.need<Realm>().ends) return;
  for (const auto& [program, child] : children) if (child.older) look_in = 1;  // it may be ending, and is awaited
  for (const std::string& program : spine.channels.programs()) {
    if (program == regions::MAIN || runs(program)) continue;
    std::vector<std::string> fallen;
    for (const auto& [key, g] : ghosts) if (g.program == program) fallen.push_back(key);
    for (const std::string& key : fallen) out(key, true);
    if (const i64 number = children[program].number; number > 0) say("SPINE the %s program (pid %d) is gone: starting it again", program, number);
    start(program);
  }
}
void Leader::start(const std::string& program) {
  const std::filesystem::path data = std::filesystem::absolute(main.data.folder()).lexically_normal();
  const i64 port = spine.port_of(program);
  const Arguments& own = main.args;
  std::vector<std::string> arguments{
      "--server",
      "--region=" + program,
      phrase("--port=%d", port),
      phrase("--hubport=%d", spine.port_of(regions::MAIN)),
      "--data=" + data.string(),
  };
  const std::string more = own.text("--rargs=");
  for (const std::string_view one : split(more, ' ')) if (!one.empty()) arguments.emplace_back(one);
  for (const char* flag : {"--prof", "--web"}) if (own.has(flag)) arguments.push_back(flag);
  arguments.push_back("--chans=" + spine.channels.text());
  std::filesystem::path log = data.parent_path() / phrase("server_%s_%d.log", program, port);
  if (const std::string folder = own.text("--log="); !folder.empty()) {  // where each line is deleted in time
    arguments.push_back("--log=" + folder + "/" + program);
    log = "/dev/null";
  }
  Child& child = children[program];
  child = {start_program(own_program(), arguments, log)};
  say("SPINE started the %s program, pid %d, UDP %d", program, child.number, port);
}

// ---- who is where

std::string Leader::land() const { return regions::land_name(regions::MAIN); }
bool Leader::plays(const std::string& account) const {
  const auto g = ghosts.lower_bound(account + "#");  // keys are accounts with the place behind
  return g != ghosts.end() && g->second.who.account == account && g->second.program != regions::MAIN;
}
void Leader::each(const std::function<void(const Fellow&)>& f) const { for (const auto& [key, g] : ghosts) f(g.who); }
i64 Leader::count(const std::string& program) const {
  if (program == regions::MAIN) return main.people();
  return std::count_if(ghosts.begin(), ghosts.end(), [&](const auto& g) { return g.second.program == program; });
}
i64 Leader::pick_channel(const std::string& region) const {
  const i64 first = count(region);
  i64 choice = 1, least = first;
  for (i64 c = 2; c <= spine.channels[region]; ++c) {
    const std::string program = regions::prog(region, c);
    const i64 there = count(program);
    if (first < FILL || !up(program) || there >= least) continue;
    choice = c;
    least = there;
  }
  return choice;
}

void Leader::arrived(const std::string& program, const Fellow& who) {
  const auto g = ghosts.find(who.key);
  const bool expected = g != ghosts.end() && (g->second.program.empty() || g->second.program == program);
  if (main.door->is_here(who.account) || (!expected && plays(who.account))) {
    say("SPINE %s plays elsewhere: not in %s", who.label, program);
    return send_to(program, r_expel{who.key});
  }
  std::erase_if(tickets, [&](const auto& t) { return t.second.ticket.key() == who.key; });
  Ghost& here = ghosts[who.key];
  for (const r_to& m : here.waiting) send_to(program, m);
  here = {placed(who, program), program};
  say("SPINE %s is in %s", who.label, program);
}
void Leader::came_here(const Player& p) {
  const std::string key = Realm::key(p);
  last.erase(key);
  if (const auto g = ghosts.extract(key)) for (const r_to& m : g.mapped().waiting) to_screen(m);
}
void Leader::out(const std::string& key, bool fell) {
  const auto g = ghosts.extract(key);
  if (!g) return;
  if (const auto l = last.find(key); l != last.end()) {
    l->second.until = main.clock + COMEBACK;
    l->second.waiting = std::move(g.mapped().waiting);
  }
  Realm& realm = main.services.need<Realm>();
  if (fell) realm.misses(g.mapped().who, COMEBACK);
  else realm.leaves(g.mapped().who);
}

// ---- tickets

void Leader::sets_out(const Fellow& who) { ghosts[who.key] = {placed(who, ""), "", true}; }
void Leader::let_go(const Ticket& t) {
  Ghost& g = ghosts[t.key()];
  g.program.clear();
  g.away = true;
  g.who = placed(g.who.key.empty() ? fellow_of(t) : g.who, "");
  tickets[t.token] = {t, main.clock + TICKET_LIFE};
}
void Leader::write_off() {
  std::erase_if(last, [this](const auto& l) { return l.second.until < main.clock; });
  std::vector<std::string> late;
  std::erase_if(tickets, [&](const auto& t) {
    if (t.second.until >= main.clock) return false;
    late.push_back(t.second.ticket.key());
    return true;
  });
  for (const std::string& key : late) {
    const auto g = ghosts.find(key);
    if (g == ghosts.end() || !g->second.program.empty()) continue;
    say("SPINE %s never arrived: written off", key);
    out(key);
  }
}
void Leader::forget(const std::string& account) {
  std::erase_if(last, [&](const auto& l) { return l.second.ticket.acc == account; });
}

/// What this token is good for now. From then on it is good for nothing, and he counts as there.
std::optional<Ticket> Leader::find(const std::string& token, const std::string& program) {
  std::optional<Ticket> found;
  if (const auto t = tickets.find(token); t != tickets.end() && (t->second.ticket.dest == program || program == regions::MAIN)) {
    found = std::move(t->second.ticket);
    tickets.erase(t);
  } else {
    found = main.services.need<Resume>().take(token, program);
  }
  for (auto l = last.begin(); !found && l != last.end() && program == regions::MAIN; ++l) {
    if (l->second.ticket.token != token || plays(l->second.ticket.acc)) continue;
    found = l->second.ticket;
    found->kind = "back";  // the program that had him has fallen: he comes as his file knows him
  }
  if (!found) return {};
  const std::string key = found->key();
  if (main.door->is_here(found->acc) || (plays(found->acc) && !ghosts.count(key))) {
    found->kind = "busy";
    return found;
  }
  Ghost& coming = ghosts[key];
  if (coming.waiting.empty()) coming.waiting = std::move(last[key].waiting);
  coming = {placed(fellow_of(*found), program), program, true, std::move(coming.waiting)};
  Ticket light = *found;
  light.record.clear();
  last[key] = {std::move(light)};
  return found;
}
Task<std::optional<Ticket>> Leader::take(std::string token, std::string program) {
  for (const double late = main.clock + PATIENCE; main.clock < late;) {
    if (std::optional<Ticket> t = find(token, program)) co_return t;
    co_await after(0.12);
  }
  co_return std::nullopt;
}
Task<std::optional<Ticket>> Leader::claim(std::string token) { co_return co_await take(token, regions::MAIN); }
// Whom it is for may play on a program that isn't linked yet.
Task<> Leader::tell_all(r_all m, std::string from) {
  while (!knows_all()) co_await next_step();
  to_screens(m);
  send_others(m, from);
}
Task<> Leader::tell(r_to m) {
  while (!knows_all()) co_await next_step();
  if (!to_screen(m)) send(m);
}
Task<> Leader::pay(r_pay m) {
  while (!knows_all()) co_await next_step();
  main.services.need<Realm>().pay(m.key, m.kreds);
}
Task<> Leader::answer(r_ask m) {
  while (!knows_all()) co_await next_step();
  main.services.need<Realm>().answer(m.book, m.who, m.what, m.arg);
}
Task<> Leader::answer(std::string program, r_question m) {
  while (!knows_all()) co_await next_step();
  Realm::Reply reply;
  main.services.need<Realm>().reply(m.ask.book, m.ask.who, m.ask.what, m.ask.arg, reply);
  std::optional<Value> answer = co_await reply;
  send_to(program, r_answer{m.number, std::move(answer)});
}
Task<> Leader::answer(std::string program, std::string token) {
  std::optional<Ticket> t = co_await take(token, program);
  if (t && !links.count(program)) out(t->key());
  else send_to(program, r_grant{token, std::move(t)});
}

// ---- for the features that all programs share

void Leader::send(const std::string& key, const Wire& wire, const Bytes& record) {
  send({key, wire.name, wire.mode, record});
}
void Leader::send(const r_to& m) {
  const auto g = ghosts.find(m.key);
  if (g == ghosts.end()) return;
  Ghost& to = g->second;
  if (!to.away && links.count(to.program)) send_to(to.program, m);
  else if (m.mode == RELIABLE) to.waiting.push_back(m);
}
void Leader::send_all(const Wire& wire, const Bytes& record) { send_others(r_all{wire.name, wire.mode, record}); }
void Leader::pay(const std::string& key, i64 kreds) {
  const auto g = ghosts.find(key);
  if (g == ghosts.end()) return;
  if (!g->second.away && links.count(g->second.program)) send_to(g->second.program, r_pay{key, kreds});
  else pay_later(key, kreds);
}
/// This program may fall before he has arrived.
void Leader::pay_later(const std::string& key, i64 kreds) {
  if (kreds <= 0) return;
  main.services.need<Rewards>().give(key.substr(0, key.find('#')), {kreds}, phrase("Cât erai pe drum ai primit %d kreds.", kreds), "",
                                     phrase("Ai primit %d kreds: îi ai la următoarea intrare în joc.", kreds));
}
void Leader::copy(const std::string& book, const Value& text) { send_others(r_copy{book, text}); }
