// A whole server in one process, with all its services, and people whose screens hear what it tells. For fights alone: meadow.h.
#pragma once
#include <gtest/gtest.h>
#include <fstream>
#include <thread>
#include "engine/base/clock.h"
#include "game/door/characters/characters.h"
#include "game/hub/main.h"
#include "game/people/player/player.h"
#include "support/any_day.h"
#include "support/direct.h"
#include "support/folder.h"

struct Valley {
  Folder folder;
  Direct* peers = new Direct;
  Main main;
  std::map<const Player*, std::unique_ptr<Direct>> screens{};
  /// Ana looks after the players.
  /// `prepares` its data folder before it starts.
  explicit Valley(Arguments args = {"--server", "--nomobs"}, const std::function<void(const std::filesystem::path&)>& prepares = {}) : main(any_day(std::move(args)), folder.path) {
    if (prepares) prepares(folder.path);
    std::ofstream(folder.path / "admins.json") << "[\"ana\"]";
    main.build();
    EXPECT_EQ(main.serve(std::unique_ptr<Peers>(peers)), "");
  }
  Player& comes(const char* name, dvec2 at = {2, 16}) {
    auto screen = peers->link();
    main.deliver();
    auto made = std::make_unique<Player>(main, Role::SERVER, screen->me());
    made->label = made->account = name;
    Player& p = main.players.join(std::move(made));
    screens[&p] = std::move(screen);
    put(p, at);
    main.characters->entered(p);
    return p;
  }
  void put(Player& p, dvec2 at) { p.put(main.world.ground.on_ground({at.x, 0, at.y}, 0.1)); }
  /// Nobody dies meanwhile.
  void run(double seconds) {
    for (int i = 0; i < seconds * 60; ++i) {
      for (Player& p : main.players) p.hp = p.max_hp;
      main.deliver();
      main.step(1 / 60.0);
      main.frame(1 / 60.0);
    }
  }
  /// Runs what one of its services was asked for to its end.
  template <class T> T ends(Task<T> task) {
    const auto result = std::make_shared<std::optional<T>>();
    main.tasks.run(keep(main, result, std::move(task)));
    for (int i = 0; i < 10000 && !*result; ++i) {
      run(0.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return result->value();
  }
  template <class T> static Task<> keep(Main&, std::shared_ptr<std::optional<T>> to, Task<T> task) { *to = co_await std::move(task); }
  /// His screen asks for something.
  template <Message M> void asks(const Player& p, const M& m) {
    Calls calls{TO_SCREEN};
    calls.through(screens.at(&p).get());
    calls.send(SERVER, m);
    calls.flush();
    run(0.02);
  }
  /// Goes on until something has happened; false when it didn't within some seconds.
  bool until(const std::function<bool()>& happened, double seconds = 20) {
    for (const double end = seconds_now() + seconds; seconds_now() < end;) {
      if (happened()) return true;
      run(0.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return happened();
  }
  /// What his screen has been told of this since it was last asked, whatever it was.
  template <Message M> std::vector<M> told(const Player& p) {
    std::vector<M> all;
    Direct& screen = *screens.at(&p);
    Calls calls{TO_SCREEN};
    calls.through(&screen);
    calls.on<M>([&](Peer, const M& m) { all.push_back(m); });
    main.calls.flush();
    for (Peers::Event e; screen.next(e);) if (e.kind == Peers::Event::SAID) calls.take(e.peer, e.data);
    return all;
  }
};
