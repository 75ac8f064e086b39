#include "engine/base/loop.h"
#include <algorithm>
#include <csignal>
#include <thread>
#include "engine/base/clock.h"
#include "engine/base/machine.h"
#include "engine/page/page.h"

namespace {
constexpr int MOST_STEPS = 8;  // in a turn: after a stall the game goes on from now instead of running after the time
volatile std::sig_atomic_t asked = 0;
}  // namespace

void catch_end_requests() {
  const auto ask = [](int) { asked = 1; };
  for (const int s : {SIGTERM, SIGINT}) std::signal(s, ask);
#ifdef SIGHUP
  for (const int s : {SIGPIPE, SIGXFSZ}) std::signal(s, SIG_IGN);  // what can't be written is answered there, as on a full disk
  std::signal(SIGQUIT, ask);
  if (std::signal(SIGHUP, ask) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // started with nohup: it outlives its terminal
#endif
}
bool end_requested() { return asked; }

void Loop::turn(double passed) {
  const double begun = seconds_now();
  if (deliver) deliver();
  const double physics = seconds_now();
  const double length = 1 / rate, game = passed * scale;
  rest = std::min(rest + game, length * MOST_STEPS);
  for (; rest >= length * (1 - 1e-9) && !stopping; rest -= length) {
    if (step) step(length);
    ++done;
  }
  rest = std::max(rest, 0.0);
  steps_took = seconds_now() - physics;
  if (frame && !stopping) frame(game);
  rest_took = seconds_now() - begun - steps_took;
  ++turned;
}

double Loop::turn_now() {
  const i64 now = microseconds();
  turn(double(now - std::exchange(last, now)) / 1e6);
  return double(microseconds() - now) / 1e6;
}

void Loop::run() {
  last = microseconds();
  if constexpr (IN_BROWSER) {
    page::each_picture([this] { turn_now(); return !stopping; });
    return;
  }
  while (!stopping) {
    const double spent = turn_now();
    double spare = 0;
    if (sleeps) spare = std::max(0.0, (1 / rate - rest) / scale - spent);
    else if (most_frames > 0) spare = 1 / most_frames - spent;
    if (spare > 0) std::this_thread::sleep_for(std::chrono::duration<double>(spare));
  }
}
