#include "game/people/player/screen/glide.h"
#include <algorithm>

namespace {
constexpr double GAP = 0.3;   // seconds without a report, after which it begins anew
constexpr double JUMP = 6;    // metres that nobody glides across
constexpr size_t MOST = 4;
double apart(const vec3& a, const vec3& b) { return glm::length(a - b); }
}  // namespace

void Glide::heard(double now, const vec3& was_at, const vec3& at) {
  const double since = now - came;
  if (words.empty() || since > GAP || apart(was_at, at) > JUMP) {
    words = {{now - beat, apart(was_at, at) > JUMP ? at : was_at}, {now, at}};
  } else {
    beat += (clamp(since, 0, GAP) - beat) * 0.02;
    double time = words.back().time + beat;
    time += (now - time) * 0.05;
    if (std::abs(now - time) > 0.15) time = now;
    words.push_back({time, at});
    if (words.size() > MOST) words.erase(words.begin());
  }
  came = now;
}

vec3 Glide::at(double now, const vec3& otherwise) const {
  if (words.empty()) return otherwise;
  const double shown = now - 1.5 * beat;
  if (shown >= words.back().time) return words.back().at;
  for (size_t i = words.size() - 1; i-- > 0;) {
    const Word &a = words[i], &b = words[i + 1];
    if (a.time <= shown) return a.at + (b.at - a.at) * clamp((shown - a.time) / std::max(b.time - a.time, 0.001), 0, 1);
  }
  return words.front().at;
}
