// What it costs to offer a player camps to attack when there are very many: `build/bench_camps 100000`.
#include <cstdio>
#include <fstream>
#include <thread>
#include "../tests/support/direct.h"
#include "../tests/support/folder.h"
#include "clocks.h"
#include "game/camps/herd/herds.h"
#include "game/hub/main.h"

Task<> list(Targets& of, std::shared_ptr<size_t> found, i64 level) {
  const auto camps = co_await Targets::camps(of, {"ana#0", "", level});
  for (const CampChoice& c : camps) *found += !c.game;
  *found += 100;
}

int main(int count, char** words) {
  const i64 many = count > 1 ? to_whole(words[1]) : 100'000;
  Folder folder;
  std::filesystem::create_directories(folder.path / "camps");
  Camp camp{.owner = "Dan", .published = true, .ip = "10.0.0.9"};
  for (i64 i = 0; i < 14; ++i) {
    camp.mobs.push_back({{.id = i, .kind = "wolf", .level = 30, .worn = {{"weapon", "w_great+3"}, {"armour", "a_chain+5"}}}, double(i), 0});
    camp.layout.push_back({.what = "m", .id = i, .x = double(i)});
  }
  for (i64 i = 0; i < many; ++i) {
    camp.key = phrase("om%d#0", i);
    camp.level = 1 + i % 99;
    std::ofstream(folder.path / "camps" / phrase("om%d_0.json", i)) << to_json(to_value(camp), true);
  }
  Main server{{"--server", "--nomobs"}, folder.path};
  server.build();
  server.serve(std::make_unique<Direct>());
  Targets& targets = server.services.need<Herds>().targets;

  const auto offer = [&](const char* when, bool asks) {
    const auto found = std::make_shared<size_t>(0);
    if (asks) server.tasks.run(list(targets, found, 50));
    double worst = 0, all = 0;
    int ticks = 0;
    for (; asks ? !*found : ticks < 300; ++ticks) {
      const double start = milliseconds(CLOCK_THREAD_CPUTIME_ID);
      server.step(1 / 60.0);
      server.frame(1 / 60.0);
      const double worked = milliseconds(CLOCK_THREAD_CPUTIME_ID) - start;
      worst = std::max(worst, worked);
      all += worked;
      std::this_thread::sleep_for(std::chrono::microseconds(16'000));
    }
    std::printf("%s: after %d ticks, of which one works %.3f ms and the worst %.3f ms; %d camps of players\n", when, ticks, all / ticks, worst, int(*found % 100));
  };
  for (int i = 0; i < 100; ++i) server.step(1 / 60.0);
  offer("nobody asks", false);
  offer("the first list", true);
  offer("another within a minute", true);
  server.clock += 61;
  for (i64 i = 0; i < many; i += 100) std::ofstream(folder.path / "camps" / phrase("om%d_0.json", i), std::ios::app) << "\n";
  offer("a minute later, a hundredth has changed", true);
}
