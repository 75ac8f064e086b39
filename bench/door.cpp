// What the door bears: many links from one machine that all want something in the same moment.   bench_door [links [accounts]]
#include <cstdio>
#include <deque>
#include "clocks.h"
#include "engine/base/clock.h"
#include "engine/base/loop.h"
#include "engine/net/link.h"
#include "game/door/accounts/accounts.h"
#include "game/door/door.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "../tests/support/version.h"
#include "people.h"

namespace {
constexpr const char* PASSWORD = "parola1";
constexpr double PATIENCE = 30;  // seconds
std::string name_of(i64 number) { return "om" + std::to_string(number); }

/// One screen without a picture, which notes when it got its first answer.
struct Caller {
  std::unique_ptr<Link> link;
  Calls calls{TO_SCREEN};
  bool linked = false, lost = false, remembers = false;
  double answered = 0;
  std::string answer;

  Caller(int port, const std::string& certificate) {
    Link::Failure failure;
    link = Link::join({"127.0.0.1", port, certificate, true}, failure);
    calls.through(link.get());
    calls.on<s_login>([this](Peer, const s_login& m) { hears(m.ok ? "in" : m.why); });
    calls.on<s_chars>([this](Peer, const s_chars&) {
      if (remembers) calls.send(SERVER, c_remember{});
      else hears("places");
    });
    calls.on<s_token>([this](Peer, const s_token&) { hears("ticket"); });
  }
  void hears(const std::string& what) {
    if (answer.empty()) answered = seconds_now();
    answer = what;
  }
  void turn() {
    for (Peers::Event e; link->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind == Peers::Event::CAME) linked = true;
      if (e.kind == Peers::Event::LEFT) lost = true;
    }
    calls.flush();
    link->turn();
  }
};
using Callers = std::deque<Caller>;

/// Goes on until all have what they want; false when somebody loses patience.
template <class F> bool until(Callers& all, F has) {
  for (const double begin = seconds_now(); seconds_now() - begin < PATIENCE;) {
    bool every = true;
    for (Caller& c : all) {
      c.turn();
      every = every && has(c);
    }
    if (every) return true;
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  return false;
}
void print(const char* what, const Callers& all, double begin) {
  std::vector<double> times;
  std::map<std::string, int> answers;
  for (const Caller& c : all) {
    if (c.answer.empty()) continue;
    times.push_back(c.answered - begin);
    ++answers[c.answer];
  }
  std::sort(times.begin(), times.end());
  std::printf("%s: %d of %d answered", what, int(times.size()), int(all.size()));
  if (!times.empty()) std::printf(", half of them within %.2f s, the last after %.2f s", times[times.size() / 2], times.back());
  for (const auto& [answer, count] : answers) std::printf("; %d heard \"%s\"", count, answer.c_str());
  std::puts("");
}

/// A book with so many accounts, each with three tickets, as a server finds it when it starts.
void write_accounts(const std::filesystem::path& folder, i64 count) {
  Account a = account_with(PASSWORD);
  a.tokens.emplace(3, Account::Ticket{a.hash, "", "2026-01-01 12:00:00"});
  Map book;
  for (i64 i = 0; i < count; ++i) {
    a.name = name_of(i);
    a.email = a.name + "@sat.ro";
    book.add(a.name, to_value(a));
  }
  write_whole(folder / "accounts.json", to_json(book, true));
}

void call(int port, const std::string& certificate, int links, i64 accounts) {
  const auto all_say = [&](const char* what, auto say) {
    Callers all;
    for (int i = 0; i < links; ++i) all.emplace_back(port, certificate);
    if (!until(all, [](Caller& c) { return c.linked; })) std::puts("not everybody was linked");
    const double begin = seconds_now();
    for (int i = 0; i < links; ++i) say(all[size_t(i)], i);
    until(all, [](Caller& c) { return !c.answer.empty(); });
    print(what, all, begin);
    for (Caller& c : all) c.link->drop(SERVER);
    until(all, [](Caller& c) { return c.lost; });
  };
  all_say("sign-ups", [&](Caller& c, int i) {
    c.calls.send(SERVER, c_consent{TERMS_VERSION});
    c.calls.send(SERVER, c_login{name_of(accounts + i), PASSWORD, true, OWN_VERSION, name_of(accounts + i) + "@sat.ro"});
  });
  all_say("logins", [](Caller& c, int i) { c.calls.send(SERVER, c_login{name_of(i), PASSWORD, false, OWN_VERSION}); });
  all_say("logins to be remembered", [](Caller& c, int i) {
    c.remembers = true;
    c.calls.send(SERVER, c_login{name_of(i), PASSWORD, false, OWN_VERSION});
  });
  all_say("wrong passwords for one account", [](Caller& c, int) { c.calls.send(SERVER, c_login{"om1", "ghici", false, OWN_VERSION}); });

  Callers silent, person;
  for (size_t i = 0; i < Door::PLACES + 50; ++i) {
    silent.emplace_back(port, certificate);
    for (Caller& c : silent) c.turn();
  }
  until(silent, [](Caller& c) { return c.linked || c.lost; });
  const double begin = seconds_now();
  person.emplace_back(port, certificate);
  until(person, [](Caller& c) { return c.linked || c.lost; });
  person[0].calls.send(SERVER, c_login{"om2", PASSWORD, false, OWN_VERSION});
  until(person, [](Caller& c) { return !c.answer.empty(); });
  print("one person, while 300 links say nothing", person, begin);
}
}  // namespace

int main(int count, char** args) {
  const int links = count > 1 ? std::atoi(args[1]) : 200;
  const i64 accounts = count > 2 ? std::atoi(args[2]) : 50000;
  const Identity identity = make_identity({"door", "Us", "RO", "20260101000000", "20460101000000"});
  char folder[] = "/tmp/ulmaro-door-XXXXXX";
  write_accounts(mkdtemp(folder), accounts);
  Main main(Arguments{"--server"}, folder);
  main.build();
  Link::Failure failure;
  auto made = Link::serve({0, [&] { return identity; }, Door::PLACES, "127.0.0.1"}, failure);
  if (!made) return std::puts("no port"), 1;
  const int port = made->port();
  main.serve(std::move(made));

  std::atomic<bool> over = false;
  std::thread callers([&] {
    call(port, identity.certificate, links, accounts);
    over = true;
  });
  double longest = 0, most_work = 0;  // milliseconds of a step on the wall's clock, and of this thread's work in it
  const auto measured = [&](auto what) {
    const double begin = milliseconds(CLOCK_MONOTONIC), work = milliseconds(CLOCK_THREAD_CPUTIME_ID);
    what();
    longest = std::max(longest, milliseconds(CLOCK_MONOTONIC) - begin);
    most_work = std::max(most_work, milliseconds(CLOCK_THREAD_CPUTIME_ID) - work);
  };
  Loop loop;
  loop.sleeps = true;
  loop.deliver = [&] {
    measured([&] { main.deliver(); });
    if (over) loop.stop();
  };
  loop.step = [&](double dt) { measured([&] { main.step(dt); }); };
  loop.frame = [&](double dt) { main.frame(dt); };
  loop.run();
  callers.join();
  std::printf("the server's longest step: %.0f ms, of which it worked %.0f ms at most\n", longest, most_work);
  main.stop();
  std::filesystem::remove_all(folder);
}
