#include "game/people/player/screen/glide.h"
#include <algorithm>
#include <utility>

namespace {
constexpr double GAP = 0.5;    // seconds without a report, after which he must have stood
constexpr double JUMP = 6;     // metres that nobody glides across
constexpr size_t MOST = 8;
constexpr double MISSING = 1.6;  // beats from one word to the next, from which on some were left out
constexpr double SLOWER = 0.12, FASTER = 0.06;  // than the world, while it falls further behind or catches up
double between(const vec3& a, const vec3& b) { return glm::length(a - b); }
}  // namespace

void Glide::heard(double now, const vec3& was_at, const vec3& at) {
  const double since = now - came, moved = between(was_at, at);
  if (came >= 0) late = behind(now);
  came = now;
  if (words.empty() || moved > JUMP) {
    words = {{now - apart, moved > JUMP ? at : was_at}, {now, at}};
    pace = 0;
    return;
  }
  const Word last = words.back();
  const double beats = std::max(1.0, std::floor((now - last.time) / beat + 2 - MISSING));
  double time = last.time + beats * beat;
  time += (now - time) * 0.05;
  if (since > GAP || std::abs(now - time) > 0.15) time = std::max(now, last.time + 0.001);
  else beat += (clamp(since / beats, 1 / 120.0, 0.1) - beat) * 0.02;

  const double took = time - last.time, paced = std::exchange(pace, moved / took);
  if (since > GAP || paced < 0.3 || (beats > 1 && moved < 0.6 * paced * took)) {  // he stood meanwhile: nothing is missing
    if (time - apart > last.time) words.push_back({time - apart, last.at});
  } else {
    apart = std::max(took, apart - since * std::max(beat / 5, (apart - 2 * beat) / 2));
    late = std::max(late, now - last.time);  // he waited there for this word, and goes on from there
  }
  words.push_back({time, at});
  while (words.size() > MOST) words.erase(words.begin());
}

/// It changes slowly, or one would see it.
double Glide::behind(double now) const {
  const double wanted = apart + 0.5 * beat, since = now - came;
  return wanted > late ? std::min(wanted, late + since * SLOWER) : std::max(wanted, late - since * FASTER);
}

vec3 Glide::at(double now, const vec3& otherwise) const {
  if (words.empty()) return otherwise;
  const double shown = now - behind(now);
  if (shown >= words.back().time) return words.back().at;
  for (size_t i = words.size() - 1; i-- > 0;) {
    const Word &a = words[i], &b = words[i + 1];
    if (a.time <= shown) return a.at + (b.at - a.at) * clamp((shown - a.time) / std::max(b.time - a.time, 0.001), 0, 1);
  }
  return words.front().at;
}
