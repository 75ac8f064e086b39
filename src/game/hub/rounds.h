// Server: what features do by themselves, each in its turn. What only waits needs no turn of its own: `main.tasks.run(...)`.
//
//   Rounds& rounds = main.services.need<Rounds>();
//   rounds.owns(tasks);                         // steps them with every tick
//   rounds.every(10, [this] { watch(); });      // ticks: six times a second
//   rounds.ends.add([this] { write(); });    // the server stops: what isn't on the disk yet goes there now
#pragma once
#include "engine/base/joined.h"
#include "engine/base/tasks.h"
#include "game/hub/main.h"

class Rounds {
 public:
  explicit Rounds(Main& main) : main(main) {}
  enum Order { HEALS = 1 };                      // what gives life back, after all that takes it
  Joined<std::function<void(double dt)>> steps;  // each tick, once all bodies have moved
  Joined<std::function<void()>> ends;
  void owns(Tasks& tasks) { steps.add([&tasks](double dt) { tasks.step(dt); }); }
  /// Those with the same pace take turns, so that no tick has all the work.
  void every(i64 ticks, std::function<void()> act) {
    const i64 turn = i64(steps.size()) % ticks;
    steps.add([this, ticks, turn, act = std::move(act)](double) { if (main.tick % ticks == turn) act(); });
  }

 private:
  Main& main;
};
