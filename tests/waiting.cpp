// What vanishes, what waits, and what lives on by itself.
#include <gtest/gtest.h>
#include <fstream>
#include <stdexcept>
#include "engine/base/joined.h"
#include "engine/base/log.h"
#include "engine/base/programs.h"
#include "engine/base/roster.h"
#include "engine/base/turns.h"
#include "engine/base/workers.h"
#include "engine/files/store.h"
#include "support/folder.h"

namespace {
struct Body {
  int n;
  std::string log{};
  Anchor anchor;
  Tasks tasks;
  explicit Body(int n) : n(n) {}

  struct Hidden {  // what a task did is undone however it ends
    Ref<Body> who;
    ~Hidden() { if (Body* b = who) b->log += 'u'; }
  };
  Task<int> twice(int x) { co_await after(1); co_return 2 * x; }
  Task<int> fails() { co_await next_step(); throw std::runtime_error("no"); }
  Task<> work() {
    Hidden hidden{*this};
    log += std::to_string(co_await twice(21));
    try { co_await fails(); } catch (const std::exception& e) { log += e.what(); }
    for (;;) { co_await after(0.5); log += '.'; }
  }
  Task<> breaks() { co_await next_step(); throw std::runtime_error("broken"); }
  Task<> ends_all() { co_await next_step(); tasks.clear(); log += 'c'; co_await next_step(); log += 'x'; }
};
}  // namespace

TEST(Refs, AreEmptyOnceTheThingIsGone) {
  Roster<Body> all;
  Body& a = all.join(std::make_unique<Body>(1));
  all.join(std::make_unique<Body>(2));
  Ref<Body> to_a = a, same = a, none;
  std::string seen;
  for (Body& b : all) {  // a death during the walk, a birth, too
    seen += std::to_string(b.n);
    if (b.n == 1) { all.let_go(a); all.join(std::make_unique<Body>(3)); }
  }
  EXPECT_EQ(seen, "12");
  EXPECT_FALSE(to_a);
  EXPECT_EQ(to_a, same);
  EXPECT_FALSE(to_a == none);
  EXPECT_FALSE(Ref<Body>(a));  // nobody can remember it anew
  EXPECT_EQ(all.size(), 2u);
  all.end_turn();
  EXPECT_EQ(all.size(), 2u);
}

TEST(Tasks, GoOnWithTheirOwnerAndEndWithHim) {
  Body keeper(0);
  std::string log;
  {
    Body b(1);
    b.tasks.run(b.work());
    for (int i = 0; i < 9; ++i) b.tasks.step(0.25);  // 42 at 1.0, the failure at 1.25, dots from 1.75 on
    EXPECT_EQ(b.log, "42no..");
    b.tasks.run(b.breaks());
    std::string heard;
    LogListener listen([&](std::string_view line, bool) { heard = line; });
    b.tasks.step(0.25);
    EXPECT_EQ(heard, "ERROR a waiting function ended: broken");
    EXPECT_EQ(b.tasks.size(), 1u);
    b.tasks.run(b.ends_all());
    b.tasks.step(0.1);
    b.tasks.step(1);
    EXPECT_EQ(b.log.substr(b.log.size() - 2), "cu");
    EXPECT_EQ(b.tasks.size(), 0u);
  }
  Workers workers(1);
  struct Owner { Tasks tasks; double got = 0; Task<> ask(Workers* w) = delete; Task<> ask(Later<double> l) { got = co_await l; } } o;
  o.tasks.run(o.ask(workers.run([] { return 0.5; })));
  for (int i = 0; i < 2000 && !o.got; ++i) { o.tasks.step(0.01); std::this_thread::sleep_for(std::chrono::milliseconds(1)); }
  EXPECT_EQ(o.got, 0.5);
}

TEST(Turns, ComeInOrderAndPassOverWhoEnded) {
  struct Asker {
    Turns& turns;
    std::string& seen;
    char name;
    Tasks tasks{};
    Task<> work() {
      const auto mine = co_await turns.turn();
      seen += name;
      co_await after(1);
      seen += name;
    }
  };
  Turns turns;
  std::string seen;
  Asker a{turns, seen, 'a'}, b{turns, seen, 'b'}, c{turns, seen, 'c'}, d{turns, seen, 'd'};
  for (Asker* one : {&a, &b, &c, &d}) one->tasks.run(one->work());
  b.tasks.clear();  // while he waits
  for (int i = 0; i < 20; ++i) {
    if (seen == "aac") c.tasks.clear();  // while it is his
    for (Asker* one : {&d, &c, &a}) one->tasks.step(0.3);
  }
  EXPECT_EQ(seen, "aacdd");
}

TEST(Workers, AFailureReachesWhoAwaitsIt) {
  struct Owner {
    Tasks tasks;
    std::string heard;
    Task<> ask(Later<int> answer) {
      try { heard = std::to_string(co_await answer); } catch (const std::exception& e) { heard = e.what(); }
    }
  } owner;
  std::string logged;
  LogListener listen([&](std::string_view line, bool) { logged = line; });
  Workers workers(1);
  const auto answer = [&](std::function<int()> job) {
    owner.heard.clear();
    owner.tasks.run(owner.ask(workers.run(std::move(job))));
    for (int i = 0; i < 2000 && owner.heard.empty(); ++i) { owner.tasks.step(0.01); std::this_thread::sleep_for(std::chrono::milliseconds(1)); }
    return owner.heard;
  };
  EXPECT_EQ(answer([]() -> int { throw std::runtime_error("no memory"); }), "no memory");
  EXPECT_EQ(logged, "ERROR a job on another thread failed: no memory");
  EXPECT_EQ(answer([] { return 7; }), "7");  // the thread works on
}

TEST(Joined, WhoJoinsDuringACallWaitsForItsEnd) {
  Joined<std::function<bool(int)>> list;
  std::string seen;
  const auto row = [&](char name, bool answer = false) { return [&seen, name, answer](int) { seen += name; return answer; }; };
  list.add(5, [&, big = std::string(100, 'x')](int depth) {
    seen += '(';
    for (int i = 0; i < 20; ++i) list.add(i < 10 ? 9 : 1, row(i < 10 ? 'z' : 'a'));  // the rows would move
    if (depth) list(depth - 1);
    seen += big.size() == 100 ? ')' : '?';
    if (!depth) throw std::runtime_error("over");
    return false;
  });
  list.add(6, row('m', true));
  EXPECT_THROW(list(1), std::runtime_error);
  EXPECT_EQ(seen, "(()");
  EXPECT_EQ(list.size(), 42u);
  seen.clear();
  EXPECT_THROW(list.first(0), std::runtime_error);
  EXPECT_EQ(seen, std::string(20, 'a') + "()");
}

TEST(Programs, LiveOnByThemselves) {
  const Folder folder;
  const auto log = folder.path / "log";
  std::ofstream(log) << "before\n";
  const i64 number = start_program("/bin/sh", {"-c", "echo \"$1\"; ls /proc/self/fd | wc -l >&2; read x; sleep 0.3", "sh", "two words"}, log);
  ASSERT_GT(number, 0);
  EXPECT_TRUE(still_runs(number));
  for (int i = 0; i < 2000 && still_runs(number); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_FALSE(still_runs(number));
  EXPECT_EQ(read_file(log).text, "before\ntwo words\n4\n");  // input, output, errors, and the one that lists them
  EXPECT_EQ(start_program("/no/such/program", {}, log), 0);
  EXPECT_FALSE(still_runs(0));
  EXPECT_TRUE(std::filesystem::exists(own_program()));
}
