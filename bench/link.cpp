// What the link costs a server.   bench_link [players [seconds [strangers' datagrams a second]]]
// Each player sends 60 inputs and gets 30 snapshots of 1150 bytes a second, and a reliable message goes each way.
#include <arpa/inet.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>
#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <thread>
#include "engine/base/clock.h"
#include "engine/net/link.h"

namespace {
struct Typed { double sent; u32 number; u8 keys[12]; };
template <class T> Bytes bytes_of(const T& t) { Bytes b(sizeof t); std::memcpy(b.data(), &t, sizeof t); return b; }
double wall() { timespec t; clock_gettime(CLOCK_MONOTONIC, &t); return double(t.tv_sec) + double(t.tv_nsec) / 1e9; }  // the same in both programs
void sleep_until(double t) { if (const double s = t - wall(); s > 0) std::this_thread::sleep_for(std::chrono::duration<double>(s)); }

/// Fifty fighters, whose places and facings differ, whose kinds repeat.
Bytes snapshot(u32 tick, size_t player) {
  Bytes all(1150);
  for (size_t i = 0; i < 50; ++i) {
    const auto id = int16_t((i * 37 + player) % 400);
    const double t = tick * 0.03 + id;
    const int16_t f[] = {id, int16_t(9000 * std::sin(t)), int16_t(120 + id % 7), int16_t(9000 * std::cos(t * 0.7)), int16_t(t * 700),
                         int16_t(id % 9), int16_t(tick / 8 + u32(id)), 100, int16_t(id % 3 ? 100 : int(t * 5) % 100)};
    std::memcpy(&all[i * 23], f, sizeof f);
  }
  return all;
}

/// All of them on one thread: some hundred games can't have a core each.
void play(int port, const std::string& certificate, size_t many, double until) {
  struct Player { std::unique_ptr<Link> link; double next = 0; u32 number = 0; };
  std::vector<Player> all(many);
  Link::Failure failure;
  for (Player& p : all) p.link = Link::join({.host = "127.0.0.1", .port = port, .certificate = certificate, .by_hand = true}, failure);
  while (wall() < until) {
    for (Player& p : all) {
      if (wall() < p.next) continue;
      p.link->turn();
      for (Peers::Event e; p.link->next(e);) {
        if (e.kind == Peers::Event::CAME) p.next = wall();
        if (e.kind == Peers::Event::LEFT) std::puts("a player lost the server");
      }
      if (!p.next) continue;
      const Typed t{wall(), ++p.number, {1, 2, 3}};
      p.link->send(SERVER, INPUT, bytes_of(t));
      if (p.number % 60 == 0) p.link->send(SERVER, RELIABLE, bytes_of(t));
      p.link->flush();
      p.link->turn();
      p.next = std::max(p.next + 1 / 60.0, wall() - 0.05);
    }
    std::this_thread::sleep_for(std::chrono::microseconds(500));
  }
}

/// Noise, false data, hellos, and hellos with an invented cookie, from a thousand ports that nobody knows.
void flood(int port, double a_second, double until) {
  std::vector<int> from(1000);
  for (int& s : from) s = socket(AF_INET, SOCK_DGRAM, 0);
  const sockaddr_in to{AF_INET, htons(u16(port)), {htonl(INADDR_LOOPBACK)}, {}};
  const double begin = wall();
  for (size_t i = 0; wall() < until; ++i) {
    Bytes d{22, 0xFE, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0, 0, 147, 1, 0, 0, 135, 0, 0, 0, 0, 0, 0, 0, 135, 0xFE, 0xFD};
    d.resize(160, u8(i));
    d[0] = i % 4 == 0 ? 99 : i % 4 == 1 ? 23 : 22;
    d[59] = 0;
    d[60] = i % 4 == 2 ? 0 : 16;
    sendto(from[i % from.size()], d.data(), d.size(), MSG_DONTWAIT, reinterpret_cast<const sockaddr*>(&to), sizeof to);
    if (i % 100 == 0) sleep_until(begin + double(i) / a_second);
  }
}
}  // namespace

int main(int count, char** args) {
  const size_t players = count > 1 ? size_t(std::atoi(args[1])) : 250;
  const double seconds = count > 2 ? std::atof(args[2]) : 6, strangers = count > 3 ? std::atof(args[3]) : 0;
  const Identity identity = make_identity({"game", "Us", "RO", "20260101000000", "20460101000000"});
  Link::Failure failure;
  int port_pipe[2];
  if (pipe(port_pipe)) return 1;
  const double until = wall() + seconds;
  const pid_t others = fork();  // so that this process counts the server's time alone
  if (others == 0) {
    [[maybe_unused]] const int less = nice(10);  // on a busy machine the server comes first
    int port = 0;
    if (read(port_pipe[0], &port, sizeof port) != sizeof port) return 1;
    std::vector<std::thread> threads;
    if (strangers > 0) threads.emplace_back(flood, port, strangers, until);
    play(port, identity.certificate, players, until);
    for (std::thread& t : threads) t.join();
    std::_Exit(0);
  }
  const auto link = Link::serve({0, [&] { return identity; }, players, "127.0.0.1"}, failure);
  if (!link) return std::puts("no port"), 1;
  const int port = link->port();
  if (write(port_pipe[1], &port, sizeof port) != sizeof port) return 1;

  std::vector<Bytes> snapshots;  // made beforehand: that work isn't the link's
  for (u32 i = 0; i < 4096; ++i) snapshots.push_back(snapshot(i / 8, i));
  std::vector<Peer> linked;
  std::unordered_map<Peer, u32> numbers;
  std::vector<double> delays{0};
  u64 missed = 0, last_in = 0, last_out = 0, last_bytes = 0, last_calls = 0;
  double second = wall(), spent = 0, in_turn = 0;
  for (u32 tick = 0; wall() < until; ++tick) {
    const double begin = wall();
    for (Peers::Event e; link->next(e);) {
      if (e.kind == Peers::Event::CAME) linked.push_back(e.peer);
      if (e.kind == Peers::Event::LEFT) std::erase(linked, e.peer);
      if (e.kind != Peers::Event::SAID) continue;
      Typed t;
      std::memcpy(&t, e.data.data(), sizeof t);
      if (t.number % 60 == 0) continue;
      delays.push_back(1000 * (wall() - t.sent));
      u32& n = numbers[e.peer];
      if (n && t.number > n + 1) missed += t.number - n - 1 - (t.number / 60 != n / 60);
      n = t.number;
    }
    for (size_t i = tick % 2; i < linked.size(); i += 2) {  // half of them at every tick: 30 a second for each
      link->send(linked[i], SNAPSHOT, snapshots[(tick * 7 + i) % snapshots.size()]);
      if (tick % 60 < 2) link->send(linked[i], RELIABLE, Bytes(200, u8(i)));
    }
    link->flush();
    in_turn += wall() - begin;
    if (wall() > second + 1) {
      rusage used;
      getrusage(RUSAGE_SELF, &used);
      const double cpu = double(used.ru_utime.tv_sec + used.ru_stime.tv_sec) + double(used.ru_utime.tv_usec + used.ru_stime.tv_usec) / 1e6;
      const auto& c = link->counts();
      std::sort(delays.begin(), delays.end());
      std::printf("%zu players, %zu sessions: processor %.1f%%, of it in the game's turns %.1f%%; datagrams in %zu, out %zu (%.2f MB), calls %zu; "
                  "inputs %zu, missed %zu, delay 99%% %.1f ms, worst %.1f; foreign %zu, asked %zu, unsent %zu\n", linked.size(), link->sessions(),
                  100 * (cpu - spent), 100 * in_turn, size_t(c.in - last_in), size_t(c.out - last_out), double(c.bytes_out - last_bytes) / 1e6,
                  size_t(c.calls - last_calls), delays.size() - 1, size_t(missed), delays[delays.size() * 99 / 100], delays.back(), size_t(c.foreign),
                  size_t(c.asked), size_t(c.unsent));
      std::fflush(stdout);
      last_in = c.in, last_out = c.out, last_bytes = c.bytes_out, last_calls = c.calls;
      delays = {0};
      missed = 0;
      spent = cpu;
      in_turn = 0;
      second = wall();
    }
    sleep_until(begin + 1 / 60.0);
  }
  waitpid(others, nullptr, 0);
}
