// The turns of a running program: what has come in, physics steps of fixed length, one frame.
#pragma once
#include <atomic>
#include <functional>
#include "engine/base/numbers.h"

class Loop {
 public:
  std::function<void()> deliver;         // messages, web answers
  std::function<void(double dt)> step;   // physics: always 1 / rate seconds of game time
  std::function<void(double dt)> frame;  // once a turn, with the game time since the last one

  double rate = 60;       // steps in a second of game time
  double scale = 1;       // game time to real time
  double most_frames = 0;  // a second; 0: as many as go. A program without a picture has none but its steps

  /// Goes on until stop(). In a browser it returns at once, and the page asks for each turn: loop and all must live on.
  void run();
  /// One turn, after `passed` seconds of real time.
  void turn(double passed);
  void stop() { stopping = true; }

  i64 steps() const { return done; }           // since the start
  i64 turns() const { return turned; }
  double steps_took = 0, rest_took = 0;          // the last turn's physics and all else in it, in seconds
  double fraction() const { return rest * rate; }  // how far a frame lies between two steps, 0 to 1
  bool sleeps = false;                           // no picture: sleep until the next step is due

 private:
  double turn_now();  // what it took, in seconds
  i64 last = 0;
  std::atomic<bool> stopping = false;
  i64 done = 0, turned = 0;
  double rest = 0;
};

/// Makes signals to end, a closed terminal's too, requests that the game answers: true once one has come.
void catch_end_requests();
bool end_requested();
