// What a full server costs: real screens' links, all walking.   bench_crowd [players [seconds]]
// First all of them in one place, then spread over the Valley. Prints the time of the server's turns and what each player is sent.
#include <sys/wait.h>
#include <unistd.h>
#include <cstdio>
#include <csignal>
#include "engine/base/clock.h"
#include "engine/base/loop.h"
#include "engine/net/link.h"
#include "game/door/messages.h"
#include "game/hub/main.h"
#include "game/player/player.h"
#include "game/snapshots/messages.h"
#include "game/snapshots/sender.h"

namespace {
constexpr int THREADS = 4;

/// One screen without a picture: makes an account and walks in circles.
struct Walker {
  std::unique_ptr<Link> link;
  Calls calls{TO_SCREEN};
  int number;
  double next = 0, angle;
  bool in = false;

  Walker(int port, const std::string& certificate, int n) : number(n), angle(n) {
    Link::Failure failure;
    link = Link::join({"127.0.0.1", port, certificate, "crowd"}, failure);
    calls.through(link.get());
    calls.on<s_login>([this](Peer, const s_login& m) {
      in = m.ok;
      if (!m.ok) std::printf("walker %d is not let in: %s\n", number, m.why.c_str());
    });
  }
  void turn(double now) {
    for (Peers::Event e; link->next(e);) {
      if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
      if (e.kind == Peers::Event::LEFT) std::printf("walker %d lost the server\n", number);
      if (e.kind != Peers::Event::CAME) continue;
      const std::string name = "walker" + std::to_string(number);
      calls.send(SERVER, c_consent{TERMS_VERSION});
      calls.send(SERVER, c_login{name, "parola1", true, 0, name + "@crowd.example"});
      calls.flush();
    }
    if (!in || now < next) return;
    next = std::max(next + 1 / 60.0, now - 0.05);
    angle += 0.02;
    calls.send(SERVER, c_input{std::sin(angle), std::cos(angle)});
    calls.flush();
  }
};

void run_walkers(int port, const std::string& certificate, int from, int to, double until) {
  std::vector<std::unique_ptr<Walker>> all;
  for (int i = from; i < to; ++i) all.push_back(std::make_unique<Walker>(port, certificate, i));
  while (seconds_now() < until) {
    for (auto& w : all) w->turn(seconds_now());
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

/// Milliseconds of this thread's own work: what else runs on the machine doesn't count.
double work_ms() {
  timespec t;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &t);
  return double(t.tv_sec) * 1000 + double(t.tv_nsec) / 1e6;
}
struct Times {
  std::vector<double> all;
  std::string text() {
    std::sort(all.begin(), all.end());
    if (all.empty()) return "none";
    return fill("middle %.2f, 99%% %.2f, worst %.2f ms", all[all.size() / 2], all[all.size() * 99 / 100], all.back());
  }
};
}  // namespace

int main(int count, char** args) {
  const int players = count > 1 ? std::atoi(args[1]) : 250;
  const double seconds = count > 2 ? std::atof(args[2]) : 10;
  const Identity identity = make_identity({"crowd", "Us", "RO", "20260101000000", "20460101000000"});
  int ports[2];
  if (pipe(ports)) return 1;
  const pid_t others = fork();
  if (others == 0) {
    int port = 0;
    if (read(ports[0], &port, sizeof port) != sizeof port) return 1;
    const double until = seconds_now() + 2 * seconds + 40;
    std::vector<std::thread> threads;
    for (int t = 0; t < THREADS; ++t) threads.emplace_back(run_walkers, port, identity.certificate, players * t / THREADS, players * (t + 1) / THREADS, until);
    for (std::thread& t : threads) t.join();
    std::_Exit(0);
  }

  char folder[] = "/tmp/ulmaro-crowd-XXXXXX";
  Main main(Arguments{"--server"}, mkdtemp(folder));
  main.build();
  Link::Failure failure;
  auto link = Link::serve({0, [&] { return identity; }, size_t(players), "127.0.0.1"}, failure);
  if (!link) return std::puts("no port"), 1;
  const int port = link->port();
  if (write(ports[1], &port, sizeof port) != sizeof port) return 1;
  main.serve(std::move(link));

  Loop loop;
  loop.sleeps = true;
  Times turns, ticks;
  double begin = 0, ends = 0;
  int phase = -1;
  loop.deliver = [&] { begin = work_ms(); main.deliver(); };
  loop.step = [&](double dt) {
    const double t = work_ms();
    main.step(dt);
    ticks.all.push_back(work_ms() - t);
  };
  loop.frame = [&](double dt) {
    main.frame(dt);
    const double now = seconds_now();
    turns.all.push_back(work_ms() - begin);
    const bool all_in = main.people() >= players;
    if (phase < 0 && (all_in || now > 40)) {
      std::printf("%d players in after %.1f s; turns meanwhile: %s\n", main.people(), now, turns.text().c_str());
      phase = 0, ends = now + seconds, turns = {}, ticks = {};
      main.snapshots->net_z = 0;
      for (Player& p : main.players) p.put({float(main.chance.real(-8, 8)), 1, float(main.chance.real(4, 18))});
    } else if (phase >= 0 && now > ends) {
      const double z = double(main.snapshots->net_z);
      std::printf("%s: turns %s; ticks %s\n  %.1f kB a second for each of %d players (since the last status line)\n", phase ? "spread over the Valley" : "all in one place",
                  turns.text().c_str(), ticks.text().c_str(), z / 1000 / std::max(1.0, double(main.tick % 600) / 60) / std::max(1, main.people()), main.people());
      if (++phase == 2) { loop.stop(); return; }
      ends = now + seconds, turns = {}, ticks = {};
      for (Player& p : main.players) p.put(main.world.ground.on_ground({float(main.chance.real(-150, 150)), 0, float(main.chance.real(-150, 150))}, 0.5));
    }
  };
  loop.run();
  kill(others, SIGKILL);
  waitpid(others, nullptr, 0);
  main.stop();
  std::filesystem::remove_all(folder);
}
