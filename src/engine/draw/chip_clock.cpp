#include "engine/draw/chip_clock.h"
#include <GLES3/gl3.h>
#include <cstring>
#include "engine/base/machine.h"

namespace draw {
namespace {
constexpr u32 TIME_ELAPSED = 0x88BF, DISJOINT = 0x8FBB;  // the extension's own numbers

bool tells() {
  static const bool known = !IN_BROWSER && std::strstr(reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS)), "GL_EXT_disjoint_timer_query");
  return known;
}
}  // namespace

ChipClock::~ChipClock() {
  if (asked[0]) glDeleteQueries(MOST, asked.data());
}

void ChipClock::begin() {
  if (!tells()) return;
  if (!asked[0]) glGenQueries(MOST, asked.data());
  hear();
  begun = waiting < MOST;
  if (begun) glBeginQuery(TIME_ELAPSED, asked[next]);
}

void ChipClock::end() {
  if (!begun) return;
  glEndQuery(TIME_ELAPSED);
  begun = false;
  next = (next + 1) % MOST, ++waiting;
}

void ChipClock::hear() {
  int disjoint = 0;  // the chip slept or changed its pace: what it measured meanwhile is worth nothing
  glGetIntegerv(DISJOINT, &disjoint);
  for (; waiting; --waiting) {
    const u32 oldest = asked[(next + MOST - waiting) % MOST];
    u32 done = 0, nanoseconds = 0;
    glGetQueryObjectuiv(oldest, GL_QUERY_RESULT_AVAILABLE, &done);
    if (!done) return;
    glGetQueryObjectuiv(oldest, GL_QUERY_RESULT, &nanoseconds);
    if (!disjoint) ms = nanoseconds / 1e6;
  }
}

}  // namespace draw
