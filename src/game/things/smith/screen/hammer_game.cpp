#include "game/things/smith/screen/hammer_game.h"

namespace {
constexpr double TOO_EARLY = 3 * anvil::GOOD_MS, TOO_LATE = anvil::GOOD_MS + 60;
}

size_t HammerGame::next() const {
  size_t blow = 0;
  while (blow < judged.size() && judged[blow].grade >= 0) ++blow;
  return blow;
}

void HammerGame::click(double now) {
  const size_t blow = next();
  if (blow == judged.size()) return;
  const i64 offset = nearest(now) - beats[blow];
  if (double(offset) < -TOO_EARLY) return;
  offsets[blow] = offset;
  judged[blow] = {anvil::grade(offset), now};
}

void HammerGame::pass(double now) {
  for (size_t blow = next(); blow < judged.size() && now > double(beats[blow]) + TOO_LATE; ++blow) judged[blow] = {0, now};
}
