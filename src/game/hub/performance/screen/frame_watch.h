// Sees how many pictures a second come while one plays, makes them lighter where they are too few, and tells the server's log.
#pragma once
#include "engine/base/pace.h"
#include "engine/base/tasks.h"
#include "engine/draw/chip_clock.h"
#include "game/hub/performance/pace_rules.h"

class Screen;

class FrameWatch {
 public:
  explicit FrameWatch(Screen& screen);
  double steps = 0;                          // of physics a second; 0: as the program began
  draw::ChipClock chip;                      // runs while the world is drawn

 private:
  void frame(double dt);
  void look_for_hitch();
  void note_picture(double dt) const;
  void judge(double pace);
  void weigh_processor(double pace);
  void report();
  std::string device() const;
  double steps_now() const;
  void hear_arrivals();
  /// What the program has so far: a frame in which much was added takes long.
  struct Counts { i64 held = 0, things = 0, programs = 0, steps = 0; double textures = 0, buffers = 0; };  // the last two in MB
  Counts count() const;

  Screen& screen;
  const bool wordy;                          // --perflog
  const double hitch_ms, slower;             // --hitchms=, --cpuslow=
  Pace pace;                                 // since the last judgement
  double most = 0, since_report = 0;         // most: pictures a second that he wants
  i64 reported = 0;                          // pictures since the last report
  bool began = false, raised = false, fell_back = false, weighed = false;
  double last = 0;                           // when the last frame was; 0: none that counts
  struct Hitch { double gap; std::string line; };
  std::vector<Hitch> hitches;                // the worst since the last report
  std::map<std::string, i64> spent;          // by the profile's names, at the last frame
  Counts counts;                             // the same
  std::vector<std::string> arrived;          // models that came since then
  double slow_now = 0, slow_best = 1e9;      // the processor's time for a small task, against the usual one
  std::optional<Later<i64>> probe;
  const std::string processor;
};
