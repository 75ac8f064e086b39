// What a divided world costs: its programs on one machine, with real screens' links that log in, go over to where their characters
// stand, and walk there.   bench_regions [players [seconds [channels, as --chans= takes them]]]
// For each program: its players, the mean milliseconds of a tick, of them those for the link between the programs, and the part of a core
// that all its threads take. Then how long screens waited on their way from one program to another.
#include <cstdio>
#include <mutex>
#include "game/hub/server.h"
#include "game/people/player/character_file.h"
#include "divided.h"
#include "people.h"
#include "someone.h"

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
  Entrance door;
  std::atomic<bool> leave = false;
  std::atomic<int> in = 0;
  std::mutex lock;
  std::vector<double> waits;  // milliseconds from one world to the next
};
struct Walker {
  Common& common;
  Someone screen;
  double next = 0, angle;

  Walker(Common& c, int n) : common(c), screen(c.door, name_of(n)), angle(n) {
    screen.refused = [this](const std::string& why) { std::printf("%s is not let in: %s\n", screen.name.c_str(), why.c_str()); };
    screen.came = [this](double seconds) {
      if (!seconds) return;
      const std::lock_guard hold(common.lock);
      common.waits.push_back(seconds * 1000);
    };
  }
  void turn(double now) {
    const bool was = screen.in;
    screen.turn(now);
    common.in += screen.in - was;
    if (!screen.in || now < next) return;
    next = std::max(next + 1 / 60.0, now - 0.1);
    angle += 0.02;
    screen.calls.send(SERVER, c_input{std::sin(angle), std::cos(angle)});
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

  Divided land(own_program(), channels, PORT, {"--prof"});
  write_people(land.data, players, name_of, PASSWORD, [&](int i) { return character(i, land.programs[size_t(i) % land.programs.size()]); });
  land.start();
  land.wait_until_all_listen();
  std::printf("%d programs run\n", int(land.programs.size()));

  Common common;
  common.door = {PORT, read_file(land.data / "server.crt").text, PASSWORD};
  std::vector<std::thread> threads;
  for (int t = 0; t < THREADS; ++t) threads.emplace_back(walk, std::ref(common), t, players);
  for (const double late = seconds_now() + 60 + players / 10; common.in < players && seconds_now() < late;) std::this_thread::sleep_for(std::chrono::milliseconds(100));
  std::this_thread::sleep_for(std::chrono::duration<double>(seconds));
  std::printf("%d of %d players are in the world\n", int(common.in), players);
  for (const std::string& p : land.programs) {
    const std::string prof = land.last_line(p, "PROF"), state = land.last_line(p, "people=");
    std::printf("%-10s %s players, a tick %s, of it the link %s, snapshots %s\n", p.c_str(),
                value(state, p == regions::MAIN ? "(here " : "people=").c_str(), value(prof, " tick=").c_str(),
                value(prof, " regions=").c_str(), value(prof, " snaps=").c_str());
  }
  std::sort(common.waits.begin(), common.waits.end());
  if (const size_t n = common.waits.size())
    std::printf("%d went over: half of them within %.0f ms, 90%% within %.0f, 99%% within %.0f, the last after %.0f\n", int(n),
                common.waits[n / 2], common.waits[n * 9 / 10], common.waits[n * 99 / 100], common.waits.back());
  common.leave = true;
  for (std::thread& t : threads) t.join();
  land.stop();
  std::filesystem::remove_all(land.folder);
}
