// Sees how many pictures a second come while one plays, makes them lighter where they are too few, and tells the server's log.
#pragma once
#include "engine/base/tasks.h"
#include "game/hub/performance/pace_rules.h"

class Screen;

class FrameWatch {
 public:
  explicit FrameWatch(Screen& screen);
  double steps = 0;                          // of physics a second; 0: as the program began

 private:
  void frame(double dt);
  void look_for_hitch();
  void note_picture(double dt) const;
  void judge(double pace);
  void weigh_processor(double pace);
  void report();
  std::string device() const;

  Screen& screen;
  const bool wordy;                          // --perflog
  const double hitch_ms, slower;             // --hitchms=, --cpuslow=
  double seconds = 0, since_report = 0;
  i64 frames = 0, reported = 0;              // since the last judgement, and the last report
  bool began = false, fell_back = false, weighed = false;
  double last = 0;                           // when the last frame was; 0: none that counts
  struct Hitch { double gap; std::string line; };
  std::vector<Hitch> hitches;                // the worst since the last report
  std::map<std::string, i64> spent;          // by the profile's names, at the last frame
  double slow_now = 0, slow_best = 1e9;      // the processor's time for a small task, against the usual one
  std::optional<Later<i64>> probe;
  const std::string processor;
};
