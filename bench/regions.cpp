// What a divided world costs: its programs on one machine, with real screens' links that log in, go over to where their characters
// stand, and walk there.   bench_regions [players [seconds [channels, as --chans= takes them]]]
// For each program: its players, the mean milliseconds of a tick, of them those for the link between the programs, and the part of a core
// that all its threads take. Then how long screens waited on their way from one program to another.
#include <csignal>
#include <cstdio>
#include <fstream>
#include <mutex>
#include "engine/base/clock.h"
#include "engine/base/programs.h"
#include "engine/net/link.h"
#include "game/hub/regions/messages.h"
#include "game/hub/regions/programs.h"
#include "game/hub/server.h"
#include "game/hub/snapshots/messages.h"
#include "game/people/player/character_file.h"
#include "people.h"

namespace {
constexpr int THREADS = 4;
constexpr i64 PORT = 23000;
constexpr int AT_THE_DOOR = 60;  // as many log in at once
constexpr const char* PASSWORD = "parola1";
std::string name_of(int i) { return "om" + std::to_string(i); }

/// Somebody who stands in a program's land.
Map character(int i, const std::string& program) {
  constexpr dvec2 PLACES[regions::COUNT] = {{2, 16}, {195, 338}, {-140, -372}, {600, -18}, {-760, -342}};
  const dvec2 at = PLACES[std::find(regions::KEYS, regions::KEYS + regions::COUNT, regions::land_of(program)) - regions::KEYS];
  return {{"class", "mag"}, {"level", 50}, {"x", at.x + i % 7}, {"z", at.y + i % 11}, {"world_layout", WORLD_LAYOUT}};
}

struct Common {
  std::string certificate;
  std::atomic<bool> leave = false;
  std::atomic<int> in = 0;
  std::mutex lock;
  std::vector<double> waits;  // milliseconds from one world to the next
};
struct Walker {
  Common& common;
  const int number;
  std::unique_ptr<Link> link;
  Calls calls{TO_SCREEN};
  std::string ticket;
  double next = 0, left_at = 0, angle;
  bool in = false;

  Walker(Common& c, int n) : common(c), number(n), angle(n) {
    calls.on<s_chars>([this](Peer, const s_chars&) { calls.send(SERVER, c_pick{0}); });
    calls.on<s_login>([this](Peer, const s_login& m) {
      if (!m.ok) return void(std::printf("%s is not let in: %s\n", name_of(number).c_str(), m.why.c_str()));
      ++common.in;
      in = true;
      if (ticket.empty()) return;
      const std::lock_guard hold(common.lock);
      common.waits.push_back((seconds_now() - left_at) * 1000);
    });
    calls.on<s_region>([this](Peer, const s_region& m) {
      ticket = m.token;
      left_at = seconds_now();
      --common.in;
      link_to(int(m.port));
    });
    link_to(PORT);
  }
  void link_to(int port) {
    in = false;
    Link::Failure failure;
    link = Link::join({"127.0.0.1", port, common.certificate, "ulmaro", true}, failure);
    calls.through(link.get());
  }
  void turn(double now) {
    for (Peers::Event e; link->next(e);) {
      if (e.kind == Peers::Event::LEFT) return link_to(PORT);
      if (e.kind == Peers::Event::CAME && ticket.empty()) calls.send(SERVER, c_login{name_of(number), PASSWORD});
      if (e.kind == Peers::Event::CAME && !ticket.empty()) calls.send(SERVER, c_region{ticket});
      if (e.kind == Peers::Event::SAID && e.mode != SNAPSHOT) calls.take(e.peer, e.data);
    }
    if (in && now >= next) {
      next = std::max(next + 1 / 60.0, now - 0.1);
      angle += 0.02;
      calls.send(SERVER, c_input{std::sin(angle), std::cos(angle)});
    }
    calls.flush();
    link->turn();
  }
};
void walk(Common& common, int first, int players) {
  std::vector<std::unique_ptr<Walker>> all;
  for (; !common.leave; std::this_thread::sleep_for(std::chrono::milliseconds(3))) {
    const int next = first + int(all.size()) * THREADS;
    if (next < players && next < common.in + AT_THE_DOOR) all.push_back(std::make_unique<Walker>(common, next));
    for (auto& w : all) w->turn(seconds_now());
  }
}

/// The last line of a program's log that has these words.
std::string last_line(const std::filesystem::path& log, std::string_view words) {
  std::ifstream in(log);
  std::string found;
  for (std::string line; std::getline(in, line);) if (line.find(words) != line.npos) found = line;
  return found;
}
/// What stands behind these words.
std::string value(const std::string& line, std::string_view words) {
  const size_t at = line.find(words) + words.size();
  return line.find(words) == line.npos ? "-" : line.substr(at, line.find_first_of(" ,", at) - at);
}
}  // namespace

int main(int count, char** args) {
  const Arguments given(count, args);
  if (given.has("--server")) return run_server(given);  // one of the programs, started below or by the first of them
  const int players = count > 1 ? std::atoi(args[1]) : 400;
  const double seconds = count > 2 ? std::atof(args[2]) : 30;
  const regions::Channels channels(count > 3 ? args[3] : "vale:2,jungla:2,cyber:2,basm:1,terminal:1");

  char name[] = "/tmp/ulmaro-regions-XXXXXX";
  const std::filesystem::path folder = mkdtemp(name), data = folder / "data", log = folder / "server_vale_23000.log";
  std::filesystem::create_directories(data / "characters");
  const std::vector<std::string> programs = channels.programs();
  write_people(data, players, name_of, PASSWORD, [&](int i) { return character(i, programs[size_t(i) % programs.size()]); });
  start_program(own_program(), {"--server", "--regions", "--prof", phrase("--port=%d", PORT), "--data=" + data.string(), "--chans=" + channels.text()}, log);
  const auto log_of = [&](const std::string& program) { return folder / phrase("server_%s_%d.log", program, PORT + regions::offset_of(program)); };
  for (const std::string& p : programs) while (last_line(log_of(p), "SERVER listening").empty()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
  std::printf("%d programs run\n", int(programs.size()));

  Common common;
  common.certificate = read_file(data / "server.crt").text;
  std::vector<std::thread> threads;
  for (int t = 0; t < THREADS; ++t) threads.emplace_back(walk, std::ref(common), t, players);
  for (const double late = seconds_now() + 60 + players / 10; common.in < players && seconds_now() < late;) std::this_thread::sleep_for(std::chrono::milliseconds(100));
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  std::printf("%d of %d players are in the world\n", int(common.in), players);
  for (const std::string& p : programs) {
    const std::string prof = last_line(log_of(p), "PROF"), state = last_line(log_of(p), "people=");
    std::printf("%-10s %s players, a tick %s, of it the link %s, snapshots %s\n", p.c_str(), value(state, p == regions::MAIN ? "(here " : "people=").c_str(), value(prof, " tick=").c_str(), value(prof, " regions=").c_str(), value(prof, " snaps=").c_str());
  }
  std::sort(common.waits.begin(), common.waits.end());
  if (const size_t n = common.waits.size()) std::printf("%d went over: half of them within %.0f ms, 90%% within %.0f, 99%% within %.0f, the last after %.0f\n", int(n), common.waits[n / 2], common.waits[n * 9 / 10], common.waits[n * 99 / 100], common.waits.back());
  common.leave = true;
  for (std::thread& t : threads) t.join();
  write_whole(data / "stop", "");
  for (const std::string& p : programs) while (FolderLock(data / regions::lock_file(p)).taken()) std::this_thread::sleep_for(std::chrono::milliseconds(100));
  std::filesystem::remove_all(folder);
}
